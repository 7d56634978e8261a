namespace Gridwise.Rules.Kakuro;

/// <summary>Chooses the cells that are revealed at the easy difficulty.</summary>
public static class KakuroReveal
{
    public static int Count(int columns) =>
        columns switch
        {
            <= 8 => 1,
            <= 11 => 2,
            _ => 3,
        };

    /// <summary>Chooses the revealed cells. They are always the same for a puzzle.</summary>
    public static IEnumerable<int> Choose(int puzzleID, int columns, IEnumerable<int> cells)
    {
        var left = cells.Reverse().ToList();
        var random = new SeededRandom(puzzleID);
        for (var count = Count(columns); count > 0 && left.Count > 0; count--)
        {
            var drawn = random.Next(left.Count);
            yield return left[drawn];
            left.RemoveAt(drawn);
        }
    }
}
