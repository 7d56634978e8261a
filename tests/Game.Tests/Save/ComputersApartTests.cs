using System.Text.Json;
using System.Text.Json.Nodes;
using Gridwise.Engine.Testing;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using static Gridwise.Game.Tests.Save.SavedGame;

namespace Gridwise.Game.Tests.Save;

/// <summary>Two of a player's computers have no connection for a while. Afterwards, everything done on either of them must count once.</summary>
public sealed class ComputersApartTests : IDisposable
{
    private static readonly DateTime FirstDay = new(2026, 10, 14, 9, 0, 0);

    private readonly string shared = Directory.CreateTempSubdirectory("gridwise-shared-").FullName;
    private readonly Driver desk = SavedGame.Start();
    private readonly Driver lap = SavedGame.Start();

    private string Away => shared + ".away";

    public void Dispose()
    {
        desk.Dispose();
        lap.Dispose();
        Directory.Delete(shared, true);
    }

    [Theory]
    [InlineData(9, 2)]
    [InlineData(14, 2)]
    [InlineData(30, 3)]
    public void Weeks_apart_cost_neither_a_coin(int days, int puzzles)
    {
        Meet();
        LoseSight();
        for (var day = 1; day <= days; day++)
        {
            foreach (var computer in new[] { desk, lap })
            {
                Play(computer, day, () =>
                {
                    for (var i = 0; i < puzzles; i++)
                        Solve((day * puzzles + i) * 2 + (computer == desk ? 0 : 1));
                    // A puzzle solved on both computers counts once.
                    Solve(10_000 + day);
                });
            }
        }
        FindAgain();
        foreach (var computer in new[] { desk, lap, desk })
            Play(computer, days + 1, () => Assert.False(GameSaveManager.instance!.AwaitsChoice));
        var solved = days * (2 * puzzles + 1);
        foreach (var computer in new[] { desk, lap })
            Play(computer, days + 2, () => Assert.Equal((600 + 50 * solved, solved), (GameSaveManager.Coins, GameSaveManager.Stats.PuzzlesCompleted)));
        Play(desk, days + 3, static () => { });
        // After both computers have merged everything, the ledger only keeps ten days again.
        Assert.Equal(
            Transactions.MaxHistoryLengthInDays,
            Look(desk, days + 4, static () => Transactions.local_transaction_list.Count(static line => line.StartsWith("nD;", StringComparison.Ordinal)))
        );
    }

    [Fact]
    public void A_card_used_right_before_a_power_cut_does_not_come_back()
    {
        Meet();
        Play(desk, 1, static () => GameSaveManager.rewards.StoreGiftcardReward("COIN.250"));
        Begin(lap, 1);
        GameSaveManager.rewards.ActiveGiftcardReward("COIN.250");
        lap.StepSeconds(5);
        lap.World.Preferences.Finish();
        lap.Kill();
        Play(desk, 2, static () => Solve(1));
        foreach (var computer in new[] { lap, desk })
            Assert.Equal((900, ""), Look(computer, 3, static () => (GameSaveManager.Coins, GameSaveManager.rewards.GetAvailableSaveData())));
    }

    /// <summary>The list of cards is the same as before.</summary>
    [Fact]
    public void A_card_won_after_an_equal_one_was_used_stays()
    {
        Meet();
        Play(desk, 1, static () => GameSaveManager.rewards.StoreGiftcardReward("COIN.250"));
        Play(lap, 1, static () => { });
        LoseSight();
        Play(lap, 2, static () =>
        {
            GameSaveManager.rewards.ActiveGiftcardReward("COIN.250");
            GameSaveManager.rewards.StoreGiftcardReward("COIN.250");
        });
        FindAgain();
        Play(desk, 2, static () => GameSaveManager.rewards.ActiveGiftcardReward("COIN.250"));
        foreach (var computer in new[] { lap, desk, lap })
            Assert.Equal((850, "COIN.250"), Look(computer, 3, static () => (GameSaveManager.Coins, GameSaveManager.rewards.GetAvailableSaveData())));
    }

    [Fact]
    public void Equal_cards_that_both_hold_when_they_first_meet_both_stay()
    {
        foreach (var computer in new[] { desk, lap })
        {
            computer.World.Enter();
            Solve(1);
            GameSaveManager.rewards.StoreGiftcardReward("COIN.250");
            GameSaveManager.rewards.StoreGiftcardReward("FH.15", "gift17");
            // In reality, two computers never do this at the same moment.
            lap.World.Clock.Date = FirstDay.AddHours(1);
        }
        Meet();
        foreach (var computer in new[] { desk, lap, desk })
            Assert.Equal(
                (650, "COIN.250,COIN.250,FH.15"),
                Look(computer, 1, static () => (GameSaveManager.Coins, string.Join(',', GameSaveManager.rewards.GetAvailableSaveData().Split(';').Order())))
            );
    }

    /// <summary>The drive may have a new letter, or the player had turned sharing off for a while.</summary>
    [Fact]
    public void Who_comes_back_to_the_shared_folder_after_weeks_finds_no_stranger_there()
    {
        desk.World.Enter();
        CloudSaveManager.SharedFolder = shared;
        desk.Close();
        Play(desk, 0, static () => GameSaveManager.rewards.StoreGiftcardReward("COIN.250"));
        var file = Directory.GetFiles(shared).Single();
        LoseSight();
        for (var day = 1; day <= 15; day++)
        {
            Play(desk, day, () =>
            {
                if (day == 1)
                    GameSaveManager.rewards.ActiveGiftcardReward("COIN.250");
                if (day == 1)
                    CloudSaveManager.SharedFolder = "";
                Solve(day);
                if (day == 15)
                    CloudSaveManager.SharedFolder = Away;
            });
        }
        Assert.Equal(
            (1600, "", false),
            Look(desk, 16, static () => (GameSaveManager.Coins, GameSaveManager.rewards.GetAvailableSaveData(), GameSaveManager.instance!.AwaitsChoice))
        );
        FindAgain();
        Assert.Equal(file, Directory.GetFiles(shared).Single());
    }

    /// <summary>The drive only becomes available after the player has begun on the new computer.</summary>
    [Fact]
    public void A_save_that_comes_late_to_a_new_computer_joins_what_was_begun_there()
    {
        desk.World.Enter();
        CloudSaveManager.SharedFolder = shared;
        desk.Close();
        Play(desk, 0, static () =>
        {
            GameSaveManager.InkColor_Index = 3;
            GameSaveManager.UpdateCurrency_Remote(5000, 300);
            GameSaveManager.rewards.StoreGiftcardReward("COIN.500");
        });
        LoseSight();
        lap.World.Enter();
        CloudSaveManager.SharedFolder = shared;
        lap.Close();
        Begin(lap, 1);
        Solve(1);
        FindAgain();
        lap.StepSeconds(35);
        Leave(lap);
        foreach (var computer in new[] { desk, lap, desk })
            Assert.Equal(
                (5050, "COIN.500", 3),
                Look(computer, 2, static () => (GameSaveManager.Coins, GameSaveManager.rewards.GetAvailableSaveData(), GameSaveManager.InkColor_Index))
            );
    }

    /// <summary>Earlier versions didn't store when a value was written, or on which computer a ledger entry was made.</summary>
    [Fact]
    public void Computers_that_shared_with_an_earlier_version_go_on_as_they_were()
    {
        Meet();
        Play(desk, 1, static () => Solve(1));
        Play(lap, 1, static () => Solve(2));
        foreach (var computer in new[] { desk, lap })
        {
            Begin(computer, 1);
            HandOn(computer);
            var preferences = computer.World.Preferences;
            var books = JsonSerializer.Deserialize<Dictionary<string, long>>(preferences.GetString("SharedSaveSeen"))!;
            var before = books
                .Where(static entry => !entry.Key.Contains('.') || entry.Key.StartsWith("taken.", StringComparison.Ordinal))
                .ToDictionary(static entry => entry.Key + ".save.json", static entry => entry.Value);
            before[CloudSaveManager.ComputerName + ".save.json"] = books
                .Where(static entry => entry.Key.StartsWith("written.", StringComparison.Ordinal))
                .Max(static entry => entry.Value);
            preferences.SetString("SharedSaveSeen", JsonSerializer.Serialize(before));
            preferences.Delete("default..qvxl.transactions.origins");
            preferences.Save();
            preferences.Finish();
            computer.Kill();
        }
        foreach (var file in Directory.GetFiles(shared))
        {
            var values = JsonNode.Parse(File.ReadAllText(file))!.AsObject();
            foreach (var key in new[] { "runs", "computer", "qvxl.transactions.origins" })
                values.Remove(key);
            File.WriteAllText(file, values.ToJsonString());
        }
        Play(desk, 2, static () => Solve(3));
        Play(lap, 2, static () => Solve(4));
        foreach (var computer in new[] { desk, lap })
            Assert.Equal((800, 4), Look(computer, 3, static () => (GameSaveManager.Coins, GameSaveManager.Stats.PuzzlesCompleted)));
        Assert.Equal(2, Directory.GetFiles(shared).Length);
    }

    /// <summary>Merging a value from another computer doesn't count as changing it.</summary>
    [Fact]
    public void The_latest_ink_holds_though_another_computer_hears_of_an_older_one_later()
    {
        Meet();
        Play(lap, 1, static () => GameSaveManager.InkColor_Index = 3);
        LoseSight();
        Play(lap, 2, static () => GameSaveManager.InkColor_Index = 4);
        FindAgain();
        Assert.Equal(3, Look(desk, 3, static () => GameSaveManager.InkColor_Index));
        Play(lap, 4, static () => { });
        foreach (var computer in new[] { desk, lap })
            Assert.Equal(4, Look(computer, 4, static () => GameSaveManager.InkColor_Index));
    }

    [Fact]
    public void A_ruined_save_and_an_evening_out_of_reach_cost_nothing()
    {
        Meet();
        Play(desk, 1, static () => Solve(1));
        Play(desk, 2, static () =>
        {
            for (var puzzle = 2; puzzle < 6; puzzle++)
                Solve(puzzle);
        });
        File.WriteAllBytes(Path.Combine(desk.Folder, "preferences.json"), new byte[100]);
        LoseSight();
        // At this start, there is an error to report.
        Begin(desk, 3);
        Solve(6);
        desk.StepSeconds(1);
        desk.Close();
        FindAgain();
        foreach (var computer in new[] { desk, lap, desk, lap })
            Assert.Equal((900, 6), Look(computer, 4, static () => (GameSaveManager.Coins, GameSaveManager.Stats.PuzzlesCompleted)));
    }

    /// <summary>Two computers without a connection took the same gift and used its card. Then each won an equal card.</summary>
    [Fact]
    public void A_gift_used_on_both_takes_no_other_card_along()
    {
        foreach (var computer in new[] { desk, lap })
        {
            computer.Close();
            Play(computer, 1, () =>
            {
                GameSaveManager.rewards.StoreGiftcardReward("COIN.250", "gift17");
                GameSaveManager.rewards.ActiveGiftcardReward("COIN.250");
                computer.StepSeconds(computer == lap ? 3 : 1);
                GameSaveManager.rewards.StoreGiftcardReward("COIN.250");
            });
            Begin(computer, 1);
        }
        Meet();
        foreach (var computer in new[] { desk, lap })
            Assert.Equal((850, "COIN.250;COIN.250"), Look(computer, 2, static () => (GameSaveManager.Coins, GameSaveManager.rewards.GetAvailableSaveData())));
    }

    /// <summary>The clock was set back, so that the same day came twice.</summary>
    [Fact]
    public void A_day_rewarded_twice_on_one_computer_ends_no_meeting()
    {
        Meet();
        LoseSight();
        Play(desk, 1, static () => Transactions.Awarded_Daily(0, 10));
        Play(lap, 1, static () =>
        {
            Transactions.Awarded_Daily(0, 20);
            Transactions.Awarded_Daily(0, 30);
        });
        FindAgain();
        foreach (var computer in new[] { desk, lap, desk })
            Play(computer, 2, static () => { });
        Assert.Equal(Look(desk, 3, static () => GameSaveManager.Tokens), Look(lap, 3, static () => GameSaveManager.Tokens));
    }

    private void Meet()
    {
        foreach (var computer in new[] { desk, lap })
        {
            computer.World.Enter();
            CloudSaveManager.SharedFolder = shared;
            computer.Close();
        }
        foreach (var computer in new[] { desk, lap, desk })
            Play(computer, 0, static () => { });
    }

    private void LoseSight()
    {
        Directory.Move(shared, Away);
        File.WriteAllText(shared, "");
    }

    private void FindAgain()
    {
        File.Delete(shared);
        Directory.Move(Away, shared);
    }

    private static void Begin(Driver computer, int day)
    {
        computer.Begin(FirstDay.AddDays(day));
        computer.StepSeconds(2);
    }

    private static void Play(Driver computer, int day, Action play) => Look(computer, day, () =>
        {
            play();
            return true;
        });

    private static T Look<T>(Driver computer, int day, Func<T> look)
    {
        Begin(computer, day);
        var seen = look();
        computer.StepSeconds(1);
        HandOn(computer);
        computer.AssertNoErrors();
        computer.Close();
        return seen;
    }
}
