using Gridwise.Engine.Testing;
using Gridwise.Player.Save;
using Gridwise.Rules;
using static Gridwise.Game.Tests.Save.SavedGame;

namespace Gridwise.Game.Tests.Save;

/// <summary>The server's disk is lost, and the publisher restores the previous day's backup.</summary>
public sealed class SetBackTests
{
    /// <param name="atTheDesk">The number of puzzles solved on the desk before the laptop is used again.</param>
    /// <param name="closes">Whether the laptop is closed before it has contacted the server.</param>
    [Theory, InlineData(0, false), InlineData(1, false), InlineData(4, false), InlineData(4, true)]
    public void A_game_that_stayed_open_brings_back_what_the_server_has_lost(int atTheDesk, bool closes)
    {
        using var account = new MortalAccount();
        using Driver desk = SavedGame.Start(),
            lap = SavedGame.Start(),
            phone = SavedGame.Start();
        foreach (var computer in new[] { desk, lap, phone })
            account.Join(computer);
        Play(desk, static () => Solve(1));
        Play(lap, static () => { });
        account.Stop();
        account.Keep();
        account.Start();

        // The phone is used once and never again. The laptop has merged its progress.
        Play(phone, static () => Solve(20));
        lap.Begin();
        foreach (var puzzle in new[] { 2, 3, 4 })
            Solve(puzzle);
        GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, 5, [7], -2, 5, false, true);
        GameSaveManager.instance.ShownMessage("HELLO");
        HandOn(lap);

        account.Stop();
        account.PutBack();
        account.Start();
        for (var puzzle = 10; puzzle < 10 + atTheDesk; puzzle++)
            Play(desk, () => Solve(puzzle));
        lap.World.Enter();
        if (closes)
        {
            Solve(6);
            HandOn(lap);
        }
        else
            Exchange(lap);
        lap.Close();

        var solved = 5 + atTheDesk + (closes ? 1 : 0);
        foreach (var computer in new[] { desk, lap, desk, lap })
            Play(computer, static () => { });
        foreach (var computer in new[] { desk, lap })
            Play(computer, () =>
            {
                Assert.Equal((600 + 50 * solved, solved), (GameSaveManager.Coins, GameSaveManager.Stats.PuzzlesCompleted));
                Assert.Equal([7], GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, 5, out _, out _, out _));
                Assert.True(GameSaveManager.HasShownMessage("HELLO"));
            });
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

    /// <summary>Exchanges values, as the game does every half minute.</summary>
    private static void Exchange(Driver computer)
    {
        var exchange = CloudSaveManager.Exchange();
        computer.StepUntil(() => exchange.IsCompleted, 20, "the server");
        computer.StepSeconds(2);
    }
}
