using System.Runtime.CompilerServices;
using Gridwise.Rules.KillerSudoku;

namespace Gridwise.Rules.Kakuro;

/// <summary>Solves a Kakuro as a person does: lists the sets of digits that give each run's sum, and crosses out what doesn't fit the cells. It never guesses. Reused for many fillings of one shape.</summary>
public sealed class KakuroReader
{
    private const ushort AllDigits = 511;

    private readonly int[][] runs;
    private readonly (int Across, int Down)[] runsOf;
    private readonly int cells;
    private readonly ushort[][] sets;
    private readonly bool[] waiting;
    private readonly int[] queue;
    private int first, last, looks, ways;

    public KakuroReader(KakuroShape shape)
    {
        runs = shape.Runs;
        runsOf = shape.RunsOf;
        cells = shape.Types.Count(static type => type == CellType.Value);
        Marks = new ushort[shape.Types.Length];
        sets = new ushort[runs.Length][];
        waiting = new bool[runs.Length];
        queue = new int[runs.Length + 1];
    }

    /// <summary>For each cell a bit for every digit it can still hold.</summary>
    public ushort[] Marks { get; }

    /// <summary>What the last board asked of a reader for each of its runs: the sets of digits to think of, and how often to look at it.</summary>
    public double Effort => (double)(looks + ways) / runs.Length;

    /// <summary>Reads the sums of these digits and tells how many marks are left over when no more can be crossed out; 0 when the board is solved.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public int Solve(ReadOnlySpan<byte> digits)
    {
        first = last = looks = ways = 0;
        for (var run = 0; run < runs.Length; run++)
        {
            var (sum, any) = (0, 0);
            foreach (var cell in runs[run]) sum += digits[cell];
            sets[run] = DigitSets.Of(runs[run].Length, sum);
            ways += sets[run].Length;
            foreach (var set in sets[run]) any |= set;
            // The runs across come first.
            var isAcross = runsOf[runs[run][0]].Across == run;
            foreach (var cell in runs[run]) Marks[cell] = (ushort)(isAcross ? any : Marks[cell] & any);
            Add(run);
        }
        while (first != last)
        {
            var run = queue[first];
            first = first + 1 == queue.Length ? 0 : first + 1;
            waiting[run] = false;
            looks++;
            Look(runs[run], sets[run]);
        }
        var left = -cells;
        foreach (var mark in Marks) left += int.PopCount(mark);
        return left;
    }

    private void Add(int run)
    {
        if (waiting[run]) return;
        waiting[run] = true;
        queue[last] = run;
        last = last + 1 == queue.Length ? 0 : last + 1;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Look(int[] run, ushort[] sums)
    {
        Span<int> marks = stackalloc int[run.Length];
        int any = 0, settled = 0, once = 0, twice = 0;
        for (var cell = 0; cell < marks.Length; cell++)
        {
            var mark = marks[cell] = Marks[run[cell]];
            twice |= once & mark;
            once |= mark;
            any |= mark;
            if ((mark & mark - 1) == 0) settled |= mark;
        }
        if (settled == any) return;
        int possible = 0, needed = AllDigits;
        foreach (var set in sums)
        {
            if ((set & ~any) != 0 || (settled & ~set) != 0 || !Fits(marks, set)) continue;
            possible |= set;
            needed &= set;
        }
        var only = needed & once & ~twice;
        for (var cell = 0; cell < marks.Length; cell++)
        {
            var mark = marks[cell];
            if ((mark & mark - 1) == 0) continue;
            var left = mark & possible & ~settled;
            if ((left & only) != 0) left &= only;
            if (left == mark) continue;
            Marks[run[cell]] = (ushort)left;
            var (across, down) = runsOf[run[cell]];
            Add(across);
            Add(down);
        }
    }

    /// <summary>Whether each cell can have a digit of the set, and no two need the same one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool Fits(Span<int> marks, int set)
    {
        var taken = 0;
        foreach (var mark in marks)
        {
            var left = mark & set;
            if (left == 0) return false;
            if ((left & left - 1) != 0) continue;
            if ((taken & left) != 0) return false;
            taken |= left;
        }
        return true;
    }
}
