using System.Diagnostics;
using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press;

/// <summary>Prints boards of one kind as lines of JSON, to be read, compared and checked by others.</summary>
public static class BoardsCommand
{
    public const string Usage = "boards KIND --size N [--class N] [--count 1] [--seed 1] [--time]   prints boards as lines of JSON; --class 3 asks for coloured pictures; --time uses one core and tells how long it took";

    public static void Run(CommandArguments arguments, TextWriter output, TextWriter notes)
    {
        var names = string.Join(", ", PrintedKinds.All.Select(known => known.Name));
        if (arguments.Words.Count != 1) throw new CommandException($"Name one kind of puzzle: {names}.");
        var kind = PrintedKinds.Find(arguments.Words[0]) ?? throw new CommandException($"There is no kind \"{arguments.Words[0]}\". There are: {names}.");

        var side = arguments.Number("size", kind.Sizes[^1].Side);
        if (!kind.Sizes.Any(known => known.Side == side)) throw new CommandException($"{kind.Name} comes in the sizes {string.Join(", ", kind.Sizes.Select(known => known.Side).Distinct())}.");
        var sizeClass = arguments.Number("class", kind.Sizes.First(known => known.Side == side).Class);
        var size = new PrintedSize(sizeClass, side);
        if (!kind.Sizes.Contains(size)) throw new CommandException($"{kind.Name} has no boards of class {sizeClass} with {side} cells a side.");

        var count = arguments.Number("count", 1);
        if (count < 0) throw new CommandException("--count can't be negative.");
        var seeds = new SeededRandom(arguments.Number("seed", 1));
        var generators = Enumerable.Range(0, count).Select(_ => new SeededRandom(seeds.NextBits())).ToArray();

        if (arguments.Has("time"))
        {
            var watch = Stopwatch.StartNew();
            var boards = new List<PrintedPuzzle>(count);
            for (var turn = 0; turn < count; turn++) boards.Add(kind.Print(size, generators[turn], turn));
            var taken = watch.Elapsed;
            foreach (var board in boards) output.WriteLine(board.Describe().ToJsonString());
            notes.WriteLine(FormattableString.Invariant($"{count} boards in {taken.TotalMilliseconds:0.0} ms on one core"));
            return;
        }

        var lines = generators.Select((random, turn) => (random, turn)).AsParallel().AsOrdered().Select(board => kind.Print(size, board.random, board.turn).Describe().ToJsonString());
        foreach (var line in lines) output.WriteLine(line);
    }
}
