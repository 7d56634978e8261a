using System.Diagnostics;
using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Rules;
using Gridwise.Scenes;

namespace Gridwise.Bench;

/// <summary>Measures how long it takes until a puzzle solved on one computer is solved on the player's other one, through the account.</summary>
internal static class OtherComputer
{
    private const double FrameTime = 1.0 / 60;

    public static IEnumerable<Benchmark> All =>
        [
            new("Account: a change is at the other computer", TimeSpan.FromSeconds(40), () => Measure(false, 20)),
            new("Account: and when its window gets the focus", TimeSpan.FromSeconds(2), () => Measure(true, 4)),
        ];

    /// <param name="haste">How many times faster the game's clock runs than real time.
    /// The server's response time therefore counts as longer than it is.</param>
    private static TimeSpan Measure(bool goesThere, int haste)
    {
        using var server = new RunningServer();
        using var desk = Join(server.Words, true);
        using var lap = Join(server.Words, false);
        // Synchronise both computers first, so that the next check is as far away as possible.
        Play(3, static () => false);
        desk.World.Enter();
        GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, 1, null, 3, 600, true, true);
        if (goesThere)
        {
            desk.World.NotifyFocus(false);
            Play(1, static () => false);
            lap.World.NotifyFocus(true);
        }
        return Play(60, static () => GameSaveManager.instance!.RetreiveCompleted(PuzzleType.Sudoku, 1, out _, out _));

        // Runs both computers until the second one has received the puzzle.
        TimeSpan Play(double longest, Func<bool> isThere)
        {
            var began = Stopwatch.GetTimestamp();
            for (var time = 0.0; time < longest; time += FrameTime)
            {
                desk.Step();
                lap.Step();
                if (isThere())
                    return TimeSpan.FromSeconds(time);
                while (Stopwatch.GetElapsedTime(began).TotalSeconds * haste < time)
                    Thread.Sleep(1);
            }
            return TimeSpan.FromSeconds(longest);
        }
    }

    /// <param name="server">The address of the server.</param>
    public static Driver Join(string server, bool isFirst)
    {
        AllScenes.Register();
        var joined = false;
        var computer = new Driver(new DriverOptions { Start = world => Open(world, joined) });
        Firebase_App.Address = server;
        computer.Close();
        // Turn everything off that would happen by itself.
        File.WriteAllText(
            Path.Combine(computer.Folder, "switches.json"),
            """{"Enabled":true,"Settings":{"Game_Welcome":false,"Game_NewDay":false,"Game_Tutorial":false}}"""
        );
        using (var game = RunningServer.Connect(server, Path.Combine(computer.Folder, "server.json")))
            Task.Run(() => isFirst ? game.Register("anna@example.org", "secret1", "Anna") : game.SignIn("anna@example.org", "secret1")).Wait();
        joined = true;
        computer.Begin();
        computer.StepUntil(static () => LoadGridwise.GamePlaying, 30, "the start of play");
        return computer;
    }

    private static void Open(Engine.World world, bool joined)
    {
        if (joined)
            world.LoadScene("Game");
    }
}
