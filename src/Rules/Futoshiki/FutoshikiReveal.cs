namespace Gridwise.Rules.Futoshiki;

/// <summary>The cells that are printed for the player, on top of the given ones, at the easier difficulties. Easy has fewer of them, since it notes all pencil marks too.</summary>
public static class FutoshikiReveal
{
    public static int Count(int side, PuzzleDifficulty difficulty) => difficulty switch
    {
        PuzzleDifficulty.Easy => side switch { 4 => 1, 5 => 2, _ => 4 },
        PuzzleDifficulty.Medium => side switch { 4 => 2, 5 => 4, _ => 6 },
        _ => 0,
    };

    /// <summary>The revealed cells as a set. The same puzzle always reveals the same ones.</summary>
    public static ulong Choose(int puzzleID, int side, PuzzleDifficulty difficulty, ReadOnlySpan<byte> grid)
    {
        var open = new List<int>();
        for (var cell = grid.Length - 1; cell >= 0; cell--)
            if (!FutoshikiContent.IsGiven(grid[cell])) open.Add(cell);

        var random = new SeededRandom(puzzleID);
        ulong chosen = 0;
        for (var count = Count(side, difficulty); count > 0 && open.Count > 0; count--)
        {
            var drawn = random.Next(open.Count);
            chosen |= FutoshikiSigns.Bit(open[drawn], side);
            open.RemoveAt(drawn);
        }
        return chosen;
    }
}
