using System.Collections.Concurrent;
using Gridwise.Rules.CrossSum;

namespace Gridwise.Press.Kinds.CrossSum;

/// <summary>Solves a cross sum without guessing: it lists the possible digits of each row and column,
/// and removes those that the crossing lines rule out.</summary>
internal sealed class SumReader
{
    private const int AllDigits = 511;

    /// <summary>Caches the possible digits for each combination of signs and total.</summary>
    private static readonly ConcurrentDictionary<(Operator, Operator, int), (int, int, int)[]> known = [];

    private readonly SumLine[] lines;
    private readonly List<(int First, int Second, int Last)>[] ways;
    private readonly int[] marks = new int[CrossSumContent.Cells];
    private readonly int openness;
    private int rounds;

    public SumReader(SumLine[] lines)
    {
        this.lines = lines;
        ways =
        [
            .. lines.Select(static line => new List<(int, int, int)>(
                known.GetOrAdd((line.FirstSign, line.SecondSign, line.Total), static (_, line) => Ways(line), line)
            )),
        ];
        Array.Fill(marks, AllDigits);
        openness = Left;
    }

    /// <summary>How many possibilities are left.</summary>
    private int Left => ways.Sum(static line => line.Count) + marks.Sum(int.PopCount);

    /// <summary>From 0 (easy) to 1 (hard): depends on how many ways there are to fill the lines, and how many passes it took.</summary>
    public double Hardness => (Math.Clamp((openness - 120) / 100.0, 0, 1) + Math.Clamp((rounds - 3) / 3.0, 0, 1)) / 2;

    /// <summary>True if all digits can be found without guessing.</summary>
    public bool Solve()
    {
        for (var before = int.MaxValue; Left < before; rounds++)
        {
            before = Left;
            for (var line = 0; line < lines.Length; line++)
                Look(lines[line], ways[line]);
            Singles();
        }
        return marks.All(int.IsPow2);
    }

    /// <summary>All sets of three digits, as bits, that give the line's total.</summary>
    private static (int, int, int)[] Ways(SumLine line)
    {
        var found = new List<(int, int, int)>();
        for (var first = 1; first <= 9; first++)
        for (var second = 1; second <= 9; second++)
        for (var last = 1; last <= 9; last++)
            if (first != second && first != last && second != last && line.IsRight(first, second, last))
                found.Add((1 << first - 1, 1 << second - 1, 1 << last - 1));
        return [.. found];
    }

    private void Look(SumLine line, List<(int First, int Second, int Last)> left)
    {
        left.RemoveAll(way => (way.First & marks[line.First]) == 0 || (way.Second & marks[line.Second]) == 0 || (way.Last & marks[line.Last]) == 0);
        int first = 0;
        int second = 0;
        int last = 0;
        foreach (var way in left)
            (first, second, last) = (first | way.First, second | way.Second, last | way.Last);
        marks[line.First] &= first;
        marks[line.Second] &= second;
        marks[line.Last] &= last;
    }

    /// <summary>A digit whose cell is known is removed from all others, and a digit that fits only one cell is placed there.</summary>
    private void Singles()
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
        for (var cell = 0; cell < marks.Length; cell++)
        {
            if (int.IsPow2(marks[cell]))
                continue;
            marks[cell] &= ~settled;
            if ((marks[cell] & once & ~twice) is var only and not 0)
                marks[cell] = only;
        }
    }
}
