namespace Gridwise.Rules.NoughtsCrosses;

/// <summary>Chooses the cells that are revealed at the easier difficulties: a third at medium, two thirds at easy.</summary>
public static class NoughtsReveal
{
    public static int Count(ReadOnlySpan<byte> cells, PuzzleDifficulty difficulty)
    {
        var open = 0;
        foreach (var cell in cells)
            open += NoughtsContent.IsOpen(cell) ? 1 : 0;
        return difficulty switch
        {
            PuzzleDifficulty.Easy => 2 * open / 3,
            PuzzleDifficulty.Medium => open / 3,
            _ => 0,
        };
    }

    /// <summary>Enters the revealed symbols into the player's board. The revealed cells are always the same for a puzzle.</summary>
    public static void Apply(int puzzleID, int count, ReadOnlySpan<byte> cells, Span<byte> player)
    {
        var open = new List<int>();
        for (var cell = cells.Length - 1; cell >= 0; cell--)
        {
            if (NoughtsContent.IsOpen(cells[cell]))
                open.Add(cell);
        }

        var random = new SeededRandom(puzzleID);
        for (; count > 0 && open.Count > 0; count--)
        {
            var drawn = random.Next(open.Count);
            player[open[drawn]] = (byte)(PlayerSymbol.Solving(cells[open[drawn]]) | PlayerSymbol.Fixed);
            open.RemoveAt(drawn);
        }
    }
}
