using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.CrossOut;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.CrossOut;

/// <summary>A crossword in which each cell shows two letters, one of them wrong.
/// Many words can be read in several ways, but the whole grid in only one.</summary>
public sealed class PrintedCrossOut : PrintedKind
{
    /// <summary>A misleading word differs from the right one in at most this many letters.</summary>
    private const int MostWrong = 3;

    /// <summary>How often the letters are rearranged to avoid rude words. If that fails, the last arrangement is used.</summary>
    private const int MostMixes = 100;

    /// <summary>How many grids are tried with the words that fit this month best, before the next best words are allowed, and so on.</summary>
    private const int Patience = 60;

    /// <summary>Common words only.</summary>
    private static readonly CachedData<ClueAnswer[]> answers = new(static () =>
        [.. WordStock.PlainAnswers.Where(static answer => answer.Letters.Length <= CrossOutContent.LargestSide)]
    );
    private static readonly CachedData<WordIndex> words = new(static () => new(answers.Value.Select(static answer => answer.Letters)));

    private static readonly string[] Endings = ["", "S", "ES", "D", "ED", "ER", "ERS", "Y", "ING"];

    /// <summary>The endings that can double a word's last letter or replace its last E.</summary>
    private static readonly string[] ChangingEndings = ["ED", "ER", "ERS", "Y", "ING"];

    /// <summary>Rude words with their endings, as long as they fit into a row.</summary>
    private static readonly CachedData<string[]> rudeForms = new(static () =>
        [
            .. RudeWords
                .All.SelectMany(static rude =>
                    Endings
                        .Select(ending => rude + ending)
                        .Concat(ChangingEndings.SelectMany(ending => (string[])[rude + rude[^1] + ending, (rude.EndsWith('E') ? rude[..^1] : rude) + ending]))
                )
                .Where(static word => word.Length <= CrossOutContent.LargestSide)
                .Distinct(),
        ]
    );

    public override PuzzleType Type => PuzzleType.CrossOut;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 5), new(1, 6), new(2, 7)];

    public override string Stock => WordStock.AnswersName;

    public override PrintedPuzzle Print(PrintedSize size, PrintContext desk)
    {
        var random = desk.Random;
        var index = words.Value;
        var season = new AnswerSeason(desk);
        int[] costs = [.. answers.Value.Select(season.CostWithoutClue)];
        for (var grids = 0; ; grids++)
        {
            var pattern = WordLattice.Lay(size.Side, random);
            if (new WordWeave(index, pattern.Runs, pattern.Cells.Length, costs, (1 + grids / Patience) * AnswerSeason.NextBest).Fill(random) is not { } chosen)
                continue;
            var letters = pattern.Fill(chosen.Select(word => index.Words[word]));
            for (var tries = 0; tries < 20; tries++)
            {
                var wrong = Mislead(pattern, letters, desk.Demand, random);
                if (pattern.Runs.Any(run => IsRude(run, letters, wrong)))
                    continue;
                var proof = new WordWeave(WordStock.Dictionary, pattern.Runs, letters.Length);
                if (proof.Count(cell => Choice(letters[cell], wrong[cell])) != 1)
                    continue;
                foreach (var word in chosen)
                    season.Note(index.Words[word]);
                return Set(pattern, letters, wrong, random);
            }
        }
    }

    /// <summary>Chooses the wrong letter for each cell. The harder the page, the more of its words can also be read as another word.</summary>
    private static char[] Mislead(GridPattern pattern, string letters, double demand, SeededRandom random)
    {
        var wrong = new char[letters.Length];
        var crossed = new bool[letters.Length];
        foreach (var cell in pattern.Runs.SelectMany(run => run.Cells).CountBy(cell => cell))
            crossed[cell.Key] = cell.Value == 2;
        var runs = pattern.Runs.ToArray();
        random.Mix<WordRun>(runs);
        foreach (var run in runs.Take((int)Math.Ceiling(runs.Length * (0.05 + 0.95 * demand))))
        {
            var word = string.Concat(run.Cells.Select(cell => letters[cell]));
            // The other word has to differ in a crossing, as otherwise both would be correct.
            string[] others =
            [
                .. WordStock
                    .KnownWords.Near(word, string.Concat(run.Cells.Select(cell => wrong[cell])), MostWrong)
                    .Where(other => CrossesWhereItDiffers(run, word, other)),
            ];
            if (others.Length == 0)
                continue;
            var other = others[random.Next(others.Length)];
            for (var place = 0; place < other.Length; place++)
            {
                if (other[place] != word[place])
                    wrong[run.Cells[place]] = other[place];
            }
        }
        for (var cell = 0; cell < wrong.Length; cell++)
        {
            while (letters[cell] != '#' && (wrong[cell] == 0 || wrong[cell] == letters[cell]))
                wrong[cell] = Usual[random.Next(Usual.Length)];
        }
        return wrong;

        bool CrossesWhereItDiffers(WordRun run, string word, string other)
        {
            for (var place = 0; place < word.Length; place++)
                if (other[place] != word[place] && crossed[run.Cells[place]])
                    return true;
            return false;
        }
    }

    /// <summary>Whether a rude word can be read by choosing one letter from each cell.</summary>
    private static bool IsRude(WordRun run, string letters, char[] wrong) =>
        rudeForms.Value.Any(rude =>
            rude.Length == run.Cells.Count && run.Cells.Index().All(place => rude[place.Index] == letters[place.Item] || rude[place.Index] == wrong[place.Item])
        );

    /// <summary>Whether a rude word appears in the upper letters of a row or column, in the lower ones, or in all of them together.</summary>
    private static bool ShowsRude(GridPattern pattern, string[] cells) =>
        pattern.Runs.Any(run =>
            RudeWords.AreInEither(string.Concat(run.Cells.Select(cell => cells[cell][0])).ToUpperInvariant())
            || RudeWords.AreInEither(string.Concat(run.Cells.Select(cell => cells[cell][1])).ToUpperInvariant())
            || RudeWords.AreInEither(string.Concat(run.Cells.Select(cell => cells[cell])).ToUpperInvariant())
        );

    /// <summary>Letters by their frequency in English words.</summary>
    private const string Usual = "EEEEAAAIIIOOORRRTTTNNNSSSLLLCCUUDDPPMMHHGGBBFYWKV";

    private static uint Choice(char letter, char other) => letter == '#' ? 0 : 1u << letter - 'A' | 1u << other - 'A';

    private PrintedPuzzle Set(GridPattern pattern, string letters, char[] wrong, SeededRandom random)
    {
        string[] cells;
        var mixes = 0;
        do cells =
        [
            .. letters.Select(
                (letter, cell) =>
                    letter == '#' ? ""
                    : random.Next(2) == 0 ? $"{letter}{char.ToLowerInvariant(wrong[cell])}"
                    : $"{char.ToLowerInvariant(wrong[cell])}{letter}"
            ),
        ];
        while (ShowsRude(pattern, cells) && ++mixes < MostMixes);
        // How many words are ambiguous without their crossings.
        var open = pattern.Runs.Count(run => new WordWeave(WordStock.KnownWords, [run], letters.Length).Count(cell => Choice(letters[cell], wrong[cell])) > 1);
        var hardness = Math.Clamp(((double)open / pattern.Runs.Count - 0.3) / 0.7, 0, 1);
        return new([new("Width", (long)pattern.Width), new("Height", (long)pattern.Height), new("Data", CrossOutContent.Write(cells))], "", hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = pattern.Width,
                    ["solution"] = letters,
                    ["given"] = string.Join(',', cells),
                },
        };
    }
}
