using System.Globalization;
using Gridwise.Bench;

// "dotnet run -c Release --project bench" runs all; words behind "--" choose those whose names contain one of them.
const int turns = 7;
IEnumerable<Benchmark> all = [.. BoardBenchmarks.All, PictureCrossBenchmarks.AfterAStroke, .. HomeBenchmarks.All, .. SaveBenchmarks.All, .. StartBenchmarks.All, .. FrameBenchmark.All];
var slow = false;
foreach (var benchmark in all.Where(known => args.Length == 0 || args.Any(word => known.Name.Contains(word, StringComparison.OrdinalIgnoreCase))))
{
    var first = benchmark.Measure().TotalMilliseconds;
    var taken = Enumerable.Range(0, turns).Select(_ => benchmark.Measure().TotalMilliseconds).Order().ToArray();
    var median = taken[turns / 2];
    slow |= median > benchmark.Limit.TotalMilliseconds;
    Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{benchmark.Name,-28} {median,8:0.00} ms   (first {first:0.00}, best {taken[0]:0.00}, limit {benchmark.Limit.TotalMilliseconds:0.##})"));
}
return slow ? 1 : 0;
