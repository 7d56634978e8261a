using Gridwise.Press.Words;
using Gridwise.Rules.Crossword;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.Crossword;

/// <summary>Prints crosswords of one size. Their clues get harder towards Sunday.</summary>
public abstract class CrosswordPress(int sizeClass, int side) : CardKind<GridPattern>
{
    /// <summary>Grids of at least this size have to contain two phrases or names, as these make a crossword interesting.</summary>
    private const int LargeSide = 13;
    private const int Talked = 2;

    /// <summary>An answer of at least this length is noticed inside any longer one.</summary>
    private const int Seen = 4;

    /// <summary>How many fillings are compared. The one with the least recently used words is printed,
    /// as otherwise the same short words would return every day.</summary>
    private const int Fillings = 6;

    private static readonly CachedData<Stocks> stocks = new(() => new());

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(sizeClass, side)];

    public override string Stock => WordStock.AnswersName;

    protected override Deck<GridPattern> DeckOf(PrintedSize size) => stocks.Value.Patterns[size.Side];

    protected override PrintedPuzzle? Print(GridPattern pattern, PrintedSize size, PrintContext desk)
    {
        var (answers, index) = (WordStock.Answers, stocks.Value.Index);
        var season = new AnswerSeason(desk);
        int[] costs = [.. answers.Select(season.CostWithClue)];
        foreach (var most in AnswerSeason.Levels(desk.IsPressed))
        {
            var weave = new WordWeave(index, pattern.Runs, pattern.Cells.Length, costs, most);
            // If the first attempt fails, others hardly ever succeed.
            var best = Enumerable
                .Range(0, Fillings)
                .Select(_ => weave.Fill(desk.Random))
                .TakeWhile(static cards => cards is not null)
                .OrderBy(cards => cards!.Sum(card => costs[card] * costs[card]))
                .FirstOrDefault(cards =>
                    IsFine(size, [.. cards!.Select(card => (answers[card], season.ClueOf(answers[card])))])
                    && !pattern.ShowsRude(pattern.Fill(cards!.Select(card => index.Words[card])))
                );
            if (best is null)
                continue;
            int[] clues = [.. best.Select(card => season.ClueOf(answers[card]))];
            foreach (var card in best)
                desk.Note(index.Words[card]);
            return Set(pattern, [.. best.Select(card => answers[card])], clues);
        }
        return null;
    }

    /// <summary>Whether the answers can appear together: no two share a word stem, and no clue or answer contains another answer.</summary>
    private static bool IsFine(PrintedSize size, (ClueAnswer Answer, int Clue)[] entries)
    {
        var stems = new HashSet<string>();
        if (!entries.All(entry => WordStem.OfAll(entry.Answer.Text).Distinct().ToArray() is var own && own.All(stems.Add)))
            return false;
        if (size.Side >= LargeSide && entries.Count(static entry => entry.Answer.IsPhrase || !Lexicon.Contains(entry.Answer.Letters)) < Talked)
            return false;
        var named = entries
            .SelectMany(static entry => WordStem.RootsOf(entry.Answer.Text), static (entry, root) => (root, entry.Answer))
            .ToLookup(static name => name.root, static name => name.Answer);
        return !entries.Any(entry =>
            WordStem.RootsIn(entry.Answer.Clues[entry.Clue]).Any(root => named[root].Any(answer => answer != entry.Answer))
            || entries.Any(other => IsSeenIn(entry.Answer.Letters, other.Answer.Letters))
        );
    }

    /// <summary>Whether an answer is noticeable inside another one: WORD in PASSWORD, or ARM in ARMREST, where the rest is a word, too.</summary>
    private static bool IsSeenIn(string answer, string other) =>
        answer.Length < other.Length
        && (
            answer.Length >= Seen
                ? other.Contains(answer, StringComparison.Ordinal)
                : other.StartsWith(answer, StringComparison.Ordinal) && Lexicon.Contains(other.AsSpan(answer.Length), WordRank.Common)
                    || other.EndsWith(answer, StringComparison.Ordinal) && Lexicon.Contains(other.AsSpan(0, other.Length - answer.Length), WordRank.Common)
        );

    private PrintedPuzzle Set(GridPattern pattern, ClueAnswer[] answers, int[] chosen)
    {
        var letters = pattern.Fill([.. answers.Select(answer => answer.Letters)]);
        var numbers = CrosswordContent.Number(pattern.Runs, letters.Length);
        var (grid, solution) = CrosswordContent.Write(letters, numbers);
        var clues = pattern
            .Runs.Select((run, place) => (run.Across, Clue: ((int)numbers[run.Start], answers[place].LengthText, answers[place].Clues[chosen[place]])))
            .ToArray();
        var (across, down) = (
            CrosswordContent.WriteClues(clues.Where(clue => clue.Across).Select(clue => clue.Clue)),
            CrosswordContent.WriteClues(clues.Where(clue => !clue.Across).Select(clue => clue.Clue))
        );
        var hardness =
            0.7 * chosen.Count(ClueAnswer.IsSharp) / chosen.Length
            + 0.3 * answers.Count(answer => !Lexicon.Contains(answer.Letters, WordRank.Everyday)) / answers.Length;
        KeyValuePair<string, object?>[] columns =
        [
            new("Width", (long)pattern.Width),
            new("Height", (long)pattern.Height),
            new("Grid", grid),
            new("Solution", solution),
            new("Across", across),
            new("Down", down),
        ];
        return new(columns, "", hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = pattern.Width,
                    ["solution"] = letters,
                    ["across"] = across.Replace('\r', '|'),
                    ["down"] = down.Replace('\r', '|'),
                },
        };
    }

    private sealed class Stocks
    {
        public WordIndex Index { get; } = new(WordStock.Answers.Select(answer => answer.Letters));

        /// <summary>The grids by width. The smallest are diamond-shaped.</summary>
        public Dictionary<int, Deck<GridPattern>> Patterns { get; } =
            WordStock
                .Patterns.Where(pattern => pattern.HasShape == pattern.Width < 11)
                .GroupBy(pattern => pattern.Width)
                .ToDictionary(
                    patterns => patterns.Key,
                    patterns => new Deck<GridPattern>($"crosswords {patterns.Key}", patterns, pattern => pattern.Cells, patterns.Count() / 4)
                );
    }
}
