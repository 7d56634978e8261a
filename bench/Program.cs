using System.Diagnostics;
using System.Globalization;
using Gridwise.Bench;

// "dotnet run -c Release --project bench" runs all; words behind "--" choose those whose names contain one of them.
const int turns = 7;
IEnumerable<Benchmark> all = [.. BoardBenchmarks.All, PictureCrossBenchmarks.AfterAStroke];
var slow = false;
foreach (var benchmark in all.Where(known => args.Length == 0 || args.Any(word => known.Name.Contains(word, StringComparison.OrdinalIgnoreCase))))
{
    var first = Time(benchmark);
    var taken = Enumerable.Range(0, turns).Select(_ => Time(benchmark)).Order().ToArray();
    var median = taken[turns / 2];
    slow |= median > benchmark.Limit.TotalMilliseconds;
    Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{benchmark.Name,-28} {median,8:0.0} ms   (first {first:0.0}, best {taken[0]:0.0}, limit {benchmark.Limit.TotalMilliseconds:0})"));
}
return slow ? 1 : 0;

static double Time(Benchmark benchmark)
{
    var watch = Stopwatch.StartNew();
    benchmark.Run();
    return watch.Elapsed.TotalMilliseconds;
}
