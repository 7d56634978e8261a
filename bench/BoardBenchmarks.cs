using Gridwise.Press.Events;
using Gridwise.Press.Kinds;

namespace Gridwise.Bench;

/// <summary>Measures generating boards on a single core.</summary>
public static class BoardBenchmarks
{
    public static IEnumerable<Benchmark> All =>
        [
            Boards("sudoku", 9, 130),
            Boards("killer", 9, 1600),
            Boards("noughts", 10, 500),
            Boards("wordsearch", 15, 1000),
            Boards("wordsnake", 11, 4000),
            new("40-word-stacks", TimeSpan.FromSeconds(8), () =>
            {
                for (var number = 0; number < 40; number++)
                    PrintedWordStack.PrintStack(number, 3, 2);
            }),
        ];

    private static Benchmark Boards(string name, int side, int limit)
    {
        var kind = PrintedKinds.Find(name)!;
        var size = kind.Sizes.First(known => known.Side == side);
        return new($"200-{name}-{side}x{side}", TimeSpan.FromMilliseconds(limit), () =>
        {
            for (var seed = 0; seed < 200; seed++)
                kind.Print(size, PrintContext.ForOne(seed));
        });
    }
}
