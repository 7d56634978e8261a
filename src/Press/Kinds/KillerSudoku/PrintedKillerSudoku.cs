using System.Text.Json.Nodes;
using Gridwise.Press.Kinds.Sudoku;
using Gridwise.Rules;
using Gridwise.Rules.KillerSudoku;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.KillerSudoku;

/// <summary>Killer Sudoku of three sizes, each cut into cages anew for every difficulty. The sums of each layout alone have one solution.</summary>
public sealed class PrintedKillerSudoku : PrintedKind
{
    public override PuzzleType Type => PuzzleType.KillerSudoku;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 4), new(1, 6), new(2, 9)];

    public override bool Graded => true;

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var random = desk.Random;
        var cutter = new CageCutter(SudokuShape.For(size.Side), random);
        var sizes = CageSizes.For(size.Side);

        // Chance can make a layout with large cages the easier one.
        CageCut[] cuts =
        [
            cutter.Cut(sizes.AtEasy, sizes.Patience, Reasoning.Singles),
            cutter.Cut(sizes.AtMedium, sizes.Patience, Reasoning.Singles),
            cutter.Cut(sizes.AtHard, sizes.Patience, Reasoning.Pairs),
        ];
        cuts = [.. cuts.OrderBy(cut => cut.Needed).ThenByDescending(cut => cut.Cages).ThenBy(cut => cut.Rounds)];
        byte[] easy = cuts[0].Layout, medium = cuts[1].Layout, hard = cuts[2].Layout;
        var hardness = sizes.Hardness(cuts[2]);

        return new([new("Size", (long)size.Side), new("Solution", cutter.Solution), new("Easy", easy), new("Medium", medium), new("Hard", hard)], "", hardness)
        {
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["size"] = size.Side,
                ["difficulty"] = Difficulties.Name(hardness),
                ["solution"] = PrintedSudoku.Text(cutter.Solution),
                ["cages"] = Cages(hard, size.Side),
                ["cagesAtMedium"] = Cages(medium, size.Side),
                ["cagesAtEasy"] = Cages(easy, size.Side),
            },
        };
    }

    private static JsonArray Cages(byte[] stored, int side)
    {
        CageLayout.TryRead(stored, side, out var layout);
        return [.. layout.Cages.Select(cage => new JsonObject { ["cells"] = new JsonArray([.. cage.Cells.Select(cell => (JsonNode)cell)]), ["sum"] = cage.Sum })];
    }
}
