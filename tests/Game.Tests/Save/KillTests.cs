using System.Diagnostics;
using System.Globalization;

namespace Gridwise.Game.Tests.Save;

public sealed class KillTests
{
    private const int Lanes = 4;

    /// <summary>A larger number can be set for a thorough test.</summary>
    private static readonly int kills = int.TryParse(Environment.GetEnvironmentVariable("GRIDWISE_KILLS"), CultureInfo.InvariantCulture, out var wanted)
        ? wanted
        : 32;

    [Fact]
    public void Whoever_is_killed_while_playing_loses_no_more_than_seconds_and_never_half_of_anything() =>
        Parallel.For(0, Lanes, new ParallelOptions { MaxDegreeOfParallelism = Lanes }, lane =>
        {
            var folder = Directory.CreateTempSubdirectory("gridwise-killed-").FullName;
            var random = new Random(lane);
            IReadOnlyList<(double Time, string State)> before = [];
            for (var life = 0; life <= kills / Lanes; life++)
            {
                var told = Live(folder, lane * 10_000 + life, random.Next(1, 400));
                var found = told[0].State;
                Assert.StartsWith("even-", found);
                if (life > 0)
                {
                    var at = before.Last(moment => moment.State == found).Time;
                    Assert.InRange(before[^1].Time - at, 0, RestlessPlayer.AtWorst);
                }
                before = told;
            }
            Directory.Delete(folder, true);
        });

    /// <summary>Lets the player run for this time after the start. Returns everything reported.</summary>
    private static List<(double Time, string State)> Live(string folder, int seed, int milliseconds)
    {
        using var player = Process.Start(
            new ProcessStartInfo(
                Path.ChangeExtension(typeof(KillTests).Assembly.Location, null),
                [RestlessPlayer.Word, folder, seed.ToString(CultureInfo.InvariantCulture)]
            )
            {
                RedirectStandardOutput = true,
            }
        )!;
        var first = player.StandardOutput.ReadLine();
        var rest = Task.Run(player.StandardOutput.ReadToEnd);
        Thread.Sleep(milliseconds);
        player.Kill();
        player.WaitForExit();
        return
        [
            .. (first + "\n" + rest.Result)
                .Split('\n')
                .SkipLast(1)
                .Select(line => line.Split(' '))
                .Select(parts => (double.Parse(parts[0], CultureInfo.InvariantCulture), parts[1])),
        ];
    }
}
