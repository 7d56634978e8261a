using Gridwise.Rules;
using Gridwise.Rules.PicturePath;

namespace Gridwise.Press.Kinds.PicturePath;

/// <summary>Cuts a picture into paths of one color each, and lays those anew that can be mistaken, until the numbers at their ends have one solution.</summary>
public sealed class PathCutter
{
    /// <summary>After so many fruitless changes paths may be cut shorter.</summary>
    private const int Patience = 12;

    private readonly int side;
    private readonly int longest;
    private readonly int[] colors, alike;
    private readonly SeededRandom random;
    private readonly PathWalker walker;

    /// <summary>The path of each cell, or -1 while it has none.</summary>
    private readonly int[] owner;
    private readonly List<int[]> paths = [];

    /// <param name="colors">By cell.</param>
    /// <param name="alike">The same with colors that a player could mix up as one.</param>
    public PathCutter(int side, int[] colors, int[] alike, int longest, SeededRandom random)
    {
        (this.side, this.colors, this.alike, this.longest, this.random) = (side, colors, alike, longest, random);
        walker = new(side, side);
        owner = new int[colors.Length];
        Array.Fill(owner, -1);
        Lay([.. Enumerable.Range(0, colors.Length)]);
        Proof = Prove();
        Mend();
    }

    /// <summary>Cell by cell from one end to the other.</summary>
    public IReadOnlyList<int[]> Paths => paths;

    public PathProof Proof { get; private set; }

    private void Mend()
    {
        var open = Proof.Open.ToArray();
        for (var fruitless = 0; open.Length > 0;)
        {
            // One path that is in doubt, and those beside it of the same color.
            var first = owner[open[random.Next(open.Length)]];
            var changed = paths[first].SelectMany(Around).Where(cell => colors[cell] == colors[paths[first][0]]).Select(cell => owner[cell]).Append(first).Distinct().Order().ToArray();
            if (changed.Length > 3) changed = [first, .. changed.Where(path => path != first).OrderBy(_ => random.Next()).Take(2)];
            var before = paths.ToArray();
            Remove(changed);
            Lay([.. changed.SelectMany(path => before[path])], fruitless > Patience);

            var proof = Prove();
            var after = proof.Open.ToArray();
            if (after.Length < open.Length || after.Length == open.Length && random.Next(2) == 0)
            {
                fruitless = after.Length < open.Length ? 0 : fruitless + 1;
                (Proof, open) = (proof, after);
                continue;
            }
            fruitless++;
            paths.Clear();
            paths.AddRange(before);
            Own();
        }
    }

    private PathProof Prove()
    {
        var numbers = new int[colors.Length];
        foreach (var path in paths) numbers[path[0]] = numbers[path[^1]] = path.Length;
        return new(side, numbers, alike, walker);
    }

    private void Remove(int[] gone)
    {
        foreach (var path in gone.OrderDescending())
        {
            foreach (var cell in paths[path]) owner[cell] = -1;
            paths.RemoveAt(path);
        }
        Own();
    }

    private void Own()
    {
        for (var path = 0; path < paths.Count; path++)
            foreach (var cell in paths[path]) owner[cell] = path;
    }

    /// <summary>Covers free cells with paths. Each begins where it is narrowest, and goes on there.</summary>
    private void Lay(int[] cells, bool shorter = false)
    {
        var from = paths.Count;
        random.Mix<int>(cells);
        while (cells.Where(cell => owner[cell] < 0).ToArray() is { Length: > 0 } free)
        {
            var wanted = shorter ? 2 + random.Next(longest / 2) : longest - random.Next(longest / 2);
            var path = new List<int>(wanted);
            for (var next = free.MinBy(Ways); next >= 0 && path.Count < wanted; next = Around(next).Where(IsFree).OrderBy(_ => random.Next()).DefaultIfEmpty(-1).MinBy(cell => cell < 0 ? 0 : Ways(cell)))
            {
                owner[next] = paths.Count;
                path.Add(next);
            }
            paths.Add([.. path]);

            bool IsFree(int cell) => owner[cell] < 0 && colors[cell] == colors[path[0]];
        }
        for (var path = paths.Count - 1; path >= from; path--)
            if (paths[path].Length == 1) Join(path);

        int Ways(int cell) => Around(cell).Count(near => owner[near] < 0 && colors[near] == colors[cell]);
    }

    /// <summary>A single square joins the end of a path beside it, or takes a part of one.</summary>
    private void Join(int single)
    {
        var cell = paths[single][0];
        foreach (var near in Around(cell).Where(near => colors[near] == colors[cell]))
        {
            var other = owner[near];
            var path = paths[other];
            var at = Array.IndexOf(path, near);
            if (at == 0) path = [.. path.Reverse()];
            if (at == 0 || at == path.Length - 1)
            {
                if (path.Length == longest) continue;
                paths[other] = [.. path, cell];
                Remove([single]);
                return;
            }
            // The longer rest stays a path of its own.
            if (at + 1 < path.Length - at) Array.Reverse(path);
            at = Array.IndexOf(path, near);
            if (path.Length - at - 1 < 2) continue;
            paths[other] = [.. path[..(at + 1)], cell];
            paths[single] = path[(at + 1)..];
            foreach (var moved in paths[single]) owner[moved] = single;
            owner[cell] = other;
            return;
        }
    }

    private IEnumerable<int> Around(int cell)
    {
        if (cell % side > 0) yield return cell - 1;
        if (cell % side < side - 1) yield return cell + 1;
        if (cell >= side) yield return cell - side;
        if (cell < side * (side - 1)) yield return cell + side;
    }
}
