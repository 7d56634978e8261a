namespace Gridwise.Rules.NoughtsCrosses;

/// <summary>The one step of logic that solves noughts and crosses: two equal symbols in a line of three force the other symbol on the third cell.</summary>
public static class NoughtsDeduction
{
    // The two other cells of the twelve lines through a cell, as steps across and down.
    private static readonly (int X1, int Y1, int X2, int Y2)[] lines =
    [
        (0, -2, 0, -1), (0, -1, 0, 1), (0, 2, 0, 1),
        (-2, 0, -1, 0), (-1, 0, 1, 0), (2, 0, 1, 0),
        (-2, -2, -1, -1), (-1, -1, 1, 1), (2, -2, 1, -1),
        (1, -1, -1, 1), (-2, 2, -1, 1), (2, 2, 1, 1),
    ];

    /// <summary>The symbol to be seen in a cell: the printed one or the player's, right or wrong; blank for a hole.</summary>
    public static byte Shown(byte cell, byte player) =>
        cell == NoughtsContent.Hole ? PlayerSymbol.Blank :
        NoughtsContent.IsGiven(cell) ? PlayerSymbol.Solving(cell) :
        (byte)(player & PlayerSymbol.Symbol);

    /// <summary>What the symbols around an empty cell force on it: <see cref="PlayerSymbol.O"/>, <see cref="PlayerSymbol.X"/>, or blank when nothing does.</summary>
    public static byte Forced(ReadOnlySpan<byte> cells, ReadOnlySpan<byte> player, int side, int cell)
    {
        if (cells[cell] == NoughtsContent.Hole || Shown(cells[cell], player[cell]) != PlayerSymbol.Blank) return PlayerSymbol.Blank;
        int x = cell % side, y = cell / side;
        foreach (var (x1, y1, x2, y2) in lines)
        {
            if (!Inside(x + x1, side) || !Inside(y + y1, side) || !Inside(x + x2, side) || !Inside(y + y2, side)) continue;
            int first = cell + y1 * side + x1, second = cell + y2 * side + x2;
            var symbol = Shown(cells[first], player[first]);
            if (symbol != PlayerSymbol.Blank && symbol == Shown(cells[second], player[second])) return (byte)(1 - symbol);
        }
        return PlayerSymbol.Blank;
    }

    /// <summary>For each cell of a board the pairs that can force a symbol on it, one after the other.</summary>
    public static int[][] PairsOf(int side) => [.. Enumerable.Range(0, side * side).Select(cell => lines
        .Where(line => Inside(cell % side + line.X1, side) && Inside(cell / side + line.Y1, side) && Inside(cell % side + line.X2, side) && Inside(cell / side + line.Y2, side))
        .SelectMany(line => new[] { cell + line.Y1 * side + line.X1, cell + line.Y2 * side + line.X2 }).ToArray())];

    /// <summary>What the symbols of these pairs force; blank when nothing.</summary>
    public static byte Forced(ReadOnlySpan<byte> shown, ReadOnlySpan<int> pairs)
    {
        for (var pair = 0; pair + 1 < pairs.Length; pair += 2)
        {
            var symbol = shown[pairs[pair]];
            if (symbol != PlayerSymbol.Blank && symbol == shown[pairs[pair + 1]]) return (byte)(1 - symbol);
        }
        return PlayerSymbol.Blank;
    }

    private static bool Inside(int position, int side) => (uint)position < (uint)side;
}
