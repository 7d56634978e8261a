using Gridwise.Rules;
using Gridwise.Rules.Kakuro;

namespace Gridwise.Press.Kinds.Kakuro;

/// <summary>Fills a Kakuro so that its sums have a unique solution.
/// A random filling hardly ever has one, so digits are changed one or two at a time where the solver gets stuck.</summary>
internal sealed class SumFiller
{
    /// <summary>After this many changes without progress, another shape is tried.</summary>
    private const int Patience = 250;

    /// <summary>How close to the wanted hardness is close enough.</summary>
    private const double Near = 0.03;

    /// <summary>The solver's effort per run on the easiest and on the hardest boards.</summary>
    private const double LeastEffort = 7.4;
    private const double MostEffort = 9.6;

    private readonly KakuroShape shape;
    private readonly SeededRandom random;
    private readonly KakuroReader reader;
    private readonly int[] cells;
    private readonly int[] used;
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

    /// <summary>From 0 (easy) to 1 (hard). Valid after the solver has run.</summary>
    public double Hardness => Math.Clamp((reader.Effort - LeastEffort) / (MostEffort - LeastEffort), 0, 1);

    /// <summary>Searches for digits that can be found without guessing; false if it takes too long.</summary>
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
            if (random.Next(4) > 0)
                cell = Beside(cell);
            Change(cell);
            if (random.Next(2) == 0)
                Change(Beside(cell));
            var now = reader.Solve(Digits);
            // Accept a slightly worse result now and then, to get out of a local minimum.
            if (now <= left + random.Next(2))
            {
                left = now;
                if (left < least)
                    (least, since) = (left, 0);
                FindOpen();
            }
            else
                TakeBack();
        }
        return left == 0;
    }

    /// <summary>Changes a solvable board until it is as hard as the page demands, as far as its shape allows.</summary>
    public void Tune(double demand)
    {
        reader.Solve(Digits);
        var off = Math.Abs(Hardness - demand);
        for (var tries = 0; tries < 4 * Digits.Length && off > Near; tries++)
        {
            changes.Clear();
            Change(cells[random.Next(cells.Length)]);
            // The solver can stop at this effort, as the board would be further from the demand than now.
            var most = demand + off < 1 ? double.Lerp(LeastEffort, MostEffort, demand + off) : double.MaxValue;
            if (reader.Solve(Digits, most) == 0 && Math.Abs(Hardness - demand) <= off)
                off = Math.Abs(Hardness - demand);
            else
                TakeBack();
        }
        reader.Solve(Digits);
    }

    /// <summary>Fills all cells at random, without repeating a digit in a run; false at a dead end.</summary>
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
            if (!int.IsPow2(reader.Marks[cell]))
                open.Add(cell);
    }

    /// <summary>A random cell of the two runs through this one.</summary>
    private int Beside(int cell)
    {
        var (across, down) = shape.RunsOf[cell];
        var run = shape.Runs[random.Next(2) == 0 ? across : down];
        return run[random.Next(run.Length)];
    }

    /// <summary>Gives a cell a random digit that its runs don't have yet; false if there is none.</summary>
    private bool Change(int cell)
    {
        var (across, down) = shape.RunsOf[cell];
        var free = 511 & ~used[across] & ~used[down];
        if (free == 0)
            return false;
        for (var skip = random.Next(int.PopCount(free)); skip > 0; skip--)
            free &= free - 1;
        changes.Push((cell, Digits[cell]));
        Put(cell, (byte)(int.TrailingZeroCount(free) + 1));
        return true;
    }

    private void TakeBack()
    {
        while (changes.TryPop(out var change))
            Put(change.Cell, change.Before);
    }

    private void Put(int cell, byte digit)
    {
        var (across, down) = shape.RunsOf[cell];
        // Digit 0 stands for an empty cell, and has no bit.
        var change = 1 << Digits[cell] >> 1 ^ 1 << digit >> 1;
        used[across] ^= change;
        used[down] ^= change;
        Digits[cell] = digit;
    }
}
