using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.CrossOut;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.CrossOut;

/// <summary>Crossing words with a wrong letter beside each right one. Many of them can be read in several ways, and all together in just one.</summary>
public sealed class PrintedCrossOut : PrintedKind
{
    /// <summary>Two readings of a word differ in no more letters than this.</summary>
    private const int MostWrong = 3;

    /// <summary>Words that everybody knows.</summary>
    private static readonly Lazy<WordIndex> words = new(() =>
        new(WordStock.PlainAnswers.Select(static answer => answer.Letters).Where(word => word.Length <= CrossOutContent.LargestSide)));

    public override PuzzleType Type => PuzzleType.CrossOut;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 5), new(1, 6), new(2, 7)];

    public override string Stock => WordStock.AnswersName;

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var random = desk.Random;
        var index = words.Value;
        var unwelcome = desk.Unwelcome(index.Words);
        while (true)
        {
            var pattern = WordLattice.Lay(size.Side, random);
            if (new WordWeave(index, pattern.Runs, pattern.Cells.Length, unwelcome).Fill(random) is not { } chosen) continue;
            var letters = pattern.Fill(chosen.Select(word => index.Words[word]));
            for (var tries = 0; tries < 20; tries++)
            {
                var wrong = Mislead(pattern, letters, desk.Demand, random);
                if (pattern.Runs.Any(run => IsRude(run, letters, wrong))) continue;
                var proof = new WordWeave(WordStock.Dictionary, pattern.Runs, letters.Length);
                if (proof.Count(cell => Choice(letters[cell], wrong[cell])) != 1) continue;
                foreach (var word in chosen) desk.Note(index.Words[word]);
                return Set(pattern, letters, wrong, random);
            }
        }
    }

    /// <summary>A wrong letter for each cell. As many words as the page's demand asks for get those of another word.</summary>
    private static char[] Mislead(GridPattern pattern, string letters, double demand, SeededRandom random)
    {
        var wrong = new char[letters.Length];
        var crossed = new bool[letters.Length];
        foreach (var cell in pattern.Runs.SelectMany(run => run.Cells).CountBy(cell => cell)) crossed[cell.Key] = cell.Value == 2;
        var runs = pattern.Runs.ToArray();
        random.Mix<WordRun>(runs);
        foreach (var run in runs.Take((int)Math.Ceiling(runs.Length * (0.05 + 0.95 * demand))))
        {
            var others = WordStock.KnownWords.OfLength(run.Cells.Count).Where(word => Misleads(run, word)).ToArray();
            if (others.Length == 0) continue;
            var other = others[random.Next(others.Length)];
            for (var place = 0; place < other.Length; place++)
            {
                if (other[place] != letters[run.Cells[place]]) wrong[run.Cells[place]] = other[place];
            }
        }
        for (var cell = 0; cell < wrong.Length; cell++)
        {
            while (letters[cell] != '#' && (wrong[cell] == 0 || wrong[cell] == letters[cell])) wrong[cell] = Usual[random.Next(Usual.Length)];
        }
        return wrong;

        // Where it crosses nothing, another reading could never be told wrong.
        bool Misleads(WordRun run, string word)
        {
            var (differs, crosses) = (0, false);
            for (var place = 0; place < word.Length; place++)
            {
                var cell = run.Cells[place];
                if (word[place] == letters[cell]) continue;
                if (++differs > MostWrong || wrong[cell] != 0 && wrong[cell] != word[place]) return false;
                crosses |= crossed[cell];
            }
            return crosses;
        }
    }

    /// <summary>Whether a word can be read that no page may show.</summary>
    private static bool IsRude(WordRun run, string letters, char[] wrong) =>
        RudeWords.All.Any(rude => rude.Length == run.Cells.Count && run.Cells.Index().All(place => rude[place.Index] == letters[place.Item] || rude[place.Index] == wrong[place.Item]));

    /// <summary>Letters as often as words have them.</summary>
    private const string Usual = "EEEEAAAIIIOOORRRTTTNNNSSSLLLCCUUDDPPMMHHGGBBFYWKV";

    private static uint Choice(char letter, char other) => letter == '#' ? 0 : 1u << letter - 'A' | 1u << other - 'A';

    private PrintedPuzzle Set(GridPattern pattern, string letters, char[] wrong, SeededRandom random)
    {
        string[] cells = [.. letters.Select((letter, cell) => letter == '#' ? "" : random.Next(2) == 0 ? $"{letter}{char.ToLowerInvariant(wrong[cell])}" : $"{char.ToLowerInvariant(wrong[cell])}{letter}")];
        // How many words can't be told without those that cross them.
        var open = pattern.Runs.Count(run => new WordWeave(WordStock.KnownWords, [run], letters.Length).Count(cell => Choice(letters[cell], wrong[cell])) > 1);
        var hardness = Math.Clamp(((double)open / pattern.Runs.Count - 0.3) / 0.7, 0, 1);
        return new([new("Width", (long)pattern.Width), new("Height", (long)pattern.Height), new("Data", CrossOutContent.Write(cells))], "", hardness)
        {
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["size"] = pattern.Width,
                ["difficulty"] = Difficulties.Name(hardness),
                ["solution"] = letters,
                ["given"] = string.Join(',', cells),
            },
        };
    }
}
