using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Slides;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.WordSlide;

/// <summary>Crossing words whose letters wait at the ends of rows and columns.
/// Many words can be read in several ways, but the whole grid in only one.</summary>
public sealed class PrintedWordSlide : PrintedKind
{
    private const int Side = WordSlideContent.Side;

    /// <summary>How many ways to distribute the letters are tried before other words are used.</summary>
    private const int Tries = 5;

    /// <summary>How many grids are tried with the words that fit this month best, before the next best words are allowed, and so on.</summary>
    private const int Patience = 60;

    private static readonly CachedData<ClueAnswer[]> answers = new(static () =>
        [.. WordStock.PlainAnswers.Where(static answer => answer.Letters.Length <= Side)]
    );
    private static readonly CachedData<WordIndex> words = new(static () => new(answers.Value.Select(static answer => answer.Letters)));

    public override PuzzleType Type => PuzzleType.WordSlide;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, Side)];

    public override string Stock => WordStock.AnswersName;

    public override PrintedPuzzle Print(PrintedSize size, PrintContext desk)
    {
        var random = desk.Random;
        var index = words.Value;
        var season = new AnswerSeason(desk);
        int[] costs = [.. answers.Value.Select(season.CostWithoutClue)];
        for (var grids = 0; ; grids++)
        {
            var pattern = WordLattice.Lay(Side, random);
            if (new WordWeave(index, pattern.Runs, pattern.Cells.Length, costs, (1 + grids / Patience) * AnswerSeason.NextBest).Fill(random) is not { } chosen)
                continue;
            var solution = pattern.Fill(chosen.Select(word => index.Words[word]));
            (SlideGrid Grid, double Hardness)? best = null;
            for (var tries = 0; tries < Tries; tries++)
            {
                if (SendOut(solution, random) is not { } grid || CountReadings(WordStock.Dictionary, grid, pattern.Runs, 2) != 1)
                    continue;
                var hardness = HardnessOf(grid, pattern.Runs);
                if (best is not { } other || Math.Abs(hardness - desk.Demand) < Math.Abs(other.Hardness - desk.Demand))
                    best = (grid, hardness);
            }
            if (best is not { } found)
                continue;
            foreach (var word in chosen)
                season.Note(index.Words[word]);
            return Set(found.Grid, found.Hardness);
        }
    }

    /// <summary>Assigns each letter a place at an end of its row or column; null if there are too few places, or a rude word appears there.</summary>
    private static SlideGrid? SendOut(string solution, SeededRandom random)
    {
        var cells = Enumerable.Range(0, solution.Length).Where(cell => solution[cell] != '#').ToArray();
        random.Mix<int>(cells);
        var edges = Enum.GetValues<WordSlideContent.Edge>();
        var cellOf = new int[edges.Length * Side];
        Array.Fill(cellOf, -1);
        if (!cells.All(cell => Send(cell, [])))
            return null;

        var (squares, letters) = (solution.Replace('#', SlideGrid.Blank).ToCharArray(), new WaitingLetter[cellOf.Length]);
        foreach (var (letter, cell) in cellOf.Index())
        {
            if (cell < 0)
                continue;
            if (WordSlideContent.EdgeOf(letter) is WordSlideContent.Edge.Left or WordSlideContent.Edge.Right)
                squares[cell] = char.ToLowerInvariant(squares[cell]);
            letters[letter] = new(squares[cell], letter % Side);
        }
        return letters.Chunk(Side).Any(static edge => RudeWords.AreInEither(string.Concat(edge.Select(static letter => letter.Capital))))
            ? null
            : new(Side, Side, new(squares), letters);

        // Bipartite matching: if all places for a letter are taken, another letter moves to make room.
        bool Send(int cell, HashSet<int> asked)
        {
            random.Mix<WordSlideContent.Edge>(edges);
            foreach (var letter in edges.Select(edge => WordSlideContent.NumberOf(edge, cell)).ToArray())
            {
                if (!asked.Add(letter) || cellOf[letter] >= 0 && !Send(cellOf[letter], asked))
                    continue;
                cellOf[letter] = cell;
                return true;
            }
            return false;
        }
    }

    /// <summary>How ambiguous the words are without their crossings; 0 if each has a single reading.</summary>
    private static double HardnessOf(SlideGrid grid, IReadOnlyList<WordRun> runs) =>
        Math.Clamp(runs.Average(run => Math.Log2(CountReadings(WordStock.KnownWords, grid, [run], 16))) / 1.5, 0, 1);

    private static int CountReadings(WordIndex among, SlideGrid grid, IReadOnlyList<WordRun> runs, int limit) =>
        new WordWeave(among, runs, grid.Solution.Length).Count(cell => Choice(grid, cell), limit);

    /// <summary>The letters that can slide to a cell, as bits.</summary>
    private static uint Choice(SlideGrid grid, int cell) =>
        grid.Letters.Index().Where(letter => grid.Leads(letter.Index, cell)).Aggregate(0u, static (set, letter) => set | 1u << letter.Item.Capital - 'A');

    private PrintedPuzzle Set(SlideGrid grid, double hardness) =>
        new([new("Size", (long)Side), new("Grid", WordSlideContent.Write(grid))], "", hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = Side,
                    ["solution"] = grid.Solution.ToUpperInvariant(),
                    ["given"] = WordSlideContent.Write(grid),
                },
        };
}
