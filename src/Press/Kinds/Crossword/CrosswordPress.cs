using Gridwise.Press.Words;
using Gridwise.Rules.Crossword;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.Crossword;

/// <summary>A crossword of one size. Towards Sunday its clues grow sharper.</summary>
public abstract class CrosswordPress(int sizeClass, int side) : PrintedKind
{
    /// <summary>So many answers further on each month begins. It takes fewer, but long ones are rare, and would soon return.</summary>
    private const int PerMonth = 1700;

    /// <summary>A grid of this size has two phrases or names, since they are what one talks about.</summary>
    private const int LargeSide = 13, Talked = 2;

    /// <summary>Short words that cross well would come every day: of so many fillings, the freshest is printed.</summary>
    private const int Fillings = 20;

    /// <summary>An answer of so many letters comes once in an issue.</summary>
    private const int Remembered = 5;

    private static readonly Lazy<Stocks> stocks = new(() => new());

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(sizeClass, side)];

    public override string Stock => WordStock.AnswersName;

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var (deck, index, patterns) = (stocks.Value.Answers, stocks.Value.Index, stocks.Value.Patterns[size.Side]);
        // Answers whose turn is far away, and above all those that this issue had, are left for other grids.
        var unwelcome = new int[deck.Count];
        foreach (var (place, card) in desk.From(deck).Index()) unwelcome[card] = place * 24 / deck.Count + 40 * desk.TimesPrinted(index.Words[card]);
        while (true)
        {
            var pattern = desk.Take(patterns);
            var weave = new WordWeave(index, pattern.Runs, pattern.Cells.Length);
            var best = Enumerable.Range(0, Fillings).Select(_ => weave.Fill(desk.Random, unwelcome))
                .Where(cards => cards is not null && cards.All(IsFresh) && IsFine(size, [.. cards.Select(card => deck[card])]))
                .MinBy(cards => cards!.Sum(card => unwelcome[card] * unwelcome[card]));
            if (best is null) continue;
            var sharp = best.Select(card => IsSharp(card, desk.Turn + desk.TimesPrinted(index.Words[card]), desk.Demand)).ToArray();
            foreach (var card in best) desk.Note(index.Words[card]);
            return Set(pattern, [.. best.Select(card => deck[card])], sharp);
        }

        bool IsFresh(int card) => index.Words[card].Length < Remembered || desk.TimesPrinted(index.Words[card]) == 0;
    }

    /// <summary>The two clues of an answer take turns. How demanding the page is decides which answers have their sharp one.</summary>
    private static bool IsSharp(int card, int uses, double demand)
    {
        var place = (uint)card * 2_654_435_769 >> 16 & 0xFFFF;
        return (uses % 2 == 0 ? place : 0xFFFF - place) < (0.1 + 0.8 * demand) * 0xFFFF;
    }

    private static bool IsFine(PrintedSize size, ClueAnswer[] answers)
    {
        var stems = new HashSet<string>();
        return answers.All(answer => WordStem.OfAll(answer.Text).Distinct().ToArray() is var own && own.All(stems.Add))
            && (size.Side < LargeSide || answers.Count(answer => answer.IsPhrase || !Lexicon.Contains(answer.Letters)) >= Talked);
    }

    private PrintedPuzzle Set(GridPattern pattern, ClueAnswer[] answers, bool[] sharp)
    {
        var letters = pattern.Fill([.. answers.Select(answer => answer.Letters)]);
        var numbers = CrosswordContent.Number(pattern.Runs, letters.Length);
        var (grid, solution) = CrosswordContent.Write(letters, numbers);
        var clues = pattern.Runs.Select((run, place) => (run.Across, Clue: ((int)numbers[run.Start], answers[place].LengthText, sharp[place] ? answers[place].Sharp : answers[place].Plain))).ToArray();
        var (across, down) = (CrosswordContent.WriteClues(clues.Where(clue => clue.Across).Select(clue => clue.Clue)), CrosswordContent.WriteClues(clues.Where(clue => !clue.Across).Select(clue => clue.Clue)));
        var hardness = 0.7 * sharp.Count(isSharp => isSharp) / sharp.Length + 0.3 * answers.Count(answer => !Lexicon.Contains(answer.Letters, WordRank.Everyday)) / answers.Length;
        KeyValuePair<string, object?>[] columns =
        [
            new("Width", (long)pattern.Width), new("Height", (long)pattern.Height),
            new("Grid", grid), new("Solution", solution), new("Across", across), new("Down", down),
        ];
        return new(columns, "", hardness)
        {
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["size"] = pattern.Width,
                ["difficulty"] = Difficulties.Name(hardness),
                ["solution"] = letters,
                ["across"] = across.Replace('\r', '|'),
                ["down"] = down.Replace('\r', '|'),
            },
        };
    }

    private sealed class Stocks
    {
        public Deck<ClueAnswer> Answers { get; } = new(WordStock.Answers, answer => answer.Letters, PerMonth);

        public WordIndex Index { get; } = new(WordStock.Answers.Select(answer => answer.Letters));

        /// <summary>By their width. The smallest stand on their corner.</summary>
        public Dictionary<int, Deck<GridPattern>> Patterns { get; } = WordStock.Patterns.Where(pattern => pattern.HasShape == pattern.Width < 11).GroupBy(pattern => pattern.Width)
            .ToDictionary(patterns => patterns.Key, patterns => new Deck<GridPattern>(patterns, pattern => pattern.Cells, patterns.Count() / 2));
    }
}
