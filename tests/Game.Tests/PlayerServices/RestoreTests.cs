using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Game.Tests.Save;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.PlayerServices;
using Gridwise.Rules;
using Gridwise.Server.Commands;
using Gridwise.Server.Tests.Stage;
using Gridwise.Ui.Popups;
using static Gridwise.Game.Tests.Save.SavedGame;

namespace Gridwise.Game.Tests.PlayerServices;

/// <summary>The help desk restores an earlier save for a player whose save was damaged.</summary>
public abstract class RestoreTests : IDisposable
{
    private readonly SharedAccount account;
    private readonly Magazine desk = new(null, "Firebase_Database");
    private readonly Magazine lap = new(null, "Firebase_Database");

    protected RestoreTests(string? database)
    {
        account = new SharedAccount(database);
        foreach (var computer in new[] { desk, lap })
            account.Join(computer.Driver);
    }

    private static (int Coins, int Solved) Now => (GameSaveManager.Coins, GameSaveManager.Stats.PuzzlesCompleted);

    [Fact]
    public void A_spoiled_save_comes_back_on_all_computers()
    {
        using var den = new Magazine(null, "Firebase_Database");
        account.Join(den.Driver);
        Play(desk, (600, 0), static () => Solve(1, 50));
        Play(den, (650, 1), static () => { });
        Play(lap, (650, 1), static () => Solve(2, 40));
        PassDay();
        Play(desk, (690, 2), static () => Solve(3, 30));
        PassDay();
        Play(desk, (720, 3), static () =>
        {
            Spoil();
            GameSaveManager.RecordHiddenIssue(Magazine.Special, true);
        });
        Play(lap, (1, 3), static () => Solve(4, 20));

        Begin(desk, (21, 4));
        Help.Show("#feedback");
        desk.Driver.StepSeconds(1);
        desk.Driver.Type("My coins are gone!");
        desk.Driver.Press("Send letter");
        desk.Driver.StepSeconds(1);
        desk.Driver.Press("All right");
        desk.Driver.StepUntil(() => Publish(new LettersCommand()).Contains("My coins are gone!", StringComparison.Ordinal), 60, "the letter", 1);
        Assert.Matches(@"RESTORE\.B  played until .*, 720 coins, 100 tokens", Publish(new LettersCommand(), "1"));
        Publish(new AnswerCommand(), "1", "Here is your game!", "RESTORE.B;COIN.5");
        OpenGift(desk);
        // Pressing Enter too often must not replace the save.
        desk.Driver.Press(Key.Enter);
        desk.Driver.StepSeconds(1);
        desk.Driver.Press("Restore");
        desk.Driver.StepUntil(() => desk.Driver.TryFind("Restore Complete") is not null, 60, "the earlier save");
        desk.Driver.StepSeconds(0.5);
        desk.Driver.Press("All right");
        desk.Driver.StepSeconds(1);
        Assert.Equal((720, 3), Now);
        Assert.True(GameSaveManager.IsIssueHidden(Magazine.Special));
        // The other contents of the gift are added to the restored save.
        OpenGift(desk);
        desk.Driver.Press("Collect");
        desk.Driver.StepSeconds(2);
        Solve(5, 10);
        Leave(desk.Driver);

        Play(lap, (735, 4), () => Assert.Null(lap.Driver.TryFind("Open your gift")));
        Play(den, (735, 4), static () => Solve(6, 10));
        Play(lap, (745, 5), static () => Solve(7, 10));
        foreach (var computer in new[] { desk, den, lap })
            Play(computer, (755, 6), static () => { });
        Assert.Equal(3, account.Read()["Wallet"].Count(static wallet => wallet.Text is not null));
    }

    [Fact]
    public void A_save_that_both_computers_bring_back_at_once_comes_back_once()
    {
        Play(desk, (600, 0), static () =>
        {
            Solve(1, 50);
            // The card was won so long ago that the ledger has no entry for it any more.
            GameSaveManager.rewards.StoreGiftcardReward_Remote("FH.15");
        });
        PassDay();
        Play(lap, (650, 1), Spoil);
        Begin(desk, (1, 1));
        Begin(lap, (1, 1));
        Publish(new GiftCommand(), Firebase_Auth.Instance!.User!.Id, "RESTORE.A;COIN.5");
        foreach (var computer in new[] { desk, lap })
        {
            computer.Driver.World.Enter();
            OpenGift(computer);
        }
        foreach (var computer in new[] { desk, lap })
        {
            computer.Driver.World.Enter();
            computer.Driver.Press("Restore");
            computer.Driver.StepUntil(static () => LoadGridwise.GamePlaying && Now == (650, 1), 60, "the earlier save");
        }
        foreach (var computer in new[] { desk, lap })
        {
            computer.Driver.World.Enter();
            computer.Driver.StepSeconds(1);
            computer.Driver.Press("All right");
            OpenGift(computer);
        }
        // Both players click before the computers know of each other's gift.
        foreach (var computer in new[] { desk, lap })
            computer.Driver.Press("Collect");
        foreach (var computer in new[] { desk, lap })
        {
            computer.Driver.World.Enter();
            computer.Driver.StepSeconds(1);
            Leave(computer.Driver);
        }
        foreach (var computer in new[] { desk, lap, desk })
            Play(computer, (655, 1), static () => Assert.Equal("FH.15", GameSaveManager.rewards.GetAvailableSaveData()));
    }

    [Fact]
    public void Whatever_is_cut_off_or_killed_half_way_leaves_a_whole_save()
    {
        Play(desk, (600, 0), static () => Solve(1, 50));
        PassDay();
        Begin(desk, (650, 1));
        var player = Firebase_Auth.Instance!.User!.Id;
        Spoil();
        desk.Driver.StepSeconds(6);
        desk.Driver.StepUntil(() => Publish(new BackupsCommand(), player).Contains("650 coins", StringComparison.Ordinal), 60, "the earlier save", 1);
        Publish(new GiftCommand(), player, "RESTORE.A");
        account.Server.BreaksOff = "/documents/backup";
        OpenGift(desk);
        desk.Driver.Press("Restore");
        desk.Driver.StepUntil(() => desk.Driver.Words.Any(static words => words.Contains("Restore Failed!", StringComparison.Ordinal)), 60, "the end of it");
        account.Server.BreaksOff = null;
        desk.Driver.Press("Continue");
        desk.Driver.StepSeconds(1);
        Solve(2, 40);
        desk.Driver.StepSeconds(1);
        desk.Driver.Close();
        Play(desk, (41, 2), static () => { });

        foreach (var life in new[] { 1, 8, 12, 16, 20, 24, 30, 60 })
        {
            Begin(desk, (41, 2));
            OpenGift(desk);
            desk.Driver.Press("Restore");
            desk.Driver.Step(life);
            desk.Driver.Kill();
            desk.Driver.Begin();
            desk.Driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
            Assert.Contains(Now, new[] { (41, 2), (650, 1) });
            if (Now == (41, 2))
            {
                desk.Driver.Close();
                continue;
            }
            // Damage the save again.
            Spoil();
            Solve(2, 40);
            desk.Driver.StepSeconds(1);
            desk.Driver.Close();
            Publish(new GiftCommand(), player, "RESTORE.A");
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public void What_the_last_computer_had_not_heard_of_comes_back_too(bool isNew)
    {
        Play(desk, (600, 0), static () =>
        {
            Solve(1, 50);
            // The card was won so long ago that the ledger has no entry for it any more.
            GameSaveManager.rewards.StoreGiftcardReward_Remote("FH.15");
        });
        var (open, played) = isNew ? (desk, lap) : (lap, desk);
        Begin(open, (650, 1));
        // The game stays open for the rest of the day, and merges nothing while this page is shown.
        Help.Show("#feedback");
        Play(played, (650, 1), static () => Solve(2, 40));
        open.Driver.World.Enter();
        open.Driver.StepSeconds(40);
        open.Driver.Close();
        PassDay();
        Begin(desk, (690, 2));
        Spoil();
        Give("RESTORE.A");
        Restore(desk, (690, 2));
        Assert.Equal("FH.15", GameSaveManager.rewards.GetAvailableSaveData());
    }

    [Fact]
    public void A_computer_that_has_joined_before_it_could_hear_of_it_goes_back_too()
    {
        Play(desk, (600, 0), static () => Solve(1, 50));
        Play(lap, (650, 1), static () => { });
        PassDay();
        Begin(desk, (650, 1));
        Spoil();
        Give("RESTORE.A");
        OpenGift(desk);
        desk.Driver.Press("Restore");
        desk.Driver.StepUntil(static () => Now == (650, 1), 60, "the earlier save");
        account.Server.IsAway = true;
        desk.Driver.StepSeconds(2);
        desk.Driver.Close();
        account.Server.IsAway = false;
        Play(lap, (1, 1), static () => Solve(2, 10));
        using var den = new Magazine(null, "Firebase_Database");
        account.Join(den.Driver);
        Play(den, (11, 2), static () => Solve(3, 10));
        foreach (var computer in new[] { desk, lap, den, desk })
            Play(computer, (650, 1), static () => { });
    }

    [Fact]
    public void A_gift_brings_nothing_back_twice_and_what_comes_meanwhile_is_not_lost()
    {
        Play(desk, (600, 0), static () => Solve(1, 50));
        Play(lap, (650, 1), static () => { });
        PassDay();
        Begin(desk, (650, 1));
        Spoil();
        Give("RESTORE.A;COIN.5");
        Restore(desk, (650, 1));
        Spoil();
        var player = Give("RESTORE.A");
        ScreenTransitions.instance!.notices!.Show();
        desk.Driver.StepUntil(() => desk.Driver.Words.Count(static words => words == "Open your gift") == 2, 60, "both gifts");
        Restore(desk, (650, 1));
        // Only the rest of the first gift is left.
        OpenGift(desk);
        desk.Driver.Press("Collect");
        desk.Driver.StepSeconds(3);
        Leave(desk.Driver);
        Publish(new PayCommand(), player, "COIN.20");
        foreach (var computer in new[] { lap, desk })
            Play(computer, (675, 1), static () => { });
    }

    public void Dispose()
    {
        desk.Dispose();
        lap.Dispose();
        account.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Waits for the other computers' progress, plays, and closes the game.</summary>
    private static void Play(Magazine computer, (int, int) found, Action play)
    {
        Begin(computer, found);
        play();
        computer.Driver.StepSeconds(1);
        Leave(computer.Driver);
    }

    private static void Begin(Magazine computer, (int, int) found)
    {
        computer.Driver.Begin();
        computer.Driver.StepUntil(() => LoadGridwise.GamePlaying && Firebase_Auth.SignedIn && Now == found, 90, $"{found}");
        computer.Driver.StepSeconds(3);
        Assert.Equal(found, Now);
        while (PopupController.Instance!.IsVisible())
        {
            computer.Driver.Press(Key.Escape);
            computer.Driver.StepSeconds(1);
        }
    }

    private static void OpenGift(Magazine computer)
    {
        HelpshiftAssistant.Instance!.Look();
        ScreenTransitions.instance!.notices!.Show();
        computer.Driver.StepUntil(() => computer.Driver.TryFind("Open your gift") is not null, 60, "the gift");
        computer.Driver.StepSeconds(1);
        computer.Driver.Press("Open your gift");
        computer.Driver.StepSeconds(1);
    }

    /// <summary>Simulates an error in the game that takes nearly all coins.</summary>
    private static void Spoil()
    {
        Transactions.Spent_HelperUsed(Transactions.Helper.SolveCell, GameSaveManager.Coins - 1, PuzzleType.Sudoku, 1);
    }

    /// <summary>Gives a gift to the desk's player, after the server has stored the backup that it restores.</summary>
    private string Give(string gift)
    {
        var player = Firebase_Auth.Instance!.User!.Id;
        desk.Driver.StepUntil(() => Publish(new BackupsCommand(), player).Contains(gift.Split(';')[0], StringComparison.Ordinal), 60, "the earlier save", 1);
        Publish(new GiftCommand(), player, gift);
        return player;
    }

    private static void Restore(Magazine computer, (int, int) earlier)
    {
        OpenGift(computer);
        computer.Driver.Press("Restore");
        computer.Driver.StepUntil(() => computer.Driver.TryFind("Restore Complete") is not null, 60, "the earlier save");
        computer.Driver.StepSeconds(0.5);
        computer.Driver.Press("All right");
        computer.Driver.StepSeconds(1);
        Assert.Equal(earlier, Now);
    }

    private void PassDay() => account.Server.Clock.Pass(TimeSpan.FromDays(1));

    private string Publish(IServerCommand command, params string[] words) => Task.Run(() => account.Server.Run(command, words)).Result;
}

public sealed class SqliteRestoreTests() : RestoreTests(null);

public sealed class PostgresRestoreTests(PostgresCluster postgres) : RestoreTests(postgres.NewDatabase());
