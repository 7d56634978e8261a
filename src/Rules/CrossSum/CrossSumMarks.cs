namespace Gridwise.Rules.CrossSum;

/// <summary>Creates the pencil marks that the player gets: a few possible digits for each open cell, including the right one.
/// They only use simple deductions for each line, so that there is something left to solve.</summary>
public sealed class CrossSumMarks
{
    private const int AllDigits = 0b11_1111_1110;
    private const int None = -1;

    /// <summary>Cells with more marks than this are reduced to three or four.</summary>
    private const int MostMarks = 5;

    private readonly int[] shown;
    private readonly int[] marks = new int[CrossSumContent.Cells];

    /// <summary>The digits whose cells are known, as bits.</summary>
    private int found;

    /// <param name="shown">The visible digits, right or wrong; 0 for an open cell.</param>
    public CrossSumMarks(SumLine[] lines, int[] shown, ReadOnlySpan<byte> solution, SeededRandom random)
    {
        this.shown = shown;
        foreach (var digit in shown)
            found |= Bit(digit) & AllDigits;
        for (var cell = marks.Length - 1; cell >= 0; cell--)
        {
            if (shown[cell] > 0 || (marks[cell] = AllDigits & ~found) == 0)
                continue;
            if (int.IsPow2(marks[cell]))
                Settle(cell);
        }
        for (var line = 0; line < lines.Length; line++)
            Look(lines[line], line >= CrossSumContent.Side);
        for (var cell = marks.Length - 1; cell >= 0; cell--)
        {
            if (shown[cell] > 0)
                continue;
            marks[cell] |= Bit(solution[cell]);
            Trim(cell, solution[cell], random);
        }
    }

    /// <summary>The pencil marks of an open cell.</summary>
    public IEnumerable<int> this[int cell] => Digits(marks[cell]);

    private static int Bit(int digit) => 1 << digit;

    /// <summary>All smaller digits, as bits.</summary>
    private static int Below(int digit) =>
        digit <= 1 ? 0
        : digit > 9 ? AllDigits
        : Bit(digit) - 1 & AllDigits;

    private static IEnumerable<int> Digits(int marks) => Enumerable.Range(1, 9).Where(digit => (marks & Bit(digit)) != 0);

    private static int Smallest(int marks) => marks == 0 ? None : int.TrailingZeroCount(marks);

    private static int Largest(int marks) => marks == 0 ? None : int.Log2(marks);

    private static void Trim(ref int marks, int count, SeededRandom random)
    {
        for (; count > 0; count--)
        {
            var left = marks;
            for (var skip = random.Next(int.PopCount(marks)); skip > 0; skip--)
                left &= left - 1;
            marks ^= left & -left;
        }
    }

    private void Trim(int cell, int solution, SeededRandom random)
    {
        var count = int.PopCount(marks[cell]);
        if (count <= MostMarks)
            return;
        marks[cell] ^= Bit(solution);
        Trim(ref marks[cell], count + random.Next(2) - 4, random);
        marks[cell] |= Bit(solution);
    }

    private void Remove(int digits, params ReadOnlySpan<int> cells)
    {
        foreach (var cell in cells)
            marks[cell] &= ~digits;
    }

    /// <summary>Removes the only mark of a cell from all other cells.</summary>
    private void Settle(int cell)
    {
        found |= marks[cell];
        for (var other = 0; other < marks.Length; other++)
            if (other != cell)
                marks[other] &= ~marks[cell];
    }

    private void Settle(SumLine line)
    {
        foreach (var cell in (ReadOnlySpan<int>)[line.First, line.Second, line.Last])
            if (int.IsPow2(marks[cell]))
                Settle(cell);
    }

    /// <summary>Replaces the marks of a cell. A single mark is removed from all other cells.</summary>
    private void Replace(int cell, int digits, bool isSingle)
    {
        if (isSingle)
        {
            found |= digits;
            Remove(digits, 0, 1, 2, 3, 4, 5, 6, 7, 8);
        }
        if (digits != 0)
            marks[cell] = digits;
    }

    /// <summary>The digit of a cell, or 0 if unknown. In columns, a single pencil mark counts as known.</summary>
    private int Known(int cell, bool isColumn) =>
        shown[cell] > 0 ? shown[cell]
        : isColumn && int.IsPow2(marks[cell]) ? Smallest(marks[cell])
        : 0;

    private int Smallest(int cell, int except) => shown[cell] > 0 ? shown[cell] : Smallest(marks[cell] & ~Except(except));

    private int Largest(int cell, int except) => shown[cell] > 0 ? shown[cell] : Largest(marks[cell] & ~Except(except));

    private static int Except(int digit) => digit > 0 ? Bit(digit) : 0;

    /// <summary>Removes the digits that a line's total rules out.</summary>
    private void Look(SumLine line, bool isColumn)
    {
        var goesOn = (line.SecondSign, line.FirstSign) switch
        {
            (Operator.add, Operator.add) => LookAtSum(line),
            (Operator.subtract, Operator.subtract) => LookAtDifference(line),
            (Operator.subtract, Operator.add) => LookAtSumAndDifference(line),
            (Operator.multiply or Operator.divide, _) => LookAtLast(line, isColumn),
            _ => true,
        };
        if (!goesOn)
            return;
        if (line.FirstSign == Operator.subtract)
        {
            Remove(Bit(1), line.First);
            Remove(Bit(9), line.Second);
        }
        Settle(line);
    }

    private bool LookAtSum(SumLine line)
    {
        Remove(AllDigits & ~Below(line.Total - 2), line.First, line.Second, line.Last);
        Remove(Below(SmallestOfSum(line)), line.First, line.Second, line.Last);
        Settle(line);
        return true;
    }

    /// <summary>The smallest possible digit in a line with this sum, calculated from the largest marks of the other cells.</summary>
    private int SmallestOfSum(SumLine line)
    {
        var most = 0;
        foreach (
            var (first, second, third) in (ReadOnlySpan<(int, int, int)>)
                [(line.First, line.Second, line.Last), (line.Second, line.First, line.Last), (line.Last, line.Second, line.First)]
        )
        {
            var one = Largest(first, None);
            var two = Largest(second, one);
            var three = shown[third] > 0 ? shown[third] : Largest(marks[third] & ~(Except(one) | Except(two)));
            int[] picked = [.. new[] { one, two, three }.Where(static digit => digit > 0).Distinct().OrderDescending().Take(2)];
            most = Math.Max(most, picked.Sum());
        }
        return line.Total - most;
    }

    private bool LookAtDifference(SumLine line)
    {
        var last = Smallest(line.Last, None);
        var isSingle = shown[line.Last] > 0 || int.IsPow2(marks[line.Last]);
        Remove(Below(line.Total + last + Smallest(line.Second, isSingle ? last : None)), line.First);
        return true;
    }

    private bool LookAtSumAndDifference(SumLine line)
    {
        var sum = line.Total + Smallest(line.Last, None);
        var (first, second) = (line.First, line.Second);
        var (leastFirst, mostFirst, leastSecond, mostSecond) = (Smallest(first, None), Largest(first, None), Smallest(second, None), Largest(second, None));
        if (leastFirst + mostSecond < sum)
            leastFirst = sum - mostSecond;
        else
            mostSecond = sum - leastFirst;
        if (mostFirst + leastSecond < sum)
            leastSecond = sum - mostFirst;
        else
            mostFirst = sum - leastSecond;
        Remove(Below(Math.Min(leastFirst, leastSecond)) | AllDigits & ~Below(Math.Max(mostFirst, mostSecond) + 1), first, second);
        return true;
    }

    /// <summary>Handles lines whose last digit multiplies or divides the result of the first two. False if the known last digit is impossible.</summary>
    private bool LookAtLast(SumLine line, bool isColumn)
    {
        var multiplies = line.SecondSign == Operator.multiply;
        var last = Known(line.Last, isColumn);
        var possible = multiplies ? Divisors(line.Total) : Multipliers(line);
        if (last > 0)
        {
            if ((possible & Bit(last)) == 0)
                return false;
        }
        else
        {
            if (multiplies)
                possible &= ~TooSmall(line);
            possible &= isColumn ? marks[line.Last] : ~found;
            Replace(line.Last, possible, false);
            if (int.IsPow2(possible))
            {
                found |= possible;
                last = Smallest(possible);
            }
        }
        if (last > 0)
            LookAtPairs(line, isColumn, multiplies ? line.Total / last : line.Total * last);
        else if (Known(line.First, isColumn) is var first and > 0 && Known(line.Second, isColumn) is var second and > 0)
            Force(line, SumLine.Work(first, line.FirstSign, second));
        else if (multiplies && line.FirstSign == Operator.add && marks[line.Last] != 0)
            Remove(AllDigits & ~Below(line.Total / Smallest(marks[line.Last])), line.First, line.Second);
        return true;
    }

    private static int Divisors(int total)
    {
        var digits = 0;
        for (var digit = 1; digit <= 9; digit++)
            if (total % digit == 0)
                digits |= Bit(digit);
        return digits;
    }

    /// <summary>The factors that are too small to reach the total, even with the largest possible first two digits.</summary>
    private int TooSmall(SumLine line)
    {
        var (_, most) = Range(line);
        var digits = 0;
        for (var digit = 1; digit <= 9; digit++)
            if (most * digit < line.Total)
                digits |= Bit(digit);
        return digits;
    }

    /// <summary>The divisors that can give the total with some possible result of the first two cells.</summary>
    private int Multipliers(SumLine line)
    {
        var (least, most) = Range(line);
        var digits = 0;
        for (var value = least; value <= most; value++)
        for (var digit = 1; digit <= 9; digit++)
            if (value % digit == 0 && value / digit == line.Total)
                digits |= Bit(digit);
        return digits;
    }

    /// <summary>The smallest and largest possible result of the first two cells. Only for sums and differences; otherwise 0.</summary>
    private (int Least, int Most) Range(SumLine line)
    {
        var (first, second) = (line.First, line.Second);
        int leastFirst = Smallest(first, None);
        int mostFirst = Largest(first, None);
        int leastSecond = Smallest(second, None);
        int mostSecond = Largest(second, None);
        if (line.FirstSign == Operator.add)
        {
            var (one, two) = (Sum(leastFirst, Smallest(second, leastFirst), 100), Sum(leastSecond, Smallest(first, leastSecond), 100));
            return (
                Math.Min(one, two) == 100 ? None : Math.Min(one, two),
                Math.Max(Sum(mostFirst, Largest(second, mostFirst), 0), Sum(mostSecond, Largest(first, mostSecond), 0))
            );
        }
        if (line.FirstSign != Operator.subtract)
            return (0, 0);
        return (
            LeastDifference(first, second),
            Math.Max(Difference(mostFirst, Smallest(second, mostFirst)), Difference(Largest(first, leastSecond), leastSecond))
        );

        static int Sum(int one, int two, int unknown) => one == None || two == None ? unknown : one + two;
        static int Difference(int one, int two) => one == None || two == None ? 0 : one - two;
    }

    private int LeastDifference(int first, int second)
    {
        const int unknown = 10;
        if (shown[first] > 0)
            return shown[first] - Largest(second, None);
        if (shown[second] > 0)
            return (Smallest(marks[first] & ~Below(shown[second])) is var above and > 0 ? above : unknown) - shown[second];
        return Digits(marks[first]).SelectMany(one => Digits(marks[second]).Where(two => two < one).Select(two => one - two)).DefaultIfEmpty(unknown).Min();
    }

    /// <summary>Keeps only those digits in the first two cells that can give this value together.</summary>
    private void LookAtPairs(SumLine line, bool isColumn, int value)
    {
        var (first, second) = (Known(line.First, isColumn), Known(line.Second, isColumn));
        var pairs = new List<(int First, int Second)>();
        for (var one = 1; one <= 9; one++)
        {
            if (line.FirstSign is Operator.multiply or Operator.divide || first > 0 && one != first)
                continue;
            var two = line.FirstSign == Operator.add ? value - one : one - value;
            if (two is < 1 or > 9 || two == one || second > 0 && two != second)
                continue;
            if (one != first && (found & Bit(one)) != 0 || two != second && (found & Bit(two)) != 0)
                continue;
            if (isColumn && (first == 0 && (marks[line.First] & Bit(one)) == 0 || second == 0 && (marks[line.Second] & Bit(two)) == 0))
                continue;
            pairs.Add((one, two));
        }
        if (first == 0)
            Replace(line.First, pairs.Aggregate(0, static (digits, pair) => digits | Bit(pair.First)), pairs.Count == 1);
        if (second == 0)
            Replace(line.Second, pairs.Aggregate(0, static (digits, pair) => digits | Bit(pair.Second)), pairs.Count == 1);
    }

    /// <summary>Calculates the last digit from the first two.</summary>
    private void Force(SumLine line, int value)
    {
        var last =
            line.SecondSign == Operator.multiply ? (value == 0 ? 0 : line.Total / value)
            : line.Total == 0 ? 0
            : value / line.Total;
        if (last is >= 1 and <= 9)
            Replace(line.Last, Bit(last), true);
    }
}
