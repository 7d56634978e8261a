using System.Text.Json.Nodes;
using Gridwise.Press.Kinds.Sudoku;
using Gridwise.Rules;
using Gridwise.Rules.KillerSudoku;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.KillerSudoku;

/// <summary>Killer Sudoku of three sizes, each cut into cages anew for every difficulty. The sums of each layout alone have one solution.</summary>
public sealed class PrintedKillerSudoku : PrintedKind
{
    /// <summary>How many cages more a board may rather have than one that gives a digit away.</summary>
    private const int GivenAway = 4;

    public override PuzzleType Type => PuzzleType.KillerSudoku;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 4), new(1, 6), new(2, 9)];

    public override bool Graded => true;

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var cutter = new CageCutter(SudokuShape.For(size.Side), desk.Random);
        var sizes = CageSizes.For(size.Side);

        // Of several layouts for each difficulty, the one that asks least of a gentle player, and most of a demanding one.
        var easy = Draw(sizes.AtEasy, Reasoning.Singles, sizes.Draws).MinBy(cut => cut.Rounds - cut.Cages + GivenAway * cut.Singles)!;
        var hard = Draw(sizes.AtHard, Reasoning.Pairs, (int)double.Lerp(sizes.Draws / 2, sizes.Draws * 2, desk.Demand)).MinBy(cut => cut.Cages - cut.Rounds + GivenAway * cut.Singles)!;
        var between = (hard.Cages + easy.Cages) / 2;
        CageCut? medium = null;
        for (var tries = 0; tries < 4 * sizes.Draws && (medium is null || Strays(medium) > 0); tries++)
        {
            var cut = cutter.Cut(sizes.AtMedium, sizes.Patience, Reasoning.Singles);
            if (medium is null || Strays(cut) < Strays(medium)) medium = cut;
        }
        var hardness = sizes.Hardness(hard);

        return new([new("Size", (long)size.Side), new("Solution", cutter.Solution), new("Easy", easy.Layout), new("Medium", medium!.Layout), new("Hard", hard.Layout)], "", hardness)
        {
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["size"] = size.Side,
                ["difficulty"] = Difficulties.Name(hardness),
                ["solution"] = PrintedSudoku.Text(cutter.Solution),
                ["cages"] = Cages(hard.Layout, size.Side),
                ["cagesAtMedium"] = Cages(medium.Layout, size.Side),
                ["cagesAtEasy"] = Cages(easy.Layout, size.Side),
            },
        };

        int Strays(CageCut cut) => Math.Abs(cut.Cages - between) + GivenAway * cut.Singles;

        IEnumerable<CageCut> Draw(int largest, Reasoning limit, int draws) => Enumerable.Range(0, draws).Select(_ => cutter.Cut(largest, sizes.Patience, limit));
    }

    private static JsonArray Cages(byte[] stored, int side)
    {
        CageLayout.TryRead(stored, side, out var layout);
        return [.. layout.Cages.Select(cage => new JsonObject { ["cells"] = new JsonArray([.. cage.Cells.Select(cell => (JsonNode)cell)]), ["sum"] = cage.Sum })];
    }
}
