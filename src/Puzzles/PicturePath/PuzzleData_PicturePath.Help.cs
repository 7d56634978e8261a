using Gridwise.Rules.PicturePath;

namespace Gridwise.Puzzles.PicturePath;

public sealed partial class PuzzleData_PicturePath
{
    /// <summary>The path that the helper should draw: the longest with only one possible way between the finished paths, or otherwise any of the longest.
    /// Of several with the same length, the one with the lowest end, and in the same row the one furthest right. Null if none is left.</summary>
    public int[]? SuggestMove(Random random)
    {
        var filled = Enumerable.Range(0, Grid.Length).Select(IsFilled).ToArray();
        var open = solution.Values.Where(path => !filled[path[0]]).GroupBy(static path => path.Length).OrderByDescending(static paths => paths.Key).ToArray();
        foreach (var paths in open)
        {
            // Two neighbouring cells always have only one way.
            if (paths.Key == 2)
                return Any(paths);
            if (paths.OrderByDescending(static path => Math.Max(path[0], path[^1])).FirstOrDefault(path => isMoveUnique(path, filled)) is { } unique)
                return unique;
        }
        return open.Length > 0 ? Any(open[0]) : null;

        int[] Any(IEnumerable<int[]> paths) => random.GetItems([.. paths], 1)[0];
    }

    private bool isMoveUnique(int[] path, bool[] filled)
    {
        var ways = 0;
        new PathWalker(width, height).Walk(path[0], path.Length, cell => Grid[cell].Number == 0 && !filled[cell], cell => cell == path[^1], _ => ++ways < 2);
        return ways == 1;
    }
}
