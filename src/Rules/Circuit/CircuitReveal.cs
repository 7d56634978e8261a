namespace Gridwise.Rules.Circuit;

/// <summary>Chooses the paths that are revealed at the easier difficulties.</summary>
public static class CircuitReveal
{
    public static int Count(int columns, PuzzleDifficulty difficulty)
    {
        var atMedium =
            columns <= 8 ? 2
            : columns <= 10 ? 3
            : 4;
        return difficulty switch
        {
            PuzzleDifficulty.Easy => atMedium + 2,
            PuzzleDifficulty.Medium => atMedium,
            _ => 0,
        };
    }

    /// <summary>The numbers of the first paths that aren't locked, sorted by their end cells from the lower right.</summary>
    public static int[] Paths(CellData[] player, int count) =>
        [.. player.Reverse().Where(static cell => cell.End && !cell.Locked).Take(count).Select(static cell => cell.PathID)];
}
