using System.Diagnostics;
using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Rules;
using Gridwise.Scenes;

namespace Gridwise.Bench;

/// <summary>How soon a puzzle that is solved on one computer is solved on the player's other one, by way of his account.</summary>
internal static class OtherComputer
{
    private const double FrameTime = 1.0 / 60;

    public static IEnumerable<Benchmark> All =>
    [
        new("Account: a change is at the other computer", TimeSpan.FromSeconds(40), () => Measure(false, 20)),
        new("Account: and when its window gets the focus", TimeSpan.FromSeconds(2), () => Measure(true, 4)),
    ];

    /// <param name="haste">How many times faster the game's time goes than the server's, which therefore counts for more than it is.</param>
    private static TimeSpan Measure(bool goesThere, int haste)
    {
        using var server = new RunningServer();
        using var desk = Join(server.Words, true);
        using var lap = Join(server.Words, false);
        // The two have met, and the next look is as far away as it can be.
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

        // Both go on until the second has it.
        TimeSpan Play(double longest, Func<bool> isThere)
        {
            var began = Stopwatch.GetTimestamp();
            for (var time = 0.0; time < longest; time += FrameTime)
            {
                desk.Step();
                lap.Step();
                if (isThere()) return TimeSpan.FromSeconds(time);
                while (Stopwatch.GetElapsedTime(began).TotalSeconds * haste < time) Thread.Sleep(1);
            }
            return TimeSpan.FromSeconds(longest);
        }
    }

    /// <param name="server">Its address.</param>
    public static Driver Join(string server, bool isFirst)
    {
        AllScenes.Register();
        var joined = false;
        var computer = new Driver(new DriverOptions { Start = world => Open(world, joined) });
        Firebase_App.Address = server;
        computer.Close();
        // Nothing that happens by itself comes in between.
        File.WriteAllText(Path.Combine(computer.Folder, "switches.json"), """{"Enabled":true,"Settings":{"Game_Welcome":false,"Game_NewDay":false,"Game_Tutorial":false}}""");
        using (var game = RunningServer.Connect(server, Path.Combine(computer.Folder, "server.json")))
            Task.Run(() => isFirst ? game.Register("anna@example.org", "secret1", "Anna") : game.SignIn("anna@example.org", "secret1")).Wait();
        joined = true;
        computer.Begin();
        computer.StepUntil(static () => LoadGridwise.GamePlaying, 30, "the start of play");
        return computer;
    }

    private static void Open(Engine.World world, bool joined)
    {
        if (joined) world.LoadScene("Game");
    }
}
