namespace Gridwise.Rules.NoughtsCrosses;

/// <summary>The only deduction that the puzzle needs: if two of three cells in a line have the same symbol, the third must have the other one.</summary>
public static class NoughtsDeduction
{
    // The positions of the two other cells in each of the twelve lines of three through a cell.
    private static readonly (int X1, int Y1, int X2, int Y2)[] lines =
    [
        (0, -2, 0, -1),
        (0, -1, 0, 1),
        (0, 2, 0, 1),
        (-2, 0, -1, 0),
        (-1, 0, 1, 0),
        (2, 0, 1, 0),
        (-2, -2, -1, -1),
        (-1, -1, 1, 1),
        (2, -2, 1, -1),
        (1, -1, -1, 1),
        (-2, 2, -1, 1),
        (2, 2, 1, 1),
    ];

    /// <summary>The visible symbol of a cell, given or entered by the player, even if it is wrong. Blank for a hole.</summary>
    public static byte Shown(byte cell, byte player) =>
        cell == NoughtsContent.Hole ? PlayerSymbol.Blank
        : NoughtsContent.IsGiven(cell) ? PlayerSymbol.Solving(cell)
        : (byte)(player & PlayerSymbol.Symbol);

    /// <summary>The symbol that an empty cell must have because of its neighbours: <see cref="PlayerSymbol.O"/> or <see cref="PlayerSymbol.X"/>.
    /// Blank if none is forced.</summary>
    public static byte Forced(ReadOnlySpan<byte> cells, ReadOnlySpan<byte> player, int side, int cell)
    {
        if (cells[cell] == NoughtsContent.Hole || Shown(cells[cell], player[cell]) != PlayerSymbol.Blank)
            return PlayerSymbol.Blank;
        int x = cell % side;
        int y = cell / side;
        foreach (var (x1, y1, x2, y2) in lines)
        {
            if (!Inside(x + x1, side) || !Inside(y + y1, side) || !Inside(x + x2, side) || !Inside(y + y2, side))
                continue;
            int first = cell + y1 * side + x1;
            int second = cell + y2 * side + x2;
            var symbol = Shown(cells[first], player[first]);
            if (symbol != PlayerSymbol.Blank && symbol == Shown(cells[second], player[second]))
                return (byte)(1 - symbol);
        }
        return PlayerSymbol.Blank;
    }

    /// <summary>For each cell, the pairs of cells that can force its symbol. Each pair takes two entries.</summary>
    public static int[][] PairsOf(int side) =>
        [
            .. Enumerable
                .Range(0, side * side)
                .Select(cell =>
                    lines
                        .Where(line =>
                            Inside(cell % side + line.X1, side)
                            && Inside(cell / side + line.Y1, side)
                            && Inside(cell % side + line.X2, side)
                            && Inside(cell / side + line.Y2, side)
                        )
                        .SelectMany(line => new[] { cell + line.Y1 * side + line.X1, cell + line.Y2 * side + line.X2 })
                        .ToArray()
                ),
        ];

    /// <summary>The symbol that these pairs force. Blank if there is none.</summary>
    public static byte Forced(ReadOnlySpan<byte> shown, ReadOnlySpan<int> pairs)
    {
        for (var pair = 0; pair + 1 < pairs.Length; pair += 2)
        {
            var symbol = shown[pairs[pair]];
            if (symbol != PlayerSymbol.Blank && symbol == shown[pairs[pair + 1]])
                return (byte)(1 - symbol);
        }
        return PlayerSymbol.Blank;
    }

    private static bool Inside(int position, int side) => (uint)position < (uint)side;
}
