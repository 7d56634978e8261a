using Gridwise.Press.Words;
using Gridwise.Rules.Crossword;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.Crossword;

/// <summary>A crossword of one size. Towards Sunday its clues grow sharper.</summary>
public abstract class CrosswordPress(int sizeClass, int side) : CardKind<GridPattern>
{
    /// <summary>A grid of this size has two phrases or names, since they are what one talks about.</summary>
    private const int LargeSide = 13, Talked = 2;

    /// <summary>Short words that cross well would come every day: of so many fillings, the freshest is printed.</summary>
    private const int Fillings = 6;

    private static readonly LaidOut<Stocks> stocks = new(() => new());

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(sizeClass, side)];

    public override string Stock => WordStock.AnswersName;

    protected override Deck<GridPattern> DeckOf(PrintedSize size) => stocks.Value.Patterns[size.Side];

    protected override PrintedPuzzle? Print(GridPattern pattern, PrintedSize size, PrintDesk desk)
    {
        var (answers, index) = (WordStock.Answers, stocks.Value.Index);
        var season = new AnswerSeason(desk);
        int[] costs = [.. answers.Select(season.CostWithClue)];
        foreach (var most in AnswerSeason.Levels(desk.IsPressed))
        {
            var weave = new WordWeave(index, pattern.Runs, pattern.Cells.Length, costs, most);
            // Where the first one fails, others hardly ever do better.
            var best = Enumerable.Range(0, Fillings).Select(_ => weave.Fill(desk.Random)).TakeWhile(static cards => cards is not null)
                .Where(cards => IsFine(size, [.. cards!.Select(card => answers[card])]) && !pattern.ShowsRude(pattern.Fill(cards!.Select(card => index.Words[card]))))
                .MinBy(cards => cards!.Sum(card => costs[card] * costs[card]));
            if (best is null) continue;
            int[] clues = [.. best.Select(card => season.ClueOf(answers[card]))];
            foreach (var card in best) desk.Note(index.Words[card]);
            return Set(pattern, [.. best.Select(card => answers[card])], clues);
        }
        return null;
    }

    private static bool IsFine(PrintedSize size, ClueAnswer[] answers)
    {
        var stems = new HashSet<string>();
        return answers.All(answer => WordStem.OfAll(answer.Text).Distinct().ToArray() is var own && own.All(stems.Add))
            && (size.Side < LargeSide || answers.Count(answer => answer.IsPhrase || !Lexicon.Contains(answer.Letters)) >= Talked);
    }

    private PrintedPuzzle Set(GridPattern pattern, ClueAnswer[] answers, int[] chosen)
    {
        var letters = pattern.Fill([.. answers.Select(answer => answer.Letters)]);
        var numbers = CrosswordContent.Number(pattern.Runs, letters.Length);
        var (grid, solution) = CrosswordContent.Write(letters, numbers);
        var clues = pattern.Runs.Select((run, place) => (run.Across, Clue: ((int)numbers[run.Start], answers[place].LengthText, answers[place].Clues[chosen[place]]))).ToArray();
        var (across, down) = (CrosswordContent.WriteClues(clues.Where(clue => clue.Across).Select(clue => clue.Clue)), CrosswordContent.WriteClues(clues.Where(clue => !clue.Across).Select(clue => clue.Clue)));
        var hardness = 0.7 * chosen.Count(ClueAnswer.IsSharp) / chosen.Length + 0.3 * answers.Count(answer => !Lexicon.Contains(answer.Letters, WordRank.Everyday)) / answers.Length;
        KeyValuePair<string, object?>[] columns =
        [
            new("Width", (long)pattern.Width), new("Height", (long)pattern.Height),
            new("Grid", grid), new("Solution", solution), new("Across", across), new("Down", down),
        ];
        return new(columns, "", hardness)
        {
            Describe = () => new()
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

        /// <summary>By their width. The smallest stand on their corner.</summary>
        public Dictionary<int, Deck<GridPattern>> Patterns { get; } = WordStock.Patterns.Where(pattern => pattern.HasShape == pattern.Width < 11).GroupBy(pattern => pattern.Width)
            .ToDictionary(patterns => patterns.Key, patterns => new Deck<GridPattern>($"crosswords {patterns.Key}", patterns, pattern => pattern.Cells, patterns.Count() / 4));
    }
}
