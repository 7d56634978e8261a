using System.Diagnostics;
using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Rules;
using Gridwise.Server.Running;

namespace Gridwise.Bench;

/// <summary>Measures how long it takes to restore the save of a player with more than a year of progress, until the home screen is shown.</summary>
internal static class RestoredSave
{
    private const int Solved = 5000;
    private const int Begun = 500;
    private const int BoardSize = 300;

    private const double FrameTime = 1.0 / 60;
    private const double LongestWait = 120;

    public static IEnumerable<Benchmark> All => [new("Account: an earlier save is back at home", TimeSpan.FromSeconds(5), Measure)];

    private static TimeSpan Measure()
    {
        var (folder, clock) = (Directory.CreateTempSubdirectory("gridwise-bench").FullName, new Calendar());
        var server = MagazineServer.Build(["--Folder", folder, "--Urls", "http://127.0.0.1:0"], clock);
        Task.Run(async () =>
            {
                await MagazineServer.Prepare(server);
                await server.StartAsync();
            })
            .Wait();
        using var player = OtherComputer.Join(MagazineServer.AddressForGames(server), true);
        PlayAndLoseAll(player, clock);
        var account = Firebase_Auth.Instance!.User!.Id;
        while (!Ask(folder, "backups", account).Contains("RESTORE.A", StringComparison.Ordinal))
            player.StepSeconds(5);
        GameState.ReceivedDeepLink(Ask(folder, "gift", account, "RESTORE.A").Trim());
        WaitFor(player, "Restore");
        player.StepSeconds(1);
        player.Press("Restore");
        var taken = WaitFor(player, "Restore Complete");
        if (
            !GameSaveManager.instance!.RetreiveCompleted(PuzzleType.Sudoku, 0, out _, out _)
            || GameSaveManager.instance.RetreiveCompleted(PuzzleType.Sudoku, Solved, out _, out _)
        )
            throw new InvalidOperationException("Something else came back.");
        player.Close();
        Task.Run(async () => await server.DisposeAsync()).Wait();
        Directory.Delete(folder, true);
        return taken;
    }

    /// <summary>Runs the game in real time until these words are shown. If its clock ran faster, it would give the server up too soon.</summary>
    private static TimeSpan WaitFor(Driver player, string words)
    {
        var began = Stopwatch.GetTimestamp();
        for (var time = 0.0; player.TryFind(words) is null; time += FrameTime)
        {
            if (time > LongestWait)
                throw new TimeoutException($"Waited {LongestWait} s in vain for \"{words}\".");
            player.Step();
            while (Stopwatch.GetElapsedTime(began).TotalSeconds < time)
                Thread.Sleep(1);
        }
        return Stopwatch.GetElapsedTime(began);
    }

    /// <summary>Plays for more than a year, and on the next day deletes what was done.</summary>
    private static void PlayAndLoseAll(Driver player, Calendar clock)
    {
        var board = new byte[BoardSize];
        for (var id = 0; id < Solved + Begun; id++)
        {
            Random.Shared.NextBytes(board);
            GameSaveManager.instance!.SaveGameData(
                id % 2 == 0 ? PuzzleType.Sudoku : PuzzleType.PictureCross,
                id,
                id < Solved ? null : board,
                id < Solved ? 3 : -3,
                600,
                id < Solved,
                true
            );
        }
        player.StepSeconds(2);
        player.Close();
        clock.Pass();
        player.Begin();
        player.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.SignedIn, 30, "the start of play");
        for (var id = 0; id < Solved; id++)
            GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, id, null, 0, 0, false, true);
        player.StepSeconds(8);
    }

    /// <summary>Runs a command of the server, and returns its answer.</summary>
    private static string Ask(string folder, params string[] words)
    {
        using var command = Process.Start(
            new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Gridwise.Server.dll"), .. words, "--Folder", folder])
            {
                RedirectStandardOutput = true,
            }
        )!;
        return command.StandardOutput.ReadToEnd();
    }

    private sealed class Calendar : TimeProvider
    {
        private TimeSpan ahead;

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;

        public void Pass() => ahead += TimeSpan.FromDays(1);
    }
}
