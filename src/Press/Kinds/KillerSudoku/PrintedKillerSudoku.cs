using System.Text.Json.Nodes;
using Gridwise.Press.Kinds.Sudoku;
using Gridwise.Rules;
using Gridwise.Rules.KillerSudoku;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.KillerSudoku;

/// <summary>Killer Sudoku in three sizes, with different cages for each difficulty. The sums of each one have a unique solution.</summary>
public sealed class PrintedKillerSudoku : PrintedKind
{
    /// <summary>The effort at Easy and Medium, as a share of that at Hard.</summary>
    private const double AtEasy = 0.5;
    private const double AtMedium = 0.7;

    /// <summary>If Medium takes more than this share of Hard's effort, players won't notice the difference.</summary>
    private const double TooClose = 0.9;

    /// <summary>The size limit for cages that are generated for Medium only, and how many attempts are made.</summary>
    private const int SmallerCages = 3;
    private const int OtherCuts = 4;

    public override PuzzleType Type => PuzzleType.KillerSudoku;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 4), new(1, 6), new(2, 9)];

    public override bool Graded => true;

    public override PrintedPuzzle Print(PrintedSize size, PrintContext desk)
    {
        var cutter = new CageCutter(SudokuShape.For(size.Side), desk.Random);
        var sizes = CageSizes.For(size.Side);

        // Medium splits the cages of Hard. In small grids Easy splits them further; large ones get separate cages of two cells.
        var wanted = sizes.Wanted(desk.Demand);
        CageCut? best = null;
        foreach (var cut in Draw(sizes.AtHard, Reasoning.Pairs).Select(cut => cutter.Adjust(cut, wanted, sizes.AtHard, sizes.Changes, Reasoning.Pairs)))
        {
            if (best is null || cut.Misses(wanted) < best.Misses(wanted))
                best = cut;
            if (best.IsNear(wanted))
                break;
        }
        var hard = best!;
        var medium = cutter.Ease(hard, AtMedium * hard.Effort, sizes.Changes);
        // If splitting the cages of Hard isn't enough, generate others. Some consist of single cells, which would give away most digits.
        for (var tries = 0; tries < OtherCuts && medium.Effort > TooClose * hard.Effort; tries++)
            if (cutter.Cut(SmallerCages, sizes.Patience, Reasoning.Pairs) is var other && other.Effort < medium.Effort && other.Singles <= size.Side / 2)
                medium = cutter.Adjust(other, AtMedium * hard.Effort, SmallerCages, sizes.Changes, Reasoning.Pairs);
        var easy =
            size.Side < 9
                ? cutter.Ease(medium, AtEasy * hard.Effort, sizes.Changes)
                : Draw(sizes.AtEasy, Reasoning.Singles).MinBy(static cut => cut.Misses(0))!;
        // Sort them by effort, however they were made.
        byte[][] layouts = [.. new[] { easy, medium, hard }.OrderBy(static cut => cut.Effort).Select(cut => CageLayout.Write(cut.Cages, cutter.Solution))];
        var hardness = sizes.Hardness(Math.Max(hard.Effort, medium.Effort));

        return new(
            [new("Size", (long)size.Side), new("Solution", cutter.Solution), new("Easy", layouts[0]), new("Medium", layouts[1]), new("Hard", layouts[2])],
            "",
            hardness
        )
        {
            Describe = () =>
                new()
                {
                    ["size"] = size.Side,
                    ["solution"] = PrintedSudoku.Text(cutter.Solution),
                    ["cages"] = Cages(layouts[2], size.Side),
                    ["cagesAtMedium"] = Cages(layouts[1], size.Side),
                    ["cagesAtEasy"] = Cages(layouts[0], size.Side),
                },
        };

        IEnumerable<CageCut> Draw(int largest, Reasoning limit) => Enumerable.Range(0, sizes.Draws).Select(_ => cutter.Cut(largest, sizes.Patience, limit));
    }

    private static JsonArray Cages(byte[] stored, int side)
    {
        CageLayout.TryRead(stored, side, out var layout);
        return
        [
            .. layout.Cages.Select(cage => new JsonObject { ["cells"] = new JsonArray([.. cage.Cells.Select(cell => (JsonNode)cell)]), ["sum"] = cage.Sum }),
        ];
    }
}
