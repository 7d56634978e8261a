using System.Globalization;
using Gridwise.Bench;
using SDL;

const int turns = 7;
if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null)
{
    Console.WriteLine("There is no display: windows are painted, but shown nowhere.");
    // The first setting is for windows of this process, the second for the game that is started.
    _ = SDL3.SDL_setenv_unsafe("SDL_VIDEO_DRIVER", "dummy", 1);
    Environment.SetEnvironmentVariable("SDL_VIDEO_DRIVER", "dummy");
}
IEnumerable<Benchmark> all =
[
    .. BoardBenchmarks.All,
    PictureCrossBenchmarks.AfterAStroke,
    .. HomeBenchmarks.All,
    .. SaveBenchmarks.All,
    .. StartBenchmarks.All,
    .. FirstClick.All,
    .. ServerBenchmarks.All,
    .. OtherComputer.All,
    .. RestoredSave.All,
    .. PlayBenchmarks.All,
    .. FrameBenchmark.All,
];
if (args.Any(static word => word.StartsWith('-')))
{
    Console.WriteLine(
        $"Measures all of these, or those whose names contain one of the words that are given:\n\n{string.Join('\n', all.Select(static known => known.Name))}"
    );
    return 2;
}
var slow = false;
foreach (var benchmark in all.Where(known => args.Length == 0 || args.Any(word => known.Name.Contains(word, StringComparison.OrdinalIgnoreCase))))
{
    var first = benchmark.Measure().TotalMilliseconds;
    var taken = Enumerable.Range(0, turns).Select(_ => benchmark.Measure().TotalMilliseconds).Order().ToArray();
    var median = taken[turns / 2];
    slow |= median > benchmark.Limit.TotalMilliseconds;
    Console.WriteLine(
        string.Create(
            CultureInfo.InvariantCulture,
            $"{benchmark.Name, -28} {median, 8:0.00} ms   (first {first:0.00}, best {taken[0]:0.00}, limit {benchmark.Limit.TotalMilliseconds:0.##})"
        )
    );
}
return slow ? 1 : 0;
