using System.Collections.Concurrent;
using System.Text;
using System.Text.Json.Nodes;
using Gridwise.Press.Kinds;
using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Words;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Composer;

/// <summary>Prints all puzzles of an issue on several cores, and assigns harder ones to harder pages.
/// The result only depends on the issue, not on the computer.</summary>
internal sealed class PrintRun(IssuePlan issue, int cores, CancellationToken cancellation)
{
    private const int IdsPerRun = 65_536;

    private const int MostAttempts = 20;

    private readonly int run = issue.Run;

    /// <summary>Prints the puzzles. Returns those of each page in the order of its slots.</summary>
    public IReadOnlyList<IReadOnlyList<PlacedPuzzle>> Print()
    {
        var pages = issue.Pages;
        var slots = pages.SelectMany((page, index) => page.Slots.Select((slot, place) => new Slot(index, place, page.Demand, slot.Order, slot.Card))).ToArray();
        var tasks = Tasks(slots);
        Draw(tasks);
        Number(tasks);
        Deal(slots, tasks);
        Separate(slots);
        var puzzles = slots.ToLookup(slot => slot.Page);
        return [.. pages.Select((_, index) => (IReadOnlyList<PlacedPuzzle>)[.. puzzles[index].OrderBy(slot => slot.Place).Select(slot => slot.Puzzle!)])];
    }

    /// <summary>Creates a task for each puzzle. Puzzles that use the same stock share a desk, which remembers what was used.</summary>
    private Task[] Tasks(Slot[] slots)
    {
        var turns = new Dictionary<PuzzleOrder, int>();
        var desks = new Dictionary<string, PrintContext>();
        return
        [
            .. slots.Select(slot =>
            {
                var turn = turns.GetValueOrDefault(slot.Order);
                turns[slot.Order] = turn + 1;
                if (slot.Order.Kind.Stock is not { } stock)
                    return new Task(slot, turn, NewDesk(null));
                if (!desks.TryGetValue(stock, out var desk))
                    desks[stock] = desk = NewDesk(stock);
                return new Task(slot, turn, desk);
            }),
        ];

        PrintContext NewDesk(string? stock) => new(issue.TurnIn(stock), issue.Month is null) { ComesWith = issue.ComesWith };
    }

    /// <summary>Prints the puzzles. The tasks of a desk run one after the other on the same core.
    /// Desks with the most work start first, so that all cores finish at about the same time.</summary>
    private void Draw(Task[] tasks)
    {
        var queue = Partitioner.Create(
            tasks.GroupBy(task => task.Desk).OrderByDescending(desk => desk.Sum(task => task.Order.Size.Side)).ToArray(),
            loadBalance: true
        );
        Parallel.ForEach(queue, new ParallelOptions { MaxDegreeOfParallelism = cores, CancellationToken = cancellation }, desk =>
        {
            // Print puzzles with an assigned word first, so that this word isn't used in another grid.
            // After them, start with the smallest grids, as few words fit those.
            foreach (var task in desk.OrderBy(static task => task.Card?.Deck is Deck<ClueAnswer> ? 0 : task.Order.Size.Side))
                Draw(task);
        });
    }

    private void Draw(Task task)
    {
        task.Puzzle = Enumerable.Range(task.Attempt * issue.Draws, issue.Draws).Select(draw => Draw(task, draw)).MinBy(puzzle => puzzle.Hardness);
    }

    private PrintedPuzzle Draw(Task task, int draw)
    {
        // Stop here when the game closes, as it waits for this run to end.
        cancellation.ThrowIfCancellationRequested();
        var (kind, size) = (task.Order.Kind, task.Order.Size);
        task.Desk.Random = new SeededRandom(Seed(run, (int)kind.Type, size.Class, size.Side, task.Turn, draw));
        (task.Desk.Demand, task.Desk.Dealt) = (task.Demand, task.Card);
        return kind.Print(size, task.Desk);
    }

    /// <summary>Assigns ids, which are calculated from the puzzles' contents. If two puzzles are equal, the second one is generated again.</summary>
    private void Number(Task[] tasks)
    {
        var (ids, contents) = (new HashSet<int> { 0 }, new HashSet<ulong>());
        foreach (var task in tasks)
        {
            while (!contents.Add(ContentOf(task)) && task.Attempt++ < MostAttempts)
                Draw(task);
            for (
                var content = ContentOf(task);
                !ids.Add(task.Id = run * IdsPerRun + (int)((content ^ content >> 16 ^ content >> 32 ^ content >> 48) & 0xFFFF));

            )
                content = Mix(content, 1);
        }
    }

    /// <summary>Assigns the puzzles of the same kind and size to pages, so that easier ones are on easier pages. Puzzles for a certain date stay there.
    /// Pages that are equally hard are shuffled, so that the first Monday isn't always the easiest.</summary>
    private void Deal(Slot[] slots, Task[] tasks)
    {
        foreach (var (slot, task) in slots.Zip(tasks))
            if (task.Card is { StaysOnPage: true })
                slot.Puzzle = new(task.Id, task.Order, task.Puzzle!);
        var printed = tasks.Where(static task => task.Card is not { StaysOnPage: true }).ToLookup(task => task.Order);
        foreach (var wanted in slots.Where(static slot => slot.Puzzle is null).GroupBy(slot => slot.Order))
        {
            var puzzles = printed[wanted.Key].OrderBy(task => task.Puzzle!.Hardness).ThenBy(task => task.Id);
            foreach (var (slot, task) in wanted.OrderBy(slot => slot.Demand).ThenBy(slot => Seed(run, slot.Page)).Zip(puzzles))
                slot.Puzzle = new(task.Id, task.Order, task.Puzzle!);
        }
    }

    /// <summary>Exchanges puzzles between equally hard pages, so that a page has no word twice if possible. Puzzles for a certain date stay there.</summary>
    private static void Separate(Slot[] slots)
    {
        var words = slots.ToDictionary(static slot => slot.Puzzle!, static slot => WordsOf(slot.Puzzle!));
        var pages = slots.ToLookup(static slot => slot.Page);
        Slot[] movable = [.. slots.Where(static slot => slot.Card is not { StaysOnPage: true })];
        foreach (var slot in movable.Where(slot => Repeats(slot, slot.Puzzle!)))
        {
            var other = movable.FirstOrDefault(other =>
                other.Order == slot.Order && other.Demand.Equals(slot.Demand) && !Repeats(slot, other.Puzzle!) && !Repeats(other, slot.Puzzle!)
            );
            if (other is not null)
                (slot.Puzzle, other.Puzzle) = (other.Puzzle, slot.Puzzle);
        }

        // Whether another puzzle on the slot's page has a word of this one.
        bool Repeats(Slot slot, PlacedPuzzle puzzle) => pages[slot.Page].Any(other => other != slot && words[other.Puzzle!].Overlaps(words[puzzle]));
    }

    /// <summary>The words that a player finds in a puzzle. Sayings have none, as theirs are too common.</summary>
    internal static HashSet<string> WordsOf(PlacedPuzzle placed)
    {
        if (placed.Order.Kind.Facts.Category != PuzzleCategory.Word)
            return [];
        var board = placed.Puzzle.Describe();
        return board["solution"] switch
        {
            JsonObject hidden => [.. hidden.Select(static word => HiddenWord.LettersOf(word.Key))],
            JsonValue grid => [.. WordRun.Read((string)grid!, (int)board["size"]!)],
            _ => [],
        };
    }

    private static ulong ContentOf(Task task)
    {
        var hash = Mix(0xCBF29CE484222325, (ulong)task.Order.Kind.Type);
        foreach (var (_, value) in task.Puzzle!.Columns)
        {
            switch (value)
            {
                case null:
                    hash = Mix(hash, 0);
                    break;
                case long number:
                    hash = Mix(hash, (ulong)number);
                    break;
                case string text:
                    foreach (var one in Encoding.UTF8.GetBytes(text))
                        hash = Mix(hash, one);
                    break;
                case byte[] bytes:
                    foreach (var one in bytes)
                        hash = Mix(hash, one);
                    break;
                default:
                    throw new InvalidOperationException($"A row of {task.Order.Kind.Facts.Name} holds a {value.GetType().Name}.");
            }
        }
        return hash;
    }

    private static ulong Seed(params ReadOnlySpan<int> parts)
    {
        var seed = 0xCBF29CE484222325;
        foreach (var part in parts)
            seed = Mix(seed, (uint)part);
        return seed;
    }

    private static ulong Mix(ulong hash, ulong value) => (hash ^ value) * 0x100000001B3;

    private sealed class Slot(int page, int place, double demand, PuzzleOrder order, DealtCard? card)
    {
        public int Page => page;

        public int Place => place;

        public double Demand => demand;

        public PuzzleOrder Order => order;

        public DealtCard? Card => card;

        public PlacedPuzzle? Puzzle { get; set; }
    }

    private sealed class Task(Slot slot, int turn, PrintContext desk)
    {
        public PuzzleOrder Order => slot.Order;

        public DealtCard? Card => slot.Card;

        public int Turn => turn;

        public double Demand => slot.Demand;

        public PrintContext Desk => desk;

        public int Attempt { get; set; }

        public PrintedPuzzle? Puzzle { get; set; }

        public int Id { get; set; }
    }
}
