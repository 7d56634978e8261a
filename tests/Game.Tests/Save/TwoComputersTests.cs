using Gridwise.Adverts;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Player.Engagement;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;
using static Gridwise.Game.Tests.Save.SavedGame;

namespace Gridwise.Game.Tests.Save;

/// <summary>Whatever is played on one of two computers is available on both, wherever they share the save.</summary>
public abstract class TwoComputersTests : IDisposable
{
    private readonly Driver desk = SavedGame.Start();
    private readonly Driver lap = SavedGame.Start();

    protected TwoComputersTests(IMeetingPlace place)
    {
        Place = place;
        foreach (var computer in new[] { desk, lap })
            place.Join(computer);
    }

    protected Driver Desk => desk;

    protected Driver Lap => lap;

    protected IMeetingPlace Place { get; }

    public void Dispose()
    {
        desk.Dispose();
        lap.Dispose();
        Place.Dispose();
        GC.SuppressFinalize(this);
    }

    [Fact]
    public void What_is_done_on_either_is_there_on_both()
    {
        Play(desk, () => Solve(1, 50));
        Assert.Equal("650 100 1 True False", Play(lap, () => Spend(30)));
        Assert.Equal("620 100 1 True False", Play(desk, () => { }));

        // Both games are open at the same time, so neither has merged the other's progress.
        desk.Begin();
        lap.Begin();
        desk.World.Enter();
        Solve(2, 40);
        desk.Step();
        lap.World.Enter();
        GameSaveManager.rewards.ActiveGiftcardReward("COIN.250");
        lap.Step();
        Leave(desk);
        Leave(lap);
        Assert.Equal("910 100 2 True True", Play(desk, () => { }));
        Assert.Equal("910 100 2 True True", Play(lap, () => { }));
    }

    [Fact]
    public void What_was_solved_alone_is_solved_on_all_and_stays_so()
    {
        using var old = SavedGame.Start();
        Solve(1, 50);
        old.StepSeconds(1);
        Place.Join(old);
        Play(old, () => { });
        Assert.Equal("650 100 1 True False", Play(lap, () => { }));

        // The desk solves a puzzle that the laptop begins later, without having merged that.
        desk.Begin();
        lap.Begin();
        desk.World.Enter();
        Solve(2, 40);
        desk.Step();
        lap.World.Enter();
        GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, 2, [1], -1, 5, false, true);
        Leave(desk);
        Leave(lap);
        Assert.EndsWith(" True True", Play(desk, () => { }));
        Assert.EndsWith(" True True", Play(lap, () => { }));
        Assert.EndsWith(" True True", Play(desk, () => { }));
    }

    [Fact]
    public void What_is_hidden_or_brought_back_on_one_is_so_on_both()
    {
        foreach (var (computer, hides) in new[] { (desk, true), (lap, true), (desk, false), (lap, false), (desk, false), (lap, true), (desk, true) })
        {
            Play(computer, () =>
            {
                GameSaveManager.RecordHiddenIssue(7, hides);
                GameSaveManager.RecordHiddenPuzzle(PuzzleType.Sudoku, 1, hides);
            });
            foreach (var other in new[] { lap, desk })
                Play(other, () => Assert.Equal((hides, hides), (GameSaveManager.IsIssueHidden(7), GameSaveManager.IsPuzzleHidden(PuzzleType.Sudoku, 1))));
        }
    }

    [Fact]
    public void A_puzzle_that_is_only_opened_elsewhere_keeps_what_was_done_on_it()
    {
        desk.Begin();
        lap.Begin();
        desk.World.Enter();
        GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, 2, [7], -3, 5, false, true);
        Leave(desk);
        lap.World.Enter();
        GameSaveManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, 2, PuzzleDifficulty.NotSpecified);
        Leave(lap);
        foreach (var computer in new[] { desk, lap, desk })
            Play(computer, static () => Assert.Equal([7], GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, 2, out _, out _, out _)));
    }

    /// <summary>The ledger keeps ten days. Entries that one computer has dropped must not be merged again from the other.</summary>
    [Fact]
    public void Nothing_is_paid_twice_in_weeks_of_taking_turns()
    {
        var (coins, tokens) = (600, 100);
        for (var day = 0; day < 25; day++)
        {
            foreach (var computer in day % 4 == 3 ? new[] { lap, desk } : [desk])
            {
                computer.Begin(new DateTime(2026, 10, 14, 9, 0, 0).AddDays(day));
                computer.StepSeconds(2);
                Assert.Equal((coins, tokens), (GameSaveManager.Coins, GameSaveManager.Tokens));
                Solve(day * 2 + (computer == lap ? 1 : 2), 90);
                coins += 90;
                // Replay the same puzzle each time.
                Transactions.Spent_PuzzleReplayed(2, PuzzleType.Sudoku, 1);
                tokens -= 2;
                computer.Step();
                Leave(computer);
            }
        }
    }

    /// <summary>By then, neither ledger includes the day on which both were last connected.</summary>
    [Fact]
    public void A_computer_that_slept_for_weeks_has_everything_when_it_wakes()
    {
        Play(lap, static () => GameSaveManager.rewards.StoreGiftcardReward("TOKEN.30"));
        for (var day = 1; day <= 20; day++)
        {
            desk.Begin(new DateTime(2026, 10, 14, 9, 0, 0).AddDays(day));
            desk.StepSeconds(2);
            Solve(day, 90);
            if (day == 1)
                GameSaveManager.rewards.ActiveGiftcardReward("TOKEN.30");
            if (day == 2)
                GameSaveManager.rewards.StoreGiftcardReward("FH.15");
            desk.Step();
            Leave(desk);
        }
        Assert.Equal("2400 130 20 True True", Play(lap, static () => Assert.Equal("FH.15", GameSaveManager.rewards.GetAvailableSaveData())));
    }

    [Fact]
    public void A_new_computer_brings_what_it_has_earned_to_a_purse_of_years()
    {
        Play(desk, static () =>
        {
            GameSaveManager.UpdateCurrency_Remote(5000, 300);
            GameSaveManager.rewards.StoreGiftcardReward("COIN.500");
            GameSaveManager.tasks.Remove(new Tasks.Task());
        });
        using var young = SavedGame.Start();
        Solve(1, 50);
        GameSaveManager.rewards.StoreGiftcardReward("FH.15");
        young.StepSeconds(1);
        Place.Join(young);
        foreach (var computer in new[] { young, desk })
        {
            Assert.Equal(
                "5050 300 1 True False",
                Play(computer, static () =>
                    Assert.Equal(
                        ("FH.15;COIN.500", Tasks.totalTasksToGetAPrize - 1),
                        (GameSaveManager.rewards.GetAvailableSaveData(), GameSaveManager.tasks.tasksRemainingBeforePrize)
                    )
                )
            );
        }
    }

    /// <summary>Each computer starts a boost before merging the other's.</summary>
    [Fact]
    public void No_boost_ends_because_another_begins_elsewhere()
    {
        desk.Begin();
        lap.Begin();
        desk.World.Enter();
        GameSaveManager.rewards.ActiveGiftcardReward("DR.30");
        GameSaveManager.rewards.ActiveGiftcardReward("FH.30");
        Leave(desk);
        lap.World.Enter();
        GameSaveManager.rewards.ActiveGiftcardReward("FH.15");
        Leave(lap);
        foreach (var computer in new[] { desk, lap })
            Play(computer, static () =>
                Assert.Equal(
                    (30, 30),
                    (
                        MathF.Ceiling(GameSaveManager.rewards.MinutesLeft(BonusCard.DoubleRewards)),
                        MathF.Ceiling(GameSaveManager.rewards.MinutesLeft(BonusCard.FreeHelpers))
                    )
                )
            );
    }

    [Fact]
    public void Cards_and_suggestions_of_both_count_once()
    {
        Play(desk, static () => GameSaveManager.rewards.StoreGiftcardReward("COIN.250"));
        Play(lap, static () => { });
        desk.Begin();
        lap.Begin();
        desk.World.Enter();
        GameSaveManager.rewards.StoreGiftcardReward("FH.15", "gift17");
        GameSaveManager.tasks.Remove(new Tasks.Task());
        Transactions.Awarded_PuzzleCompleted(50, 0, 1, PuzzleType.Sudoku, 1, 0);
        Leave(desk);
        lap.World.Enter();
        GameSaveManager.rewards.ActiveGiftcardReward("COIN.250");
        // The same gift was collected on both.
        GameSaveManager.rewards.StoreGiftcardReward("FH.15", "gift17");
        Leave(lap);
        foreach (var computer in new[] { desk, lap, desk })
            Play(computer, static () =>
                Assert.Equal(
                    ("FH.15", Tasks.totalTasksToGetAPrize - 1),
                    (GameSaveManager.rewards.GetAvailableSaveData(), GameSaveManager.tasks.tasksRemainingBeforePrize)
                )
            );
    }

    [Fact]
    public void A_card_that_is_used_on_both_pays_once()
    {
        Play(desk, static () =>
        {
            GameSaveManager.rewards.StoreGiftcardReward("COIN.250", "gift17");
            GameSaveManager.rewards.StoreGiftcardReward("COIN.250", "gift18");
        });
        Play(lap, static () => { });
        desk.Begin();
        lap.Begin();
        foreach (var computer in new[] { desk, lap })
        {
            computer.World.Enter();
            GameSaveManager.rewards.ActiveGiftcardReward("COIN.250");
        }
        Leave(desk);
        Leave(lap);
        Play(lap, static () => GameSaveManager.rewards.ActiveGiftcardReward("COIN.250"));
        foreach (var computer in new[] { desk, lap })
            Assert.Equal("1100 100 0 False False", Play(computer, static () => Assert.Empty(GameSaveManager.rewards.GetAvailableSaveData())));
    }

    [Fact]
    public void A_word_that_is_found_on_both_pays_once()
    {
        desk.Begin();
        lap.Begin();
        Find(desk, 1, 2);
        Find(lap, 2, 3);
        Leave(desk);
        Leave(lap);
        foreach (var computer in new[] { desk, lap, desk })
            Assert.StartsWith("615 ", Play(computer, () => Find(computer, 1, 3)));

        static void Find(Driver computer, params int[] words)
        {
            computer.World.Enter();
            foreach (var word in words)
                Transactions.Awarded_PuzzleReward(5, 0, PuzzleType.Wordsearch, 7, word, false);
            computer.Step();
        }
    }

    [Fact]
    public void A_copied_data_folder_is_another_computer()
    {
        Play(desk, () => Solve(1, 50));
        var folder = Directory.CreateTempSubdirectory("gridwise-copied-").FullName;
        foreach (var file in Directory.EnumerateFiles(desk.Folder))
            File.Copy(file, Path.Combine(folder, Path.GetFileName(file)));
        using (var copy = SavedGame.Start(folder))
        {
            desk.Begin();
            desk.World.Enter();
            Solve(2, 40);
            Leave(desk);
            copy.World.Enter();
            Solve(3, 40);
            Leave(copy);
            Play(desk, () => Assert.True(GameSaveManager.instance!.RetreiveCompleted(PuzzleType.Sudoku, 3, out _, out _)));
            Assert.EndsWith(" True True", Play(copy, () => { }));
        }
        Directory.Delete(folder, true);
    }

    /// <summary>The other computer has recorded that the puzzle was hidden.
    /// This one loses its connection before it has merged that, or sent its own change.</summary>
    [Fact]
    public void What_was_brought_back_before_a_power_cut_stays_so()
    {
        Play(desk, static () => GameSaveManager.RecordHiddenPuzzle(PuzzleType.Sudoku, 1, true));
        lap.Begin();
        desk.Begin();
        GameSaveManager.RecordHiddenPuzzle(PuzzleType.Sudoku, 1, false);
        GameSaveManager.instance!.performSaveSettings();
        desk.World.Preferences.Finish();
        desk.Kill();
        lap.World.Enter();
        Assert.True(GameSaveManager.IsPuzzleHidden(PuzzleType.Sudoku, 1));
        GameSaveManager.RecordHiddenPuzzle(PuzzleType.Sudoku, 2, true);
        Leave(lap);
        foreach (var computer in new[] { desk, lap, desk })
            Play(computer, static () =>
                Assert.Equal((false, true), (GameSaveManager.IsPuzzleHidden(PuzzleType.Sudoku, 1), GameSaveManager.IsPuzzleHidden(PuzzleType.Sudoku, 2)))
            );
    }

    [Fact]
    public void A_power_cut_costs_no_more_than_without_sharing()
    {
        Play(desk, static () => Solve(1, 50));
        Play(lap, static () => { });
        desk.Begin();
        Solve(2, 40);
        GameSaveManager.rewards.StoreGiftcardReward("COIN.250");
        GameSaveManager.InkColor_Index = 3;
        GameSaveManager.instance!.SaveUserSettings();
        desk.StepSeconds(5);
        desk.World.Preferences.Finish();
        desk.Kill();
        desk.Begin();
        Assert.Equal(("COIN.250", 3), (GameSaveManager.rewards.GetAwardedGiftCards(0), GameSaveManager.InkColor_Index));
        // Values that were saved but not sent are sent at the next start.
        Leave(desk);
        Assert.Equal("690 100 2 True True", Play(lap, static () => { }));
    }

    [Theory]
    [InlineData(true, 900, "TOKEN.30")]
    [InlineData(false, 5000, "COIN.500")]
    public void Purses_that_cannot_both_be_right_are_left_to_the_player(bool keepsLap, int coins, string card)
    {
        lap.Begin();
        Play(desk, () =>
        {
            GameSaveManager.UpdateCurrency_Remote(5000, 100);
            GameSaveManager.rewards.StoreGiftcardReward("COIN.500");
        });
        lap.World.Enter();
        GameSaveManager.UpdateCurrency_Remote(900, 100);
        GameSaveManager.rewards.StoreGiftcardReward("TOKEN.30");
        Leave(lap);
        Play(lap, () => Spend(1));
        lap.Begin();
        Assert.True(GameSaveManager.instance!.AwaitsChoice);
        Assert.Equal((5000, 100), GameSaveManager.instance.SharedPurse);
        Spend(1);
        lap.StepSeconds(10);
        Leave(lap);
        lap.Begin();
        GameSaveManager.instance!.ChooseSave(keepsLap);
        Assert.Equal(card, GameSaveManager.rewards.GetAvailableSaveData());
        Leave(lap);
        Assert.StartsWith($"{coins} ", Play(lap, () => Spend(5)));
        Assert.StartsWith($"{coins - 5} ", Play(lap, () => { }));
    }

    /// <summary>The player is asked once on each computer, and not again whenever the other one was used.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_player_who_keeps_his_save_here_shares_it_only_with_whom_goes_on_with_it(bool lapKeepsItsOwn)
    {
        lap.Begin();
        Play(desk, static () => Earn(5000));
        lap.World.Enter();
        Earn(900);
        Leave(lap);
        foreach (var (computer, keepsOwn) in new[] { (desk, true), (lap, lapKeepsItsOwn) })
            Play(computer, () =>
            {
                Assert.True(GameSaveManager.instance!.AwaitsChoice);
                GameSaveManager.instance.ChooseSave(keepsOwn);
            });
        for (var day = 1; day <= 3; day++)
        {
            Assert.StartsWith($"{(lapKeepsItsOwn ? 890 + 10 * day : 4970 + 30 * day)} 100 ", Play(lap, () => Solve(10 + day, 10)));
            Assert.StartsWith($"{(lapKeepsItsOwn ? 4980 + 20 * day : 4980 + 30 * day)} 100 ", Play(desk, () => Solve(20 + day, 20)));
        }

        static void Earn(int coins)
        {
            Solve(coins, 0);
            GameSaveManager.UpdateCurrency_Remote(coins, 100);
        }
    }

    /// <summary>Which of two values is newer must not depend on the computers' clocks.</summary>
    [Fact]
    public void A_computer_whose_clock_is_ahead_does_not_have_the_last_word()
    {
        Play(desk, static () => GameSaveManager.InkColor_Index = 3);
        Place.MoveClockAhead();
        Play(lap, static () => GameSaveManager.InkColor_Index = 4);
        Play(desk, static () => Assert.Equal(4, GameSaveManager.InkColor_Index));
        Play(lap, static () => GameSaveManager.InkColor_Index = 2);
        Play(desk, static () => Assert.Equal(2, GameSaveManager.InkColor_Index));
    }

    [Fact]
    public void Shows_of_a_day_add_up_and_one_wrong_clock_uses_up_nobody_elses()
    {
        foreach (var computer in new[] { desk, lap })
        {
            computer.Begin();
            computer.World.Show(new Node("Shows")).Add<VideoAds>();
        }
        Watch(desk, 3);
        Watch(lap, 4);
        Watch(desk, 1);
        Assert.Equal((2, 8), (VideoAds.Instance!.ShowsLeft, VideoAds.Instance.TimesShown));
        lap.World.Clock.Date = new DateTime(2031, 1, 1);
        Watch(lap, 9);
        Watch(desk, 0);
        Assert.Equal((6, 17), (VideoAds.Instance.ShowsLeft, VideoAds.Instance.TimesShown));

        static void Watch(Driver computer, int shows)
        {
            computer.World.Enter();
            for (var show = 0; show < shows; show++)
                VideoAds.Instance!.Count(ShowEnd.Seen);
            // A new computer first merges the existing values, and sends its own with the next exchange.
            for (var look = 0; look < 2; look++)
            {
                GameSaveManager.instance!.performSaveSettings();
                var meeting = CloudSaveManager.Exchange();
                computer.StepUntil(() => meeting.IsCompleted, 10, "the other's news");
                GameSaveManager.instance.LoadFromCloud();
            }
            computer.AssertNoErrors();
        }
    }

    /// <summary>Starts the game, plays and closes it. Returns the state at the start.</summary>
    protected static string Play(Driver computer, Action play)
    {
        computer.Begin();
        var saves = GameSaveManager.instance!;
        var found =
            $"{GameSaveManager.Coins} {GameSaveManager.Tokens} {GameSaveManager.Stats.PuzzlesCompleted} "
            + $"{saves.RetreiveCompleted(PuzzleType.Sudoku, 1, out _, out _)} {saves.RetreiveCompleted(PuzzleType.Sudoku, 2, out _, out _)}";
        play();
        computer.Step();
        HandOn(computer);
        computer.AssertNoErrors();
        computer.Close();
        return found;
    }

    protected static void Spend(int coins)
    {
        Transactions.Spent_HelperUsed(Transactions.Helper.SolveCell, coins, PuzzleType.Sudoku, 3);
    }
}
