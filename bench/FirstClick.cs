using System.Diagnostics;

namespace Gridwise.Bench;

/// <summary>
/// Measures the time from starting the program until the game responds to the first click.
/// It works from outside the process, by clicking the menu until the window's picture changes.
/// The environment variable GRIDWISE_PROGRAM selects another build to measure.
/// </summary>
internal static class FirstClick
{
    /// <summary>The position of the menu button in a window of 768 x 1024, and a point of plain colour that the open menu covers.</summary>
    private static readonly (int X, int Y) Menu = (720, 50),
        Band = (600, 104);

    /// <summary>The time to wait for a response before clicking again.
    /// The first click may be lost, but a second one too soon would close the menu again.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(150);
    private static readonly TimeSpan Settled = TimeSpan.FromSeconds(4);
    private static readonly TimeSpan Limit = TimeSpan.FromSeconds(60);

    private static readonly string Program = Environment.GetEnvironmentVariable("GRIDWISE_PROGRAM") ?? Path.Combine(AppContext.BaseDirectory, "Gridwise");

    /// <summary>One screen for all runs, as a virtual screen restarts when its last client disconnects.</summary>
    private static readonly Lazy<XScreen> Screen = new(static () => new XScreen());

    public static IEnumerable<Benchmark> All =>
        OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is not null
            ?
            [
                new("Start: first answered click", TimeSpan.FromSeconds(1.5), static () => Measure(startedBefore: true)),
                new("Start: the very first click", TimeSpan.FromSeconds(2), static () => Measure(startedBefore: false)),
            ]
            : [];

    private static TimeSpan Measure(bool startedBefore)
    {
        var folder = StartBenchmarks.QuietFolder();
        var screen = Screen.Value;
        nuint band = 0;
        Play(folder, (began, window) =>
        {
            while (Stopwatch.GetElapsedTime(began) < Settled)
                Thread.Sleep(10);
            band = screen.ColorAt(window, Band.X, Band.Y);
        });
        if (!startedBefore)
        {
            Directory.Delete(folder, true);
            folder = StartBenchmarks.QuietFolder();
        }
        var taken = TimeSpan.Zero;
        Play(folder, (began, window) =>
        {
            Wait(began, () => screen.ColorAt(window, Band.X, Band.Y) == band);
            long clicked = 0;
            Wait(began, () =>
            {
                if (clicked == 0 || Stopwatch.GetElapsedTime(clicked) > Patience)
                {
                    screen.Click(window, Menu.X, Menu.Y);
                    clicked = Stopwatch.GetTimestamp();
                }
                return screen.ColorAt(window, Band.X, Band.Y) != band;
            });
            taken = Stopwatch.GetElapsedTime(began);
        });
        Directory.Delete(folder, true);
        return taken;
    }

    private static void Play(string folder, Action<long, nuint> play)
    {
        var began = Stopwatch.GetTimestamp();
        using var game = Process.Start(new ProcessStartInfo(Program, ["--data", folder, "--size", "768x1024"]) { RedirectStandardError = true })!;
        game.BeginErrorReadLine();
        try
        {
            nuint window = 0;
            Wait(began, () => (window = Screen.Value.Find("Gridwise")) != 0);
            play(began, window);
        }
        finally
        {
            game.Kill();
            game.WaitForExit();
        }
    }

    private static void Wait(long began, Func<bool> condition)
    {
        while (!condition())
        {
            if (Stopwatch.GetElapsedTime(began) > Limit)
                throw new TimeoutException("The game answered no click.");
            Thread.Sleep(1);
        }
    }
}
