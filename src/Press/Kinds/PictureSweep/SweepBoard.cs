using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Gridwise.Rules;
using Gridwise.Rules.PictureSweep;

namespace Gridwise.Press.Kinds.PictureSweep;

/// <summary>A picture hidden behind numbers. It is solved as a player would: a single number can tell that its open cells are all filled or all
/// empty.</summary>
public sealed class SweepBoard
{
    private const int Around = 9;

    /// <summary>What a known empty cell adds to the sums of its neighbours; a filled one adds 1.</summary>
    private const byte Empty = 16;

    private static readonly ConcurrentDictionary<int, Lattice> lattices = new();

    private readonly int rowLength;
    private readonly int[] cells;
    private readonly int[] around;
    private readonly byte[] room;
    private readonly bool[] picture;
    private readonly bool[] given;
    private readonly byte[] numbers;
    private readonly byte[] printed;
    private readonly int toFill;

    /// <summary>How many cells the numbers could determine. The others are too far from the picture.</summary>
    private readonly int toKnow;

    // The cells that a player knows, and for each cell the sum of what its known neighbours add.
    private readonly bool[] known;
    private readonly bool[] knownAtFirst;
    private readonly byte[] told;
    private readonly byte[] toldAtFirst;

    /// <summary>The cells whose numbers have to be checked, in the order in which something near them became known.</summary>
    private readonly int[] queue;

    /// <summary>How many more of the obvious starting numbers can be removed.</summary>
    private int beginningsLeft;

    public SweepBoard(bool[,] ink)
    {
        (rowLength, cells, around, room) = lattices.GetOrAdd(ink.GetLength(0), Lattice.Of);
        var size = rowLength * rowLength;
        picture = new bool[size];
        given = new bool[size];
        known = new bool[size];
        knownAtFirst = new bool[size];
        numbers = new byte[size];
        printed = new byte[size];
        told = new byte[size];
        toldAtFirst = new byte[size];
        queue = new int[(Around + 1) * size];
        foreach (var cell in cells)
            picture[cell] = ink[cell / rowLength - 1, cell % rowLength - 1];
        foreach (var cell in cells)
        {
            foreach (var step in around)
                numbers[cell] += picture[cell + step] ? (byte)1 : (byte)0;
            toFill += picture[cell] ? 1 : 0;
        }
        numbers.CopyTo(printed, 0);
        for (var cell = 0; cell < size; cell++)
        {
            if (room[cell] > 0)
                continue;
            knownAtFirst[cell] = true;
            foreach (var step in around)
                if ((uint)(cell + step) < (uint)size)
                    toldAtFirst[cell + step] += Empty;
        }
        toKnow = GiveWhatNumbersHide();
        Effort = Solve();
    }

    /// <summary>How many cells are revealed from the start.</summary>
    public int Given { get; private set; }

    /// <summary>How many numbers a player looks at until the picture is complete.</summary>
    public double Effort { get; private set; }

    /// <summary>Removes all numbers that a player doesn't need. Some of the obvious ones are kept as a start.</summary>
    /// <param name="clarity">If positive, it keeps numbers whose cells are nearly all filled or nearly all empty, which are easy to use; if negative,
    /// the others.</param>
    public void Thin(double clarity, int beginnings, SeededRandom random)
    {
        int[] order =
        [
            .. cells.Where(cell => printed[cell] > 0).OrderBy(cell => random.NextDouble() + clarity * Math.Abs(2 * numbers[cell] - room[cell]) / room[cell]),
        ];
        beginningsLeft = order.Count(IsBeginning) - beginnings;
        foreach (var cell in order)
            printed[cell] = 0;
        Thin(order, new(knownAtFirst, toldAtFirst, toKnow - Given));
        Effort = Solve();
    }

    /// <summary>Decides which numbers of a part to keep; at first all of them are hidden.
    /// Splits the part in halves, so that the conclusions from all other numbers are only drawn once.</summary>
    private void Thin(ReadOnlySpan<int> tried, Sight seen)
    {
        if (seen.Left == 0)
        {
            foreach (var cell in tried)
            {
                if (!IsBeginning(cell))
                    continue;
                if (beginningsLeft > 0)
                    beginningsLeft--;
                else
                    printed[cell] = numbers[cell];
            }
            return;
        }
        if (tried.Length == 1)
        {
            printed[tried[0]] = numbers[tried[0]];
            return;
        }
        var first = tried[..(tried.Length / 2)];
        var second = tried[first.Length..];
        foreach (var cell in second)
            printed[cell] = numbers[cell];
        Thin(first, Look(seen, second));
        foreach (var cell in second)
            printed[cell] = 0;
        Thin(second, Look(seen, first));
    }

    /// <summary>What a player knows once these numbers are visible, too.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Sight Look(Sight before, ReadOnlySpan<int> more)
    {
        var (known, told, left, end) = (before.Known.ToArray(), before.Told.ToArray(), before.Left, 0);
        var (around, printed, queue) = (this.around, this.printed, this.queue);
        foreach (var cell in more)
            if (Tells(told[cell], printed[cell]))
                queue[end++] = cell;
        for (var next = 0; next < end && left > 0; next++)
        {
            foreach (var step in around)
            {
                var cell = queue[next] + step;
                if (known[cell])
                    continue;
                known[cell] = true;
                left--;
                var tells = picture[cell] ? (byte)1 : Empty;
                foreach (var beside in around)
                {
                    var near = cell + beside;
                    told[near] += tells;
                    if (Tells(told[near], printed[near]))
                        queue[end++] = near;
                }
            }
        }
        return new(known, told, left);
    }

    /// <summary>Whether a number tells that the open cells around it are all filled or all empty.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool Tells(uint told, uint number) => number > 0 && (told % Empty == number || Around - told / Empty == number);

    /// <summary>The board in the stored format.</summary>
    public byte[] Write() => [.. cells.Select(cell => (byte)(printed[cell] | (picture[cell] ? SweepCell.Filled : 0) | (given[cell] ? SweepCell.Given : 0)))];

    /// <summary>Whether the number is an obvious start: all cells around it are filled.</summary>
    private bool IsBeginning(int cell) => numbers[cell] == room[cell];

    /// <summary>Reveals cells until the numbers are enough, as some pictures can't be solved from all their numbers. Prefers cells that tell the most.
    /// Returns how many cells can then be known.</summary>
    private int GiveWhatNumbersHide()
    {
        while (true)
        {
            Solve();
            if (cells.Count(cell => picture[cell] && known[cell]) == toFill)
                return cells.Count(cell => known[cell]);
            var best = (Cell: 0, Hidden: 0);
            foreach (var cell in cells)
            {
                if (!picture[cell] || known[cell])
                    continue;
                var hidden = around.Count(step => !known[cell + step]);
                if (hidden > best.Hidden)
                    best = (cell, hidden);
            }
            given[best.Cell] = knownAtFirst[best.Cell] = true;
            foreach (var step in around)
                toldAtFirst[best.Cell + step]++;
            Given++;
        }
    }

    /// <summary>Solves the board and returns the effort; 0 if the numbers aren't enough.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private double Solve()
    {
        knownAtFirst.CopyTo(known, 0);
        toldAtFirst.CopyTo(told, 0);
        var (left, end, effort) = (toKnow - Given, 0, 0.0);
        foreach (var cell in cells)
        {
            queue[end] = cell;
            end += printed[cell] > 0 ? 1 : 0;
        }
        var open = end;
        for (var next = 0; next < end; )
        {
            // One round: all numbers that tell something now.
            var (telling, looked) = (0, open);
            for (var last = end; next < last; next++)
            {
                var cell = queue[next];
                var (filled, empty) = (told[cell] % Empty, told[cell] / Empty);
                if (filled + empty == Around || filled != printed[cell] && Around - empty != printed[cell])
                    continue;
                telling++;
                foreach (var step in around)
                    if (!known[cell + step])
                        Know(cell + step, ref left, ref end, ref open);
            }
            effort += SolvingEffort.ToFind(telling, looked);
            if (left == 0)
                return effort;
        }
        return 0;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void Know(int cell, ref int left, ref int end, ref int open)
    {
        known[cell] = true;
        left--;
        var tells = picture[cell] ? (byte)1 : Empty;
        foreach (var step in around)
        {
            var near = cell + step;
            told[near] += tells;
            if (printed[near] == 0)
                continue;
            queue[end++] = near;
            if (told[near] % Empty + told[near] / Empty == Around)
                open--;
        }
    }

    /// <summary>What a player knows at one moment, and how many cells are still unknown.</summary>
    private readonly record struct Sight(bool[] Known, byte[] Told, int Left);

    /// <summary>The layout of a board. A border of empty cells makes bounds checks unnecessary.</summary>
    /// <param name="Cells">The indexes of the picture's cells.</param>
    /// <param name="Around">The offsets to a cell's neighbours and to itself.</param>
    /// <param name="Room">How many of these cells belong to the picture; 0 on the border.</param>
    private sealed record Lattice(int RowLength, int[] Cells, int[] Around, byte[] Room)
    {
        public static Lattice Of(int side)
        {
            var row = side + 2;
            int[] cells = [.. Enumerable.Range(0, side * side).Select(cell => (cell / side + 1) * row + cell % side + 1)];
            int[] around = [-row - 1, -row, -row + 1, -1, 0, 1, row - 1, row, row + 1];
            var room = new byte[row * row];
            foreach (var cell in cells)
                room[cell] = (byte)around.Count(step => cells.Contains(cell + step));
            return new(row, cells, around, room);
        }
    }
}
