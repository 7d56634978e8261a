using Gridwise.Rules;
using Gridwise.Rules.Kakuro;

namespace Gridwise.Press.Kinds.Kakuro;

/// <summary>Draws the shape of a Kakuro: one piece, the same when turned by half, with short runs and maybe a few long ones.</summary>
internal sealed class KakuroLayout
{
    /// <summary>The share of long runs where a board has room for them.</summary>
    private const double FewLong = 0.08;

    private readonly int side;
    private readonly SeededRandom random;
    private readonly bool[] isCell;

    private KakuroLayout(int side, SeededRandom random)
    {
        (this.side, this.random) = (side, random);
        isCell = [.. Enumerable.Range(0, side * side).Select(place => place >= side && place % side > 0)];
    }

    /// <param name="usual">The most cells of nearly all runs.</param>
    /// <param name="longest">The most cells of the few others.</param>
    public static KakuroShape Draw(int side, int usual, int longest, SeededRandom random)
    {
        while (true)
        {
            var layout = new KakuroLayout(side, random);
            if (layout.Cut(usual, longest) && layout.HangsTogether()) return new(side, layout.isCell);
        }
    }

    /// <summary>Begins with one large field and puts blocks into its long runs, until hardly any are left; false when that fails.</summary>
    private bool Cut(int usual, int longest)
    {
        for (var tries = 0; tries < 40 * side; tries++)
        {
            var runs = Runs().ToArray();
            var most = runs.Max(static run => run.Length);
            var tooLong = Array.FindAll(runs, run => run.Length > usual);
            if (most <= longest && tooLong.Length <= (longest > usual ? FewLong * runs.Length : 0)) return true;
            // Where none may stay long, the longest go first.
            if (most > longest || longest == usual) tooLong = Array.FindAll(runs, run => run.Length == most);
            var (first, length, step) = tooLong[random.Next(tooLong.Length)];
            Block(first + random.Next(length) * step);
        }
        return false;
    }

    /// <summary>All runs across, then all down, with the step that leads from cell to cell.</summary>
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
                    if (i < side && isCell[place]) length++;
                    else
                    {
                        if (length > 0) yield return (place - length * step, length, step);
                        length = 0;
                    }
                }
            }
        }
    }

    /// <summary>Puts a block there and on the place opposite, unless that leaves a cell alone in its row or column.</summary>
    private void Block(int place)
    {
        var opposite = side * (side + 1) - place;
        isCell[place] = isCell[opposite] = false;
        if (Around(place).Concat(Around(opposite)).All(cell => !IsCell(cell) || (IsCell(cell - 1) || IsCell(cell + 1)) && (IsCell(cell - side) || IsCell(cell + side)))) return;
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
            if (!IsCell(place) || !reached.Add(place)) continue;
            foreach (var next in Around(place)) ahead.Push(next);
        }
        return reached.Count == isCell.Count(static cell => cell);
    }
}
