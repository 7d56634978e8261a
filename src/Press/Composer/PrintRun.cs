using System.Collections.Concurrent;
using System.Text;
using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>Prints all puzzles of one issue on several cores and hands the harder ones to the more demanding pages. The result depends on the issue alone, never on the machine.</summary>
internal sealed class PrintRun(IssuePlan issue, int cores, CancellationToken cancellation)
{
    private const int IdsPerRun = 65_536;

    /// <summary>Months are two runs apart, so that one month's turns end before the next one's begin.</summary>
    private const int TurnsPerRun = 16;
    private const int TurnsPerRedraw = 7;

    private readonly int run = issue.Run;

    /// <summary>Every page's puzzles, in the order of its slots.</summary>
    public IReadOnlyList<IReadOnlyList<PlacedPuzzle>> Print()
    {
        var pages = issue.Pages;
        var slots = pages.SelectMany((page, index) => page.Slots.Select((slot, place) => new Slot(index, place, page.Demand, slot.Order))).ToArray();
        var tasks = Tasks(slots);
        Draw(tasks);
        Number(tasks);
        Deal(slots, tasks);
        var puzzles = slots.ToLookup(slot => slot.Page);
        return [.. pages.Select((_, index) => (IReadOnlyList<PlacedPuzzle>)[.. puzzles[index].OrderBy(slot => slot.Place).Select(slot => slot.Puzzle!)])];
    }

    private static Task[] Tasks(Slot[] slots)
    {
        var turns = new Dictionary<PuzzleOrder, int>();
        return [.. slots.Select(slot =>
        {
            var turn = turns.GetValueOrDefault(slot.Order);
            turns[slot.Order] = turn + 1;
            return new Task(slot.Order, turn);
        })];
    }

    private void Draw(Task[] tasks)
    {
        // The largest boards first, so that no core is left alone with one at the end.
        var queue = Partitioner.Create(tasks.OrderByDescending(task => task.Order.Size.Side).ToArray(), loadBalance: true);
        Parallel.ForEach(queue, new ParallelOptions { MaxDegreeOfParallelism = cores, CancellationToken = cancellation }, Draw);
    }

    private void Draw(Task task)
    {
        task.Puzzle = Enumerable.Range(task.Attempt * issue.Draws, issue.Draws).Select(draw => Draw(task, draw)).MinBy(puzzle => puzzle.Hardness);
    }

    private PrintedPuzzle Draw(Task task, int draw)
    {
        var (kind, size) = (task.Order.Kind, task.Order.Size);
        var random = new SeededRandom(Seed(run, kind.Type, size.Class, size.Side, task.Turn, draw));
        return kind.Print(size, random, (run & 0xFFFF) * TurnsPerRun + task.Turn + draw * TurnsPerRedraw);
    }

    /// <summary>Gives every puzzle an id made from its content. Where two would share an id or a title, the later one is drawn anew.</summary>
    private void Number(Task[] tasks)
    {
        var ids = new HashSet<int> { 0 };
        var titles = new HashSet<(PrintedKind, string)>();
        foreach (var task in tasks)
        {
            while (true)
            {
                var puzzle = task.Puzzle!;
                task.Id = run * IdsPerRun + ContentHash(task.Order.Kind, puzzle);
                var isNewTitle = puzzle.Title.Length == 0 || task.Attempt > 20 || !titles.Contains((task.Order.Kind, puzzle.Title));
                if (isNewTitle && ids.Add(task.Id))
                {
                    titles.Add((task.Order.Kind, puzzle.Title));
                    break;
                }
                cancellation.ThrowIfCancellationRequested();
                task.Attempt++;
                Draw(task);
            }
        }
    }

    /// <summary>Among equal orders, the gentlest puzzle goes to the gentlest page.</summary>
    private static void Deal(Slot[] slots, Task[] tasks)
    {
        var printed = tasks.ToLookup(task => task.Order);
        foreach (var wanted in slots.GroupBy(slot => slot.Order))
        {
            var puzzles = printed[wanted.Key].OrderBy(task => task.Puzzle!.Hardness).ThenBy(task => task.Id);
            foreach (var (slot, task) in wanted.OrderBy(slot => slot.Demand).ThenBy(slot => slot.Page).Zip(puzzles)) slot.Puzzle = new(task.Id, task.Order, task.Puzzle!);
        }
    }

    private static int ContentHash(PrintedKind kind, PrintedPuzzle puzzle)
    {
        var hash = Mix(0xCBF29CE484222325, (ulong)kind.Type);
        foreach (var (_, value) in puzzle.Columns)
        {
            switch (value)
            {
                case null: hash = Mix(hash, 0); break;
                case long number: hash = Mix(hash, (ulong)number); break;
                case string text: foreach (var one in Encoding.UTF8.GetBytes(text)) hash = Mix(hash, one); break;
                case byte[] bytes: foreach (var one in bytes) hash = Mix(hash, one); break;
                default: throw new InvalidOperationException($"A {kind.Name} row holds a {value.GetType().Name}.");
            }
        }
        return (int)((hash ^ hash >> 16 ^ hash >> 32 ^ hash >> 48) & 0xFFFF);
    }

    private static ulong Seed(params ReadOnlySpan<int> parts)
    {
        var seed = 0xCBF29CE484222325;
        foreach (var part in parts) seed = Mix(seed, (uint)part);
        return seed;
    }

    private static ulong Mix(ulong hash, ulong value) => (hash ^ value) * 0x100000001B3;

    private sealed class Slot(int page, int place, double demand, PuzzleOrder order)
    {
        public int Page => page;

        public int Place => place;

        public double Demand => demand;

        public PuzzleOrder Order => order;

        public PlacedPuzzle? Puzzle { get; set; }
    }

    private sealed class Task(PuzzleOrder order, int turn)
    {
        public PuzzleOrder Order => order;

        public int Turn => turn;

        public int Attempt { get; set; }

        public PrintedPuzzle? Puzzle { get; set; }

        public int Id { get; set; }
    }
}
