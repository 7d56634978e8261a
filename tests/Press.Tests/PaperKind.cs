using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Tests;

/// <summary>A kind of puzzle whose boards are noise: enough to try the composer with.</summary>
internal sealed class PaperKind(string name, int type, string table, params PrintedSize[] sizes) : PrintedKind
{
    public override string Name => name;

    public override int Type => type;

    public override string Table => table;

    public override IReadOnlyList<PrintedSize> Sizes => sizes;

    public override TileShapes Tiles => Type == 13 ? base.Tiles : TileShapes.All;

    public override PrintedPuzzle Print(PrintedSize size, SeededRandom random)
    {
        var grid = new byte[size.Side * size.Side];
        random.NextBytes(grid);
        return new([new("Size", (long)size.Side), new("Grid", grid)], "", random.NextDouble()) { Describe = () => [] };
    }
}
