using System.Diagnostics;
using Gridwise.Engine.Testing;
using Gridwise.PlayerServices;
using Gridwise.Rules;
using Gridwise.Save;
using Gridwise.Server.Tests.Stage;
using static Gridwise.Game.Tests.Save.SavedGame;

namespace Gridwise.Game.Tests.Save;

/// <summary>The server's disk is lost, and the publisher puts back a copy of the day before.</summary>
public sealed class SetBackTests
{
    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-setback-").FullName, address = $"http://127.0.0.1:{FreePort.Find()}";

    /// <param name="atTheDesk">How many puzzles are solved there before the laptop wakes up.</param>
    /// <param name="closes">The laptop is closed before it has asked the server anything.</param>
    [Theory, InlineData(0, false), InlineData(1, false), InlineData(4, false), InlineData(4, true)]
    public void A_game_that_stayed_open_brings_back_what_the_server_has_lost(int atTheDesk, bool closes)
    {
        var server = Start();
        using Driver desk = SavedGame.Start(), lap = SavedGame.Start(), phone = SavedGame.Start();
        foreach (var computer in new[] { desk, lap, phone }) Join(computer, computer == desk);
        Play(desk, static () => Solve(1));
        Play(lap, static () => { });
        Stop(server);
        var copy = Directory.CreateDirectory(Path.Combine(folder, "copy")).FullName;
        Copy(folder, copy);
        server = Start();

        // The phone is played once, and stays in a drawer from then on. The laptop has seen that.
        Play(phone, static () => Solve(20));
        lap.Begin();
        foreach (var puzzle in new[] { 2, 3, 4 }) Solve(puzzle);
        GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, 5, [7], -2, 5, false, true);
        GameSaveManager.instance.ShownMessage("HELLO");
        HandOn(lap);

        Stop(server);
        Copy(copy, folder);
        server = Start();
        for (var puzzle = 10; puzzle < 10 + atTheDesk; puzzle++) Play(desk, () => Solve(puzzle));
        lap.World.Enter();
        if (closes)
        {
            Solve(6);
            HandOn(lap);
        }
        else Exchange(lap);
        lap.Close();

        var solved = 5 + atTheDesk + (closes ? 1 : 0);
        foreach (var computer in new[] { desk, lap, desk, lap }) Play(computer, static () => { });
        foreach (var computer in new[] { desk, lap })
            Play(computer, () =>
            {
                Assert.Equal((600 + 50 * solved, solved), (GameSaveManager.Coins, GameSaveManager.Stats.PuzzlesCompleted));
                Assert.Equal([7], GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, 5, out _, out _, out _));
                Assert.True(GameSaveManager.HasShownMessage("HELLO"));
            });
        Stop(server);
        Directory.Delete(folder, true);
    }

    private static void Play(Driver computer, Action play)
    {
        computer.Begin();
        play();
        computer.Step();
        HandOn(computer);
        computer.AssertNoErrors();
        computer.Close();
    }

    /// <summary>As the game does every half minute.</summary>
    private static void Exchange(Driver computer)
    {
        var exchange = CloudSaveManager.Exchange();
        computer.StepUntil(() => exchange.IsCompleted, 20, "the server");
        computer.StepSeconds(2);
    }

    private Process Start() => Task.Run(() => ServerProcess.Start(address, folder)).Result;

    private void Join(Driver computer, bool isFirst)
    {
        computer.World.Enter();
        Firebase_App.Address = address;
        computer.Close();
        using var game = TestServer.Connect(address, computer.Folder, static _ => { });
        Task.Run(() => isFirst ? game.Register(SharedAccount.Email, SharedAccount.Password, "Anna") : game.SignIn(SharedAccount.Email, SharedAccount.Password)).Wait();
    }

    private static void Stop(Process server)
    {
        server.Kill();
        server.WaitForExit();
        server.Dispose();
    }

    private static void Copy(string from, string to)
    {
        foreach (var old in Directory.EnumerateFiles(to, "server.db*")) File.Delete(old);
        foreach (var file in Directory.EnumerateFiles(from, "server.db*")) File.Copy(file, Path.Combine(to, Path.GetFileName(file)));
    }
}
