namespace Gridwise.Rules.Kakuro;

/// <summary>The cells that an easy Kakuro solves for the player.</summary>
public static class KakuroReveal
{
    public static int Count(int columns) => columns switch { <= 8 => 1, <= 11 => 2, _ => 3 };

    /// <summary>The same puzzle always reveals the same cells.</summary>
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
