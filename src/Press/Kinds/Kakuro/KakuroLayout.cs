using Gridwise.Rules;
using Gridwise.Rules.Kakuro;

namespace Gridwise.Press.Kinds.Kakuro;

/// <summary>Generates the shape of a Kakuro: connected, unchanged by a half turn, with short runs and perhaps a few long ones.</summary>
internal sealed class KakuroLayout
{
    /// <summary>The most runs that may be long, as a share, on boards that allow them.</summary>
    private const double FewLong = 0.08;

    private readonly int side;
    private readonly SeededRandom random;
    private readonly bool[] isCell;

    private KakuroLayout(int side, SeededRandom random)
    {
        (this.side, this.random) = (side, random);
        isCell = [.. Enumerable.Range(0, side * side).Select(place => place >= side && place % side > 0)];
    }

    /// <param name="usual">The usual limit for the length of a run.</param>
    /// <param name="longest">The limit for the few long runs.</param>
    public static KakuroShape Draw(int side, int usual, int longest, SeededRandom random)
    {
        while (true)
        {
            var layout = new KakuroLayout(side, random);
            if (layout.Cut(usual, longest) && layout.HangsTogether())
                return new(side, layout.isCell);
        }
    }

    /// <summary>Starts with one open field and adds blocks to runs that are too long, until few enough are left; false if that fails.</summary>
    private bool Cut(int usual, int longest)
    {
        for (var tries = 0; tries < 40 * side; tries++)
        {
            var runs = Runs().ToArray();
            var most = runs.Max(static run => run.Length);
            var tooLong = Array.FindAll(runs, run => run.Length > usual);
            if (most <= longest && tooLong.Length <= (longest > usual ? FewLong * runs.Length : 0))
                return true;
            // If no long runs are allowed, split the longest first.
            if (most > longest || longest == usual)
                tooLong = Array.FindAll(runs, run => run.Length == most);
            var (first, length, step) = tooLong[random.Next(tooLong.Length)];
            Block(first + random.Next(length) * step);
        }
        return false;
    }

    /// <summary>All runs across, then all runs down, with the step from one cell to the next.</summary>
    private IEnumerable<(int First, int Length, int Step)> Runs()
    {
        foreach (var step in new[] { 1, side })
        {
            for (var line = 1; line < side; line++)
            {
                var length = 0;
                for (var i = 1; i <= side; i++)
                {
                    var place = line * (side + 1 - step) + i * step;
                    if (i < side && isCell[place])
                        length++;
                    else
                    {
                        if (length > 0)
                            yield return (place - length * step, length, step);
                        length = 0;
                    }
                }
            }
        }
    }

    /// <summary>Blocks a cell and the one opposite, unless that would leave another cell without neighbours in its row or column.</summary>
    private void Block(int place)
    {
        var opposite = side * (side + 1) - place;
        isCell[place] = isCell[opposite] = false;
        if (
            Around(place)
                .Concat(Around(opposite))
                .All(cell => !IsCell(cell) || (IsCell(cell - 1) || IsCell(cell + 1)) && (IsCell(cell - side) || IsCell(cell + side)))
        )
            return;
        isCell[place] = isCell[opposite] = true;
    }

    private int[] Around(int place) => [place - 1, place + 1, place - side, place + side];

    private bool IsCell(int place) => place < isCell.Length && isCell[place];

    private bool HangsTogether()
    {
        var reached = new HashSet<int>();
        var ahead = new Stack<int>([Array.IndexOf(isCell, true)]);
        while (ahead.TryPop(out var place))
        {
            if (!IsCell(place) || !reached.Add(place))
                continue;
            foreach (var next in Around(place))
                ahead.Push(next);
        }
        return reached.Count == isCell.Count(static cell => cell);
    }
}
