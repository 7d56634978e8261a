using Gridwise.Rules;
using Gridwise.Rules.PicturePath;

namespace Gridwise.Press.Kinds.PicturePath;

/// <summary>Divides a picture into paths of one color, and changes those that are ambiguous, until the numbers at their ends have a unique solution.</summary>
public sealed class PathCutter
{
    /// <summary>After this many changes without progress, paths may be shorter.</summary>
    private const int Patience = 12;

    private static readonly List<int[]> none = [];

    private readonly int side;
    private readonly int shortest;
    private readonly int longest;
    private readonly int[] colors;
    private readonly int[] alike;
    private readonly SeededRandom random;
    private readonly PathWalker walker;

    /// <summary>The neighbours of each cell.</summary>
    private readonly int[][] around;

    /// <summary>The index of each cell's path, or -1 if it has none yet.</summary>
    private readonly int[] owner;
    private readonly List<int[]> paths = [];

    /// <summary>The number on each cell when it was last checked, and the possible paths that start there.
    /// Null if these have to be searched again because of a change.</summary>
    private readonly int[] numbers;
    private readonly List<int[]>?[] ways;

    /// <param name="colors">The color of each cell.</param>
    /// <param name="alike">The same, but with one color for all those that players could confuse.</param>
    /// <param name="shortest">The least length of a path, if there is room for it.</param>
    public PathCutter(int side, int[] colors, int[] alike, int shortest, int longest, SeededRandom random)
    {
        this.side = side;
        this.colors = colors;
        this.alike = alike;
        this.shortest = shortest;
        this.longest = longest;
        this.random = random;
        (walker, around) = (new(side, side), Neighbours());
        (owner, numbers, ways) = (new int[colors.Length], new int[colors.Length], new List<int[]>[colors.Length]);
        Array.Fill(owner, -1);
        Lay([.. Enumerable.Range(0, colors.Length)]);
        Mend();
    }

    /// <summary>The paths, each as a list of its cells from one end to the other.</summary>
    public IReadOnlyList<int[]> Paths => paths;

    /// <summary>The effort for a player if all paths up to this length are revealed.</summary>
    public double Effort(int given) => Prove(given).Effort;

    private void Mend()
    {
        var open = Open();
        for (var fruitless = 0; open.Length > 0; )
        {
            // Replace an ambiguous path, together with neighbouring ones of the same color.
            var first = owner[open[random.Next(open.Length)]];
            var changed = paths[first]
                .SelectMany(cell => around[cell])
                .Where(cell => colors[cell] == colors[paths[first][0]])
                .Select(cell => owner[cell])
                .Append(first)
                .Distinct()
                .Order()
                .ToArray();
            if (changed.Length > 3)
                changed = [first, .. changed.Where(path => path != first).OrderBy(_ => random.Next()).Take(2)];
            var before = paths.ToArray();
            Remove(changed);
            Lay([.. changed.SelectMany(path => before[path])], fruitless > Patience);

            var after = Open();
            if (after.Length < open.Length || after.Length == open.Length && random.Next(2) == 0)
            {
                fruitless = after.Length < open.Length ? 0 : fruitless + 1;
                open = after;
                continue;
            }
            fruitless++;
            paths.Clear();
            paths.AddRange(before);
            Own();
        }
    }

    /// <summary>The cells that more than one path can still reach.</summary>
    private int[] Open() => [.. Prove(0).Open];

    /// <param name="given">Paths up to this length count as revealed.</param>
    private PathProof Prove(int given)
    {
        var now = new int[numbers.Length];
        foreach (var path in paths)
            now[path[0]] = now[path[^1]] = path.Length;
        for (var cell = 0; cell < now.Length; cell++)
            if (now[cell] != numbers[cell])
                Forget(cell);
        now.CopyTo(numbers, 0);
        for (var cell = 0; cell < now.Length; cell++)
            ways[cell] ??= Ways(cell);
        var open = ways.SelectMany(static found => found!);
        return new(numbers.Length, given == 0 ? open : open.Where(way => !Array.Exists(way, cell => paths[owner[cell]].Length <= given)));
    }

    /// <summary>Clears the possible paths of all cells that are close enough to be affected by a change.</summary>
    private void Forget(int cell)
    {
        var (column, row) = (cell % side, cell / side);
        for (var other = Math.Max(0, row - longest + 1); other < Math.Min(side, row + longest); other++)
        {
            var reach = longest - Math.Abs(other - row);
            var first = Math.Max(0, column - reach + 1);
            Array.Clear(ways, other * side + first, Math.Min(side, column + reach) - first);
        }
    }

    /// <summary>Finds all possible paths from a cell. Each is only found from the end with the lower index.</summary>
    private List<int[]> Ways(int from)
    {
        var number = numbers[from];
        if (number < 2)
            return none;
        var found = new List<int[]>();
        walker.Walk(
            from,
            number,
            cell => numbers[cell] == 0,
            cell => cell > from && numbers[cell] == number && alike[cell] == alike[from],
            way =>
            {
                found.Add([.. way]);
                return true;
            }
        );
        return found;
    }

    private void Remove(int[] gone)
    {
        foreach (var path in gone.OrderDescending())
        {
            foreach (var cell in paths[path])
                owner[cell] = -1;
            paths.RemoveAt(path);
        }
        Own();
    }

    private void Own()
    {
        for (var path = 0; path < paths.Count; path++)
            foreach (var cell in paths[path])
                owner[cell] = path;
    }

    /// <summary>Covers free cells with paths. Each one starts at the cell with the fewest free neighbours, and continues in the same way.</summary>
    private void Lay(int[] cells, bool shorter = false)
    {
        var from = paths.Count;
        random.Mix<int>(cells);
        while (cells.Where(cell => owner[cell] < 0).ToArray() is { Length: > 0 } free)
        {
            var wanted = shorter ? 2 + random.Next(longest / 2) : shortest + random.Next(longest - shortest + 1);
            var path = new List<int>(wanted);
            for (
                var next = free.MinBy(Ways);
                next >= 0 && path.Count < wanted;
                next = around[next].Where(IsFree).OrderBy(_ => random.Next()).DefaultIfEmpty(-1).MinBy(cell => cell < 0 ? 0 : Ways(cell))
            )
            {
                owner[next] = paths.Count;
                path.Add(next);
            }
            paths.Add([.. path]);

            bool IsFree(int cell) => owner[cell] < 0 && colors[cell] == colors[path[0]];
        }
        for (var path = paths.Count - 1; path >= from; path--)
            if (paths[path].Length == 1)
                Join(path);

        int Ways(int cell)
        {
            var ways = 0;
            foreach (var near in around[cell])
                if (owner[near] < 0 && colors[near] == colors[cell])
                    ways++;
            return ways;
        }
    }

    /// <summary>Attaches a single cell to the end of a path next to it, or else to a part of one.</summary>
    private void Join(int single)
    {
        var cell = paths[single][0];
        foreach (var near in around[cell].Where(near => colors[near] == colors[cell]))
        {
            var other = owner[near];
            var path = paths[other];
            var at = Array.IndexOf(path, near);
            if (at == 0)
                path = [.. path.Reverse()];
            if (at == 0 || at == path.Length - 1)
            {
                if (path.Length == longest)
                    continue;
                paths[other] = [.. path, cell];
                Remove([single]);
                return;
            }
            // Split the path: its longer part gets the cell, and the rest becomes a path of its own.
            if (at + 1 < path.Length - at)
                Array.Reverse(path);
            at = Array.IndexOf(path, near);
            if (path.Length - at - 1 < 2)
                continue;
            paths[other] = [.. path[..(at + 1)], cell];
            paths[single] = path[(at + 1)..];
            foreach (var moved in paths[single])
                owner[moved] = single;
            owner[cell] = other;
            return;
        }
    }

    private int[][] Neighbours()
    {
        return [.. Enumerable.Range(0, colors.Length).Select(cell => Around(cell).ToArray())];

        IEnumerable<int> Around(int cell)
        {
            if (cell % side > 0)
                yield return cell - 1;
            if (cell % side < side - 1)
                yield return cell + 1;
            if (cell >= side)
                yield return cell - side;
            if (cell < side * (side - 1))
                yield return cell + side;
        }
    }
}
