using Gridwise.Rules;

namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>A path that wanders over all cells of a square, step by step across or down.</summary>
public static class SnakePath
{
    /// <summary>So often for each cell an end of the path bites into it, until nothing is left of the rows it began with.</summary>
    private const int Bites = 12;

    public static int[] Wander(int side, SeededRandom random)
    {
        int[] path = [.. Enumerable.Range(0, side * side).Select(step => step / side * side + (step / side % 2 == 0 ? step % side : side - 1 - step % side))];
        for (var bite = Bites * path.Length; bite > 0; bite--)
        {
            if (random.Next(2) == 0) Array.Reverse(path);
            // The last cell joins one beside it; from there on the path runs the other way round.
            var (x, y) = (path[^1] % side, path[^1] / side);
            (x, y) = random.Next(4) switch { 0 => (x - 1, y), 1 => (x + 1, y), 2 => (x, y - 1), _ => (x, y + 1) };
            if (x < 0 || y < 0 || x >= side || y >= side) continue;
            var from = Array.IndexOf(path, y * side + x) + 1;
            Array.Reverse(path, from, path.Length - from);
        }
        return path;
    }

    /// <summary>The share of the cells on which it turns.</summary>
    public static double Bends(int[] path) => Enumerable.Range(1, path.Length - 2).Count(step => path[step + 1] - path[step] != path[step] - path[step - 1]) / (path.Length - 2.0);
}
