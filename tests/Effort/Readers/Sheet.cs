using Gridwise.Rules;

namespace Gridwise.Effort.Readers;

/// <summary>A board whose cells each contain one of several values, with constraints between them.</summary>
/// <param name="start">The initially possible values of each cell, as bits.</param>
/// <param name="solution">The value of each cell, used when a player can only guess.</param>
public sealed class Sheet(int[] start, int[] solution, IReadOnlyList<Rule> rules) : Riddle
{
    /// <summary>The cells whose possible values are noted on the board. For others, the player has to write them down first.</summary>
    private readonly bool[] noted = [.. start.Select(marks => marks != start.Aggregate(static (all, more) => all | more))];

    private readonly int[][] rulesOf =
    [
        .. start.Select((_, cell) => Enumerable.Range(0, rules.Count).Where(rule => rules[rule].Cells.Contains(cell)).ToArray()),
    ];

    /// <summary>If several cells can be solved, the choice is random, but the same at each level.</summary>
    public override double Attentive() => Enumerable.Range(0, Tries).Average(Attentive);

    private double Attentive(int seed)
    {
        var marks = start.ToArray();
        var (written, random) = (noted.ToArray(), new SeededRandom(seed));
        int[] firstSeen = [.. rules.Select(_ => random.Next())];
        var (stale, telling) = (Enumerable.Repeat(true, rules.Count).ToArray(), new bool[rules.Count]);
        var looks = 0.0;
        while (!IsSolved(marks))
        {
            int open = 0;
            int found = 0;
            int chosen = -1;
            for (var rule = 0; rule < rules.Count; rule++)
            {
                if (!IsOpen(rule, marks))
                    continue;
                open++;
                if (stale[rule])
                    telling[rule] = Look(rule, marks, null);
                stale[rule] = false;
                if (!telling[rule])
                    continue;
                found++;
                if (chosen < 0 || firstSeen[rule] < firstSeen[chosen])
                    chosen = rule;
            }
            var before = marks.ToArray();
            if (chosen >= 0)
            {
                looks += (open + 1.0) / (found + 1);
                Look(chosen, marks, marks);
            }
            else
                looks += open + Deeper(marks);
            for (var cell = 0; cell < marks.Length; cell++)
            {
                if (marks[cell] == before[cell])
                    continue;
                if (!written[cell] && !int.IsPow2(marks[cell]))
                    looks++;
                written[cell] = true;
                foreach (var rule in rulesOf[cell])
                    stale[rule] = true;
            }
        }
        return looks;
    }

    public override double Patient()
    {
        // The maximum number of possible values per cell that this player remembers.
        var (marks, mind, looks) = (start.ToArray(), 2, 0.0);
        while (!IsSolved(marks))
        {
            var open = Enumerable.Range(0, rules.Count).Count(rule => IsOpen(rule, marks));
            looks += open * (mind / 2.0);
            var seen = marks.ToArray();
            for (var turn = 0; turn < 2; turn++)
            {
                var now = seen.ToArray();
                for (var rule = 0; rule < rules.Count; rule++)
                    Look(rule, now, seen);
            }
            var any = false;
            for (var cell = 0; cell < marks.Length; cell++)
            {
                if (seen[cell] == marks[cell] || !noted[cell] && int.PopCount(seen[cell]) > mind)
                    continue;
                marks[cell] = seen[cell];
                any = true;
            }
            if (any)
                mind = 2;
            else if (mind < 9)
                mind++;
            else
                looks += Deeper(marks);
        }
        return looks;
    }

    private bool IsSolved(int[] marks)
    {
        for (var cell = 0; cell < marks.Length; cell++)
            if ((marks[cell] >> solution[cell] & 1) == 0)
                throw new InvalidOperationException($"The rules forbid what solves cell {cell}.");
        return Array.TrueForAll(marks, static mark => int.IsPow2(mark));
    }

    private bool IsOpen(int rule, int[] marks)
    {
        foreach (var cell in rules[rule].Cells)
            if (!int.IsPow2(marks[cell]))
                return true;
        return false;
    }

    /// <summary>Whether a constraint excludes any values. They are removed from these marks.</summary>
    private bool Look(int rule, int[] marks, int[]? from)
    {
        var cells = rules[rule].Cells;
        Span<int> seen = stackalloc int[cells.Length];
        for (var i = 0; i < cells.Length; i++)
            seen[i] = marks[cells[i]];
        rules[rule].Look(seen);
        var any = false;
        for (var i = 0; i < cells.Length; i++)
        {
            any |= seen[i] != marks[cells[i]];
            if (from is not null)
                from[cells[i]] &= seen[i];
        }
        return any;
    }

    /// <summary>If no single constraint helps, finds the shortest chain of steps that excludes a value.
    /// Otherwise guesses, which costs as much as checking all constraints three times.</summary>
    private double Deeper(int[] marks)
    {
        var (shortest, at, wrong) = (int.MaxValue, -1, 0);
        foreach (var cell in Enumerable.Range(0, marks.Length).Where(cell => !int.IsPow2(marks[cell])).OrderBy(cell => int.PopCount(marks[cell])))
        {
            // Only start with cells that have few possible values, as players would do.
            if (at >= 0 && int.PopCount(marks[cell]) > 2)
                break;
            for (var rest = marks[cell]; rest != 0; rest &= rest - 1)
            {
                var tried = marks.ToArray();
                tried[cell] = rest & -rest;
                var steps = Contradicts(tried, cell, shortest);
                if (steps < shortest)
                    (shortest, at, wrong) = (steps, cell, rest & -rest);
            }
        }
        if (at >= 0)
        {
            marks[at] &= ~wrong;
            return 2 * shortest;
        }
        var guess = Enumerable.Range(0, marks.Length).Where(cell => !int.IsPow2(marks[cell])).MinBy(cell => int.PopCount(marks[cell]));
        marks[guess] = 1 << solution[guess];
        return 3 * rules.Count;
    }

    /// <summary>The number of steps until there is a contradiction.</summary>
    private int Contradicts(int[] marks, int changed, int limit)
    {
        var (ahead, waits) = (new Queue<int>(rulesOf[changed]), new bool[rules.Count]);
        foreach (var rule in rulesOf[changed])
            waits[rule] = true;
        Span<int> room = stackalloc int[marks.Length];
        for (var steps = 1; steps < limit && ahead.TryDequeue(out var rule); steps++)
        {
            waits[rule] = false;
            var cells = rules[rule].Cells;
            var seen = room[..cells.Length];
            for (var i = 0; i < cells.Length; i++)
                seen[i] = marks[cells[i]];
            rules[rule].Look(seen);
            for (var i = 0; i < cells.Length; i++)
            {
                if (seen[i] == 0)
                    return steps;
                if (seen[i] == marks[cells[i]])
                    continue;
                marks[cells[i]] = seen[i];
                foreach (var other in rulesOf[cells[i]])
                {
                    if (waits[other])
                        continue;
                    waits[other] = true;
                    ahead.Enqueue(other);
                }
            }
        }
        return int.MaxValue;
    }
}
