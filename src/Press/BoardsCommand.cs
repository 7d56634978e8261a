using System.Diagnostics;
using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press;

/// <summary>Prints boards of one kind as lines of JSON, for other programs and for comparing boards.</summary>
public static class BoardsCommand
{
    public const string Usage = """
        boards KIND [--size N] [--class N] [--count 1] [--seed 1] [--demand 50] [--time]
                                                        prints boards as lines of JSON; --class 3 asks for colored pictures,
                                                        --demand 100 for what a Sunday has; --time tells how long one core took
        """;

    public static void Run(CommandArguments arguments, TextWriter output, TextWriter notes)
    {
        var names = string.Join(", ", PrintedKinds.All.Select(known => known.Facts.Sign));
        if (arguments.Words.Count != 1)
            throw new CommandException($"Name one kind of puzzle: {names}.");
        var kind = PrintedKinds.Find(arguments.Words[0]) ?? throw new CommandException($"There is no kind \"{arguments.Words[0]}\". There are: {names}.");

        PrintedSize[] sizes = [.. kind.Sizes.Union(kind.FirstSizes)];
        var side = arguments.Number("size", kind.Sizes[^1].Side);
        if (!sizes.Any(known => known.Side == side))
            throw new CommandException($"{kind.Facts.Name} comes in the sizes {string.Join(", ", sizes.Select(known => known.Side).Distinct())}.");
        var sizeClass = arguments.Number("class", sizes.First(known => known.Side == side).Class);
        var size = new PrintedSize(sizeClass, side);
        if (!sizes.Contains(size))
            throw new CommandException($"{kind.Facts.Name} has no boards of class {sizeClass} with {side} cells a side.");

        var count = arguments.Number("count", 1);
        if (count < 0)
            throw new CommandException("--count can't be negative.");
        var seeds = new SeededRandom(arguments.Number("seed", 1));
        var demand = arguments.Number("demand", 50) / 100.0;
        var desks = Enumerable.Range(0, count).Select(turn => new PrintContext(turn) { Random = new(seeds.NextBits()), Demand = demand }).ToArray();

        if (arguments.Has("time"))
        {
            var watch = Stopwatch.StartNew();
            var boards = desks.Select(desk => kind.Print(size, desk)).ToArray();
            var taken = watch.Elapsed;
            foreach (var board in boards)
                output.WriteLine(Describe(board));
            notes.WriteLine(FormattableString.Invariant($"{count} boards in {taken.TotalMilliseconds:0.0} ms on one core"));
            return;
        }

        var lines = desks.AsParallel().AsOrdered().Select(desk => Describe(kind.Print(size, desk)));
        foreach (var line in lines)
            output.WriteLine(line);

        string Describe(PrintedPuzzle puzzle)
        {
            var board = puzzle.Describe();
            board.Insert(0, "kind", kind.Facts.Sign);
            board.Insert(1, "difficulty", Difficulties.Name(puzzle.Hardness));
            return board.ToJsonString();
        }
    }
}
