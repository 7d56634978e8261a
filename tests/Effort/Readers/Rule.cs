namespace Gridwise.Effort.Readers;

/// <summary>A constraint on a few cells, which a player can check in one step.</summary>
public abstract class Rule(int[] cells)
{
    public int[] Cells => cells;

    /// <summary>Removes the values that are impossible according to this constraint.</summary>
    /// <param name="marks">The possible values of each of its cells, as bits.</param>
    public abstract void Look(Span<int> marks);
}

/// <summary>All values are different. If there are as many values as cells, each value is used once.</summary>
public sealed class Different(int[] cells, int values) : Rule(cells)
{
    public override void Look(Span<int> marks)
    {
        int once = 0;
        int twice = 0;
        int settled = 0;
        foreach (var mark in marks)
        {
            twice |= once & mark;
            once |= mark;
            if (int.IsPow2(mark))
                settled |= mark;
        }
        var single = marks.Length == values ? once & ~twice : 0;
        foreach (ref var mark in marks)
        {
            if (int.IsPow2(mark))
                continue;
            mark &= ~settled;
            if ((mark & single) != 0)
                mark &= single;
        }
    }
}

/// <summary>The values have a given sum. Bit 0 stands for the lowest value.</summary>
public sealed class Total(int[] cells, int sum, int lowest, bool different) : Rule(cells)
{
    public override void Look(Span<int> marks)
    {
        if (different)
            Sets(marks);
        else
            Bounds(marks);
    }

    /// <summary>Finds the sets of different digits that have this sum and fit the cells.</summary>
    private void Sets(Span<int> marks)
    {
        Span<int> kept = stackalloc int[marks.Length];
        var all = 0;
        foreach (var mark in marks)
            all |= mark;
        foreach (var set in DigitSets.Of(marks.Length, sum))
        {
            if ((set & ~all) != 0)
                continue;
            int reached = 0;
            int settled = 0;
            var fits = true;
            foreach (var mark in marks)
            {
                var fit = mark & set;
                fits &= fit != 0 && (!int.IsPow2(fit) || (settled & fit) == 0);
                if (int.IsPow2(fit))
                    settled |= fit;
                reached |= fit;
            }
            if (!fits || reached != set)
                continue;
            for (var cell = 0; cell < marks.Length; cell++)
                kept[cell] |= int.IsPow2(marks[cell] & set) ? marks[cell] & set : marks[cell] & set & ~settled;
        }
        for (var cell = 0; cell < marks.Length; cell++)
            marks[cell] &= kept[cell];
    }

    private void Bounds(Span<int> marks)
    {
        int least = 0;
        int most = 0;
        foreach (var mark in marks)
        {
            if (mark == 0)
                return;
            least += int.TrailingZeroCount(mark) + lowest;
            most += int.Log2(mark) + lowest;
        }
        foreach (ref var mark in marks)
        {
            int low = int.TrailingZeroCount(mark);
            int high = int.Log2(mark);
            var (from, to) = (Math.Max(0, sum - (most - high)), sum - (least - low));
            mark &= to < 0 ? 0 : (1 << Math.Min(to + 1, 30)) - (1 << Math.Min(from, 30));
        }
    }
}

/// <summary>Any other constraint on a few cells, which is checked by trying all values.</summary>
public sealed class Fits(int[] cells, Func<int[], bool> holds) : Rule(cells)
{
    public override void Look(Span<int> marks)
    {
        Span<int> kept = stackalloc int[marks.Length];
        Try(marks, kept, new int[marks.Length], 0);
        kept.CopyTo(marks);
    }

    private void Try(Span<int> marks, Span<int> kept, int[] values, int cell)
    {
        if (cell == values.Length)
        {
            if (!holds(values))
                return;
            for (var i = 0; i < values.Length; i++)
                kept[i] |= 1 << values[i];
            return;
        }
        for (var rest = marks[cell]; rest != 0; rest &= rest - 1)
        {
            values[cell] = int.TrailingZeroCount(rest);
            Try(marks, kept, values, cell + 1);
        }
    }
}

/// <summary>The sets of digits from 1 to 9 with a given sum, as bits.</summary>
internal static class DigitSets
{
    private static readonly ILookup<(int, int), int> sets = Enumerable
        .Range(0, 1 << 9)
        .ToLookup(static set => (int.PopCount(set), Enumerable.Range(1, 9).Where(digit => (set >> digit - 1 & 1) != 0).Sum()));

    private static readonly int[][] known = [.. Enumerable.Range(0, 10 * 46).Select(static place => sets[(place / 46, place % 46)].ToArray())];

    public static int[] Of(int count, int sum) => sum is >= 0 and <= 45 ? known[count * 46 + sum] : [];
}
