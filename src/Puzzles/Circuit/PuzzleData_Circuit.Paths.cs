using Gridwise.Rules.Circuit;

namespace Gridwise.Puzzles.Circuit;

/// <summary>The paths that the player has drawn.</summary>
public sealed partial class PuzzleData_Circuit
{
    /// <summary>The cells of all bulbs that meet a condition.</summary>
    public IEnumerable<int> Bulbs(Func<CellData, bool> suits) => Enumerable.Range(0, Player.Length).Where(cell => Player[cell].StartEnd && suits(Player[cell]));

    /// <summary>The cells of the path that was drawn from a bulb, as far as it goes.</summary>
    public List<int> buildPath(int bulb)
    {
        var path = new List<int> { bulb };
        var (forwards, number) = (Player[bulb].Start, Player[bulb].PathID);
        while (path.Count < Player.Length)
        {
            var side = forwards ? Player[path[^1]].OutDir : Player[path[^1]].InDir;
            var next = side.From(path[^1], width, height);
            if (next < 0 || Player[next].PathID != number || (forwards ? Player[next].InDir : Player[next].OutDir) != side.Opposite())
                break;
            path.Add(next);
        }
        return path;
    }

    /// <summary>Whether the path from a bulb reaches the other one.</summary>
    public bool IsPathComplete(int bulb) => buildPath(bulb) is { Count: > 1 } path && Player[path[^1]].StartEnd;

    /// <summary>Whether the path from a bulb reaches the other one without touching itself.</summary>
    public bool IsPathClosed(int bulb) => IsPathComplete(bulb) && !Sparks(buildPath(bulb)).Any();

    /// <summary>The places where a path touches itself: a cell, and the side where the other cell is.</summary>
    public IEnumerable<(int Cell, Direction Side)> Sparks(List<int> path)
    {
        for (var i = 1; i < path.Count; i++)
        {
            var isLast = i == path.Count - 1;
            foreach (var side in Directions.All)
            {
                var near = side.From(path[i], width, height);
                if (near < 0 || Player[near].Blank || Player[near].PathID != Player[path[0]].PathID || near == path[i - 1] || !isLast && near == path[i + 1])
                    continue;
                // The last cell may still be connected to the path that starts at the other bulb.
                if (!isLast || Player[near].InDir != Direction.NotSet && Player[near].OutDir != Direction.NotSet || path.Contains(near))
                    yield return (path[i], side);
            }
        }
    }
}
