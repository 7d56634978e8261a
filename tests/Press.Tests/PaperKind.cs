using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Tests;

/// <summary>A puzzle kind with random boards, for tests of the composer.</summary>
internal sealed class PaperKind(PuzzleType type, params PrintedSize[] sizes) : PrintedKind
{
    public override PuzzleType Type => type;

    public override IReadOnlyList<PrintedSize> Sizes => sizes;

    public override PrintedPuzzle Print(PrintedSize size, PrintContext desk)
    {
        var grid = new byte[size.Side * size.Side];
        desk.Random.NextBytes(grid);
        return new([new("Size", (long)size.Side), new("Grid", grid)], "", desk.Random.NextDouble()) { Describe = () => [] };
    }
}
