using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Gridwise.Bench;

/// <summary>Measures the time from starting the program until the screen responds. This needs a display.</summary>
internal static class StartBenchmarks
{
    public static IEnumerable<Benchmark> All =>
        [
            new("Start: the very first", TimeSpan.FromSeconds(3), () => Measure(startedBefore: false)),
            new("Start: every later one", TimeSpan.FromSeconds(1.5), () => Measure(startedBefore: true)),
            new("Start: the server is away", TimeSpan.FromSeconds(1.5), static () => Measure(startedBefore: true, "http://127.0.0.1:9")),
            new("Start: the server is silent", TimeSpan.FromSeconds(1.5), static () =>
            {
                using var silence = new TcpListener(IPAddress.Loopback, 0);
                silence.Start();
                return Measure(startedBefore: true, $"http://{silence.LocalEndpoint}");
            }),
        ];

    private static TimeSpan Measure(bool startedBefore, string server = "none")
    {
        var folder = QuietFolder();
        if (startedBefore)
            Start(folder, server);
        var taken = Start(folder, server);
        Directory.Delete(folder, true);
        return taken;
    }

    /// <summary>Creates a data folder in which the daily welcome is turned off, as that would wait for an answer.</summary>
    public static string QuietFolder()
    {
        var folder = Directory.CreateTempSubdirectory("gridwise-bench").FullName;
        File.WriteAllText(Path.Combine(folder, "switches.json"), """{"Enabled":true,"Settings":{"Game_Welcome":false,"Game_Tutorial":false}}""");
        return folder;
    }

    private static TimeSpan Start(string folder, string server)
    {
        var began = Stopwatch.GetTimestamp();
        using var game = Process.Start(
            new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Gridwise"), ["--data", folder, "--server", server])
            {
                RedirectStandardError = true,
                Environment = { ["GRIDWISE_LOG"] = "1" },
            }
        )!;
        string? line;
        do line = game.StandardError.ReadLine();
        while (line?.EndsWith("LOADING COMPLETED", StringComparison.Ordinal) == false);
        var taken = Stopwatch.GetElapsedTime(began);
        game.Kill();
        game.WaitForExit();
        return line is not null ? taken : throw new InvalidOperationException("The game ended before it could be played.");
    }
}
