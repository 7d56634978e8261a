namespace Gridwise.Rules.Futoshiki;

/// <summary>All inequality signs of a board: for each kind, the cells with such a sign, as bits.</summary>
public record struct FutoshikiSigns(ulong LessRight, ulong LessBelow, ulong GreaterRight, ulong GreaterBelow)
{
    public static FutoshikiSigns Of(ReadOnlySpan<byte> grid, int side)
    {
        var signs = new FutoshikiSigns();
        for (var cell = 0; cell < grid.Length; cell++)
            signs.Turn(FutoshikiContent.Signs(grid[cell]), Bit(cell, side));
        return signs;
    }

    /// <summary>The bit of a cell. Each row has eight bits.</summary>
    public static ulong Bit(int cell, int side) => 1UL << 8 * (cell / side) + cell % side;

    /// <summary>Adds signs to a cell, or removes them if it has them.</summary>
    public void Turn(Symbol signs, ulong cell)
    {
        LessRight ^= (signs & Symbol.LessThan_Right) != 0 ? cell : 0;
        LessBelow ^= (signs & Symbol.LessThan_Below) != 0 ? cell : 0;
        GreaterRight ^= (signs & Symbol.GreaterThan_Right) != 0 ? cell : 0;
        GreaterBelow ^= (signs & Symbol.GreaterThan_Below) != 0 ? cell : 0;
    }
}
