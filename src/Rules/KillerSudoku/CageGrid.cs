/*
 * Turns a cage layout into sum rules, then narrows the marks of a candidate grid until it is
 * solved, stuck or too costly. Solve lets ReadCages fill the rules, then repeats singles, sums and
 * the grid's general eliminations, each only when the step before found nothing. Sums passes rules
 * whose marks have changed to Two or More, which cut marks through the grid's Keep. Rules and
 * marks belong to the instance and are overwritten by the next Solve, so one instance can't run
 * two solves at once.
 */
using System.Runtime.CompilerServices;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Rules.KillerSudoku;

/// <summary>Solves a Killer Sudoku by logic, without guessing.
/// It uses the sums of the cages, and of the cells that cages leave over in rows, columns and blocks.</summary>
public sealed class CageGrid
{
    /// <summary>The size of the cache, as a power of two.</summary>
    private const int AnswerBits = 14;

    /// <summary>The cached results of checking a sum. Each thread has its own.</summary>
    [ThreadStatic]
    private static (ulong Key, ulong Kept)[]? answers;

    private readonly SudokuShape shape;
    private readonly CandidateGrid grid;
    private readonly byte[] noDigits;
    private readonly (UInt128 Cells, int Houses)[] regions;
    /// <summary>
    /// Only the first entries, one per cage of the current layout, are valid. Later ones may be
    /// left from an earlier layout.
    /// </summary>
    private readonly UInt128[] cageCells;
    private readonly int[] cageSums;
    /// <summary>
    /// Has room for the worst case: one cage per cell, and two leftover groups per region.
    /// </summary>
    private readonly SumRule[] rules;
    private int ruleCount;

    public CageGrid(SudokuShape shape)
    {
        this.shape = shape;
        grid = new(shape);
        noDigits = new byte[shape.Cells];
        regions = CageRegions.For(shape);
        cageCells = new UInt128[shape.Cells];
        cageSums = new int[shape.Cells];
        rules = new SumRule[shape.Cells + 2 * regions.Length];
    }

    /// <summary>The possible digits of each cell, as bits.</summary>
    public ReadOnlySpan<ushort> Marks => grid.Marks;

    /// <summary>The effort of the solution: how many sums have to be checked.</summary>
    public double Effort { get; private set; }

    /// <summary>Solves a layout with reasoning up to this limit, and returns the hardest reasoning that was needed;
    /// <see cref="Reasoning.Guessing"/> if it can't be solved.</summary>
    /// <param name="cageOf">For each cell, the index of its cage, which has to be less than the number of cells.</param>
    /// <param name="solution">The digits from which the sums are calculated.</param>
    /// <param name="most">The maximum effort. Above it, the solver gives up and returns guessing.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Reasoning Solve(ReadOnlySpan<byte> cageOf, ReadOnlySpan<byte> solution, Reasoning limit, double most = double.MaxValue)
    {
        ReadCages(cageOf, solution);
        grid.Start(noDigits);
        Effort = 0;
        // Sums don't raise this, so a layout that needs only singles and sums returns Singles.
        var needed = Reasoning.Singles;
        while (true)
        {
            grid.Singles();
            if (grid.Broken || Effort > most)
                return Reasoning.Guessing;
            if (grid.Solved)
                return needed;
            if (Sums())
                continue;
            if (grid.RuleOut(limit) is not { } used)
                return Reasoning.Guessing;
            Effort += ruleCount;
            if (used > needed)
                needed = used;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void ReadCages(ReadOnlySpan<byte> cageOf, ReadOnlySpan<byte> solution)
    {
        Span<byte> numbers = stackalloc byte[cageOf.Length];
        // Zero means that a cage has no number yet, and stackalloc memory isn't guaranteed to be
        // zeroed.
        numbers.Clear();
        var count = 0;
        for (var cell = 0; cell < cageOf.Length; cell++)
        {
            // Cages are renumbered from 1 in the order of their first cells: the indices 7, 7, 3
            // become 1, 1, 2.
            ref var number = ref numbers[cageOf[cell]];
            if (number == 0)
            {
                number = (byte)++count;
                cageCells[count - 1] = 0;
                cageSums[count - 1] = 0;
            }
            cageCells[number - 1] |= UInt128.One << cell;
            cageSums[number - 1] += solution[cell];
        }

        ruleCount = 0;
        for (var cage = 0; cage < count; cage++)
            AddRule(cageCells[cage], cageSums[cage], true);

        var houseSum = shape.Side * (shape.Side + 1) / 2;
        foreach (var (cells, houses) in regions)
        {
            // Cages that cross the region's border are split: their cells inside go to over, the
            // others to outside.
            UInt128 over = 0;
            UInt128 outside = 0;
            int inner = 0;
            int all = 0;
            for (var cage = 0; cage < count; cage++)
            {
                var shared = cageCells[cage] & cells;
                if (shared == 0)
                    continue;
                all += cageSums[cage];
                if (shared == cageCells[cage])
                {
                    inner += cageSums[cage];
                }
                else
                {
                    over |= shared;
                    outside |= cageCells[cage] ^ shared;
                }
            }
            // The cages cover the region, so its total minus the cages fully inside is left for
            // the crossing cages' inner cells. In a row of 45 with inner cages of 30, these make
            // 15.
            AddRule(over, houses * houseSum - inner, false);
            // If all cages that touch this row add up to 52, their cells outside it make 7.
            AddRule(outside, all - houses * houseSum, false);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void AddRule(UInt128 cells, int sum, bool cage)
    {
        var count = (int)UInt128.PopCount(cells);
        // A larger cage gets no rule of its own, but ReadCages still counts it in the region sums.
        if (count == 0 || count > (cage ? SumRule.MostCells : 4))
            return;
        var rule = new SumRule { Count = count, Sum = sum };
        for (var i = 0; i < count; i++)
        {
            var cell = (int)UInt128.TrailingZeroCount(cells);
            cells &= cells - 1;
            rule.Cells |= (ulong)cell << (8 * i);
        }
        rule.Different = cage || ShareHouse(rule);
        // Three or more cells that may repeat a digit are dropped, because More only tries sets of
        // different digits.
        if (rule.Different || count <= 2)
            rules[ruleCount++] = rule;
    }

    /// <summary>
    /// One house must hold all the cells. If the first two share only a row and the last two only a
    /// column, the outer ones could be equal, so the result is false.
    /// </summary>
    private bool ShareHouse(in SumRule rule)
    {
        var houses = shape.HousesOfCells;
        bool row = true;
        bool column = true;
        bool block = true;
        var first = 3 * rule.Cell(0);
        for (var i = 1; i < rule.Count; i++)
        {
            var cell = 3 * rule.Cell(i);
            row &= houses[cell] == houses[first];
            column &= houses[cell + 1] == houses[first + 1];
            block &= houses[cell + 2] == houses[first + 2];
        }
        return row || column || block;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private bool Sums()
    {
        var (telling, open) = (0, 0);
        for (var i = 0; i < ruleCount; i++)
        {
            ref var rule = ref rules[i];
            // Packs nine bits per cell with the first cell highest, so five cells take 45 bits.
            ulong seen = 0;
            for (var cell = 0; cell < rule.Count; cell++)
                seen = seen << 9 | grid.Marks[rule.Cell(cell)];
            if (ulong.PopCount(seen) > (ulong)rule.Count)
                open++;
            if (seen == rule.Seen)
                continue;
            // Stored before any marks are cut, so a rule that changes its own cells is checked
            // again in the next round.
            rule.Seen = seen;
            var tells = rule.Count switch
            {
                1 => grid.Keep(rule.Cell(0), rule.Sum is > 0 and < 10 ? 1 << (rule.Sum - 1) : 0),
                2 => Two(rule),
                _ => More(rule, seen),
            };
            if (tells)
                telling++;
        }
        Effort += SolvingEffort.ToFind(telling, open);
        return telling > 0;
    }

    private bool Two(in SumRule rule)
    {
        int first = rule.Cell(0);
        int second = rule.Cell(1);
        // Two different digits can't both be half the sum: for 8, the digit 4 is removed from both
        // cells.
        var half = rule.Different && rule.Sum % 2 == 0 ? 1 << (rule.Sum / 2 - 1) : 0;
        int firstMarks = grid.Marks[first] & ~half;
        int secondMarks = grid.Marks[second] & ~half;
        // Both masks come from marks read before either cell changes. The single | makes the
        // second Keep run even if the first one returns true.
        return grid.Keep(first, Partners(secondMarks, rule.Sum) & ~half) | grid.Keep(second, Partners(firstMarks, rule.Sum) & ~half);
    }

    /// <summary>The digits that give the sum together with one of these.</summary>
    private static int Partners(int digits, int sum)
    {
        var partners = 0;
        for (; digits != 0; digits &= digits - 1)
        {
            // Bit 0 stands for digit 1. With sum 10, the digits 3 and 8 give 7 and 2; with sum 12,
            // digit 2 would need 10 and gives nothing.
            var partner = sum - int.TrailingZeroCount(digits) - 1;
            if (partner is > 0 and < 10)
                partners |= 1 << (partner - 1);
        }
        return partners;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private bool More(in SumRule rule, ulong seen)
    {
        // Many cages are the same in several layouts, with the same marks, so use the cached result.
        var key = seen << 9 | (uint)(rule.Sum * (SumRule.MostCells + 1) + rule.Count);
        // The key's low nine bits hold sum and count: 15 in three cells gives 15 * 6 + 3 = 93. The
        // top bits of the product choose the slot, and a different key there is overwritten. An
        // unused slot has key 0, which can't match because the count is at least 3.
        ref var answer = ref (answers ??= new (ulong, ulong)[1 << AnswerBits])[key * 0x9E3779B97F4A7C15 >> 64 - AnswerBits];
        if (answer.Key != key)
            answer = (key, Fitting(rule, seen));
        var (kept, found) = (answer.Kept, false);
        for (var i = 0; i < rule.Count; i++)
            found |= grid.Keep(rule.Cell(i), (int)(kept >> 9 * (rule.Count - 1 - i)) & 511);
        return found;
    }

    /// <summary>The marks that fit a sum, in the same order as before.</summary>
    private static ulong Fitting(in SumRule rule, ulong seen)
    {
        Span<int> marks = stackalloc int[SumRule.MostCells];
        Span<int> fits = stackalloc int[SumRule.MostCells];
        Span<int> kept = stackalloc int[SumRule.MostCells];
        var count = rule.Count;
        int any = 0;
        int settled = 0;
        for (var i = count - 1; i >= 0; i--, seen >>= 9)
        {
            var mark = marks[i] = (int)(seen & 511);
            kept[i] = 0;
            any |= mark;
            if ((mark & (mark - 1)) == 0)
                settled |= mark;
        }

        foreach (var set in DigitSets.Of(count, rule.Sum))
        {
            // Skips a set with a digit that no cell can take, or without a digit that is already
            // settled.
            if ((set & ~any) != 0 || (settled & ~set) != 0)
                continue;
            int all = 0;
            int fixedDigits = 0;
            for (var i = 0; i < count; i++)
            {
                var fit = marks[i] & set;
                fits[i] = fit;
                if (fit == 0)
                {
                    // Zero equals no set, so the comparison after the loop rejects this one.
                    all = 0;
                    break;
                }
                all |= fit;
                if ((fit & (fit - 1)) == 0)
                {
                    if ((fixedDigits & fit) != 0)
                    {
                        all = 0;
                        break;
                    }
                    fixedDigits |= fit;
                }
            }
            if (all != set)
                continue;
            // Collects marks over all fitting sets. For {1,2,3} and the marks 1, 123 and 23, digit
            // 1 is fixed in the first cell, so the others keep 23 and 23.
            for (var i = 0; i < count; i++)
                kept[i] |= (fits[i] & (fits[i] - 1)) == 0 ? fits[i] : fits[i] & ~fixedDigits;
        }

        // If no set fits, this stays 0 and More passes an empty mask for every cell.
        ulong left = 0;
        for (var i = 0; i < count; i++)
            left = left << 9 | (uint)kept[i];
        return left;
    }
}
