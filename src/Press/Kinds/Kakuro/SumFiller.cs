using Gridwise.Rules;
using Gridwise.Rules.Kakuro;

namespace Gridwise.Press.Kinds.Kakuro;

/// <summary>Fills a Kakuro with digits whose sums lead back to them. A filling at random never does: so it is changed, a digit or two at a time, wherever a reader gets stuck.</summary>
internal sealed class SumFiller
{
    /// <summary>After so many changes that brought it no further, another shape is worth more.</summary>
    private const int Patience = 250;

    /// <summary>How close to the wanted hardness is close enough.</summary>
    private const double Near = 0.03;

    /// <summary>What a reader has to do for each run of the gentlest and of the hardest boards.</summary>
    private const double LeastEffort = 7.4, MostEffort = 9.6;

    private readonly KakuroShape shape;
    private readonly SeededRandom random;
    private readonly KakuroReader reader;
    private readonly int[] cells, used;
    private readonly List<int> open = [];
    private readonly Stack<(int Cell, byte Before)> changes = [];

    public SumFiller(KakuroShape shape, SeededRandom random)
    {
        (this.shape, this.random) = (shape, random);
        reader = new(shape);
        cells = [.. Enumerable.Range(0, shape.Types.Length).Where(place => shape.Types[place] == CellType.Value)];
        used = new int[shape.Runs.Length];
        Digits = new byte[shape.Types.Length];
    }

    public byte[] Digits { get; }

    /// <summary>0 (gentle) to 1 (demanding), once the sums have been read.</summary>
    public double Hardness => Math.Clamp((reader.Effort - LeastEffort) / (MostEffort - LeastEffort), 0, 1);

    /// <summary>Looks for digits that can be found again without guessing; false when it takes too long.</summary>
    public bool Fill()
    {
        while (!Begin()) { }
        var left = reader.Solve(Digits);
        FindOpen();
        var least = left;
        for (var since = 0; since < Patience && left > 0; since++)
        {
            changes.Clear();
            var cell = open[random.Next(open.Count)];
            if (random.Next(4) > 0) cell = Beside(cell);
            Change(cell);
            if (random.Next(2) == 0) Change(Beside(cell));
            var now = reader.Solve(Digits);
            // A small step back can lead around an obstacle.
            if (now <= left + random.Next(2))
            {
                left = now;
                if (left < least) (least, since) = (left, 0);
                FindOpen();
            }
            else TakeBack();
        }
        return left == 0;
    }

    /// <summary>Makes a board that can be solved as hard as a page wants it, as far as its shape allows.</summary>
    public void Tune(double demand)
    {
        reader.Solve(Digits);
        var off = Math.Abs(Hardness - demand);
        for (var tries = 0; tries < 4 * Digits.Length && off > Near; tries++)
        {
            changes.Clear();
            Change(cells[random.Next(cells.Length)]);
            // Beyond this it would be further off.
            var most = demand + off < 1 ? double.Lerp(LeastEffort, MostEffort, demand + off) : double.MaxValue;
            if (reader.Solve(Digits, most) == 0 && Math.Abs(Hardness - demand) <= off) off = Math.Abs(Hardness - demand);
            else TakeBack();
        }
        reader.Solve(Digits);
    }

    /// <summary>Different digits in every run; false when chance leads to a dead end.</summary>
    private bool Begin()
    {
        Array.Clear(used);
        Array.Clear(Digits);
        return Array.TrueForAll(cells, Change);
    }

    private void FindOpen()
    {
        open.Clear();
        foreach (var cell in cells)
            if (!int.IsPow2(reader.Marks[cell])) open.Add(cell);
    }

    /// <summary>A cell of one of the two runs through this one.</summary>
    private int Beside(int cell)
    {
        var (across, down) = shape.RunsOf[cell];
        var run = shape.Runs[random.Next(2) == 0 ? across : down];
        return run[random.Next(run.Length)];
    }

    /// <summary>Gives a cell another digit that its runs don't hold; false when there is none.</summary>
    private bool Change(int cell)
    {
        var (across, down) = shape.RunsOf[cell];
        var free = 511 & ~used[across] & ~used[down];
        if (free == 0) return false;
        for (var skip = random.Next(int.PopCount(free)); skip > 0; skip--) free &= free - 1;
        changes.Push((cell, Digits[cell]));
        Put(cell, (byte)(int.TrailingZeroCount(free) + 1));
        return true;
    }

    private void TakeBack()
    {
        while (changes.TryPop(out var change)) Put(change.Cell, change.Before);
    }

    private void Put(int cell, byte digit)
    {
        var (across, down) = shape.RunsOf[cell];
        // Digit 0 has no bit.
        var change = 1 << Digits[cell] >> 1 ^ 1 << digit >> 1;
        used[across] ^= change;
        used[down] ^= change;
        Digits[cell] = digit;
    }
}
