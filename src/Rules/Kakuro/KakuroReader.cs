using System.Numerics;
using System.Runtime.CompilerServices;
using Gridwise.Rules.KillerSudoku;

namespace Gridwise.Rules.Kakuro;

/// <summary>Solves a Kakuro by logic, without guessing: it lists the sets of digits that give each run's sum, and removes the marks that don't fit.
/// It can be reused for many fillings of the same shape.</summary>
public sealed class KakuroReader
{
    private const ushort AllDigits = 511;

    /// <summary>Results are cached for runs up to this length, as their marks and sum fit into one number.</summary>
    private const int Short = 5;

    /// <summary>The size of the cache, as a power of two.</summary>
    private const int AnswerBits = 14;

    /// <summary>The cache. Each thread has its own.</summary>
    [ThreadStatic]
    private static (ulong Key, ulong Left)[]? answers;

    private readonly int[][] runs;
    private readonly (int Across, int Down)[] runsOf;
    private readonly int cells;
    private readonly ushort[][] sets;
    private readonly bool[] waiting;
    private readonly int[] queue;
    private readonly int[] sums;
    private int first;
    private int last;
    private int looks;
    private int ways;

    public KakuroReader(KakuroShape shape)
    {
        runs = shape.Runs;
        runsOf = shape.RunsOf;
        cells = shape.Types.Count(static type => type == CellType.Value);
        Marks = new ushort[shape.Types.Length];
        sets = new ushort[runs.Length][];
        sums = new int[runs.Length];
        waiting = new bool[runs.Length];
        queue = new int[runs.Length + 1];
    }

    /// <summary>The possible digits of each cell, as bits.</summary>
    public ushort[] Marks { get; }

    /// <summary>The effort of the last board, per run: the number of digit sets to consider, plus how often a run had to be checked.</summary>
    public double Effort => (double)(looks + ways) / runs.Length;

    /// <summary>Solves the board with the sums of these digits.
    /// Returns how many marks are left over when nothing more can be deduced; 0 if the board is solved.</summary>
    /// <param name="most">The maximum effort. The solver gives up above it.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public int Solve(ReadOnlySpan<byte> digits, double most = double.MaxValue)
    {
        first = last = looks = ways = 0;
        for (var run = 0; run < runs.Length; run++)
        {
            var (sum, any) = (0, 0);
            foreach (var cell in runs[run])
                sum += digits[cell];
            sums[run] = sum;
            sets[run] = DigitSets.Of(runs[run].Length, sum);
            ways += sets[run].Length;
            foreach (var set in sets[run])
                any |= set;
            // The horizontal runs come first.
            var isAcross = runsOf[runs[run][0]].Across == run;
            foreach (var cell in runs[run])
                Marks[cell] = (ushort)(isAcross ? any : Marks[cell] & any);
            Add(run);
        }
        var mostLooks = most * runs.Length - ways;
        while (first != last && looks <= mostLooks)
        {
            var run = queue[first];
            first = first + 1 == queue.Length ? 0 : first + 1;
            waiting[run] = false;
            looks++;
            Look(run);
        }
        while (first != last)
        {
            waiting[queue[first]] = false;
            first = first + 1 == queue.Length ? 0 : first + 1;
        }
        var left = -cells;
        foreach (var mark in Marks)
            left += int.PopCount(mark);
        return left;
    }

    private void Add(int run)
    {
        if (waiting[run])
            return;
        waiting[run] = true;
        queue[last] = run;
        last = last + 1 == queue.Length ? 0 : last + 1;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Look(int number)
    {
        var run = runs[number];
        if (run.Length > Short)
        {
            Span<int> marks = stackalloc int[run.Length];
            for (var cell = 0; cell < marks.Length; cell++)
                marks[cell] = Marks[run[cell]];
            Fit(marks, sets[number]);
            for (var cell = 0; cell < marks.Length; cell++)
                if (marks[cell] != Marks[run[cell]])
                    Leave(run[cell], marks[cell]);
            return;
        }

        // Most runs have the same sum and marks in many fillings, so use the cached result.
        var seen = 0UL;
        foreach (var cell in run)
            seen = seen << 9 | Marks[cell];
        var key = seen << 9 | (uint)(sums[number] * (Short + 1) + run.Length);
        ref var answer = ref (answers ??= new (ulong, ulong)[1 << AnswerBits])[key * 0x9E3779B97F4A7C15 >> 64 - AnswerBits];
        if (answer.Key != key)
            answer = (key, Fitting(seen, run.Length, sets[number]));
        var left = answer.Left;
        for (var gone = seen ^ left; gone != 0; )
        {
            // Start with the first cell, whose marks are in the highest bits.
            var place = (63 - BitOperations.LeadingZeroCount(gone)) / 9;
            Leave(run[run.Length - 1 - place], (int)(left >> 9 * place) & AllDigits);
            gone &= (1UL << 9 * place) - 1;
        }
    }

    private void Leave(int cell, int marks)
    {
        Marks[cell] = (ushort)marks;
        var (across, down) = runsOf[cell];
        Add(across);
        Add(down);
    }

    private static ulong Fitting(ulong seen, int count, ushort[] sums)
    {
        Span<int> marks = stackalloc int[count];
        for (var cell = count - 1; cell >= 0; cell--, seen >>= 9)
            marks[cell] = (int)seen & AllDigits;
        Fit(marks, sums);
        var left = 0UL;
        foreach (var mark in marks)
            left = left << 9 | (uint)mark;
        return left;
    }

    /// <summary>Removes the marks of a run that don't fit its sum.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Fit(Span<int> marks, ushort[] sums)
    {
        int any = 0;
        int settled = 0;
        int once = 0;
        int twice = 0;
        foreach (var mark in marks)
        {
            twice |= once & mark;
            once |= mark;
            any |= mark;
            if ((mark & mark - 1) == 0)
                settled |= mark;
        }
        if (settled == any)
            return;
        int possible = 0;
        int needed = AllDigits;
        foreach (var set in sums)
        {
            if ((set & ~any) != 0 || (settled & ~set) != 0 || !Fits(marks, set))
                continue;
            possible |= set;
            needed &= set;
        }
        var only = needed & once & ~twice;
        foreach (ref var mark in marks)
        {
            if ((mark & mark - 1) == 0)
                continue;
            var left = mark & possible & ~settled;
            mark = (left & only) != 0 ? left & only : left;
        }
    }

    /// <summary>Whether each cell can contain a digit of the set, with no two cells that need the same one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool Fits(Span<int> marks, int set)
    {
        var taken = 0;
        foreach (var mark in marks)
        {
            var left = mark & set;
            if (left == 0)
                return false;
            if ((left & left - 1) != 0)
                continue;
            if ((taken & left) != 0)
                return false;
            taken |= left;
        }
        return true;
    }
}
