using System.Diagnostics;
using Gridwise.Engine;

namespace Gridwise.Bench;

/// <summary>Draws frames in a real window and returns the median time. It is meant to run on a single core, with "taskset -c 2 dotnet run ...".</summary>
internal abstract class FrameBenchmark
{
    private const int Warmup = 100;
    private const int Frames = 200;

    public static IEnumerable<Benchmark> All =>
        [
            Make<FullPage>("Frame: full page", 8),
            Make<SmallChange>("Frame: small change", 0.5),
            // That is 2 % of a core at 60 frames per second.
            Make<HomeAlone>("Frame: home left alone", 1000 / 60.0 * 0.02),
            Make<ParkedObjects>("Frame: parked objects", 0.3),
            Make<WordSearchHand>("Frame: word search, drawing", 4),
            Make<JigsawInHand>("Frame: jigsaw, a piece in hand", 4),
            Make<JigsawHeapInHand>("Frame: jigsaw, 63 pieces in hand", 4),
            Make<SlidingPages>("Frame: sliding pages", 12),
        ];

    protected virtual (int Width, int Height) Size => (810, 1080);

    /// <summary>Builds the scene.</summary>
    protected abstract void Build(World world);

    /// <summary>Called before each frame, to change something.</summary>
    protected virtual void Step(int frame) { }

    private static Benchmark Make<T>(string name, double limit)
        where T : FrameBenchmark, new() => new(name, TimeSpan.FromMilliseconds(limit), () => new T().Measure());

    private TimeSpan Measure()
    {
        var folder = Directory.CreateTempSubdirectory("gridwise-bench");
        var times = new TimeSpan[Frames];
        using (var world = new World(new WorldOptions { DataFolder = folder.FullName, Headless = true }))
        using (var window = new GameWindow(world, new WindowOptions { Title = "Bench", Size = Size }))
        {
            Build(world);
            window.Show();
            for (var frame = 0; frame < Warmup + Frames; frame++)
            {
                window.TakeWaiting();
                Step(frame);
                var start = Stopwatch.GetTimestamp();
                world.Frame(1 / 60.0);
                if (frame >= Warmup)
                    times[frame - Warmup] = Stopwatch.GetElapsedTime(start);
            }
            foreach (var error in world.Log.Errors)
                Console.Error.WriteLine(error);
        }
        folder.Delete(true);
        Array.Sort(times);
        return times[Frames / 2];
    }
}
