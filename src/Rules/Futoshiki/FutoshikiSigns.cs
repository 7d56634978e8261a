namespace Gridwise.Rules.Futoshiki;

/// <summary>All signs of one board: the set of cells that carry each kind.</summary>
public record struct FutoshikiSigns(ulong LessRight, ulong LessBelow, ulong GreaterRight, ulong GreaterBelow)
{
    public static FutoshikiSigns Of(ReadOnlySpan<byte> grid, int side)
    {
        var signs = new FutoshikiSigns();
        for (var cell = 0; cell < grid.Length; cell++) signs.Turn(FutoshikiContent.Signs(grid[cell]), Bit(cell, side));
        return signs;
    }

    /// <summary>A cell in a set of cells, which has eight places for each row.</summary>
    public static ulong Bit(int cell, int side) => 1UL << 8 * (cell / side) + cell % side;

    /// <summary>Puts signs on a cell, or takes them off again.</summary>
    public void Turn(Symbol signs, ulong cell)
    {
        if ((signs & Symbol.LessThan_Right) != 0) LessRight ^= cell;
        if ((signs & Symbol.LessThan_Below) != 0) LessBelow ^= cell;
        if ((signs & Symbol.GreaterThan_Right) != 0) GreaterRight ^= cell;
        if ((signs & Symbol.GreaterThan_Below) != 0) GreaterBelow ^= cell;
    }
}
