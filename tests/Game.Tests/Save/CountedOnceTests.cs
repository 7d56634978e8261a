using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;
using Gridwise.Wallet;
using static Gridwise.Game.Tests.Save.SavedGame;

namespace Gridwise.Game.Tests.Save;

/// <summary>After weeks, a data folder is restored or copied, or a computer is added.
/// By then, the ledgers have dropped the entries that would tell what was already counted.</summary>
public sealed class CountedOnceTests : IDisposable
{
    private const string Card = "COIN.250";

    private readonly SharedFolder place = new();
    private readonly string backup = Directory.CreateTempSubdirectory("gridwise-backup-").FullName;
    private readonly Driver laptop = SavedGame.Start();
    private readonly Driver desk = SavedGame.Start();
    private readonly Driver third = SavedGame.Start();
    private DateTime today = new(2026, 10, 14, 9, 0, 0);
    private int puzzle;
    private int coins = 600;

    public CountedOnceTests()
    {
        foreach (var computer in new[] { laptop, desk, third })
            computer.Close();
    }

    public void Dispose()
    {
        foreach (var computer in new[] { laptop, desk, third })
            computer.Dispose();
        place.Dispose();
        Directory.Delete(backup, true);
    }

    /// <param name="before">The number of days played before the backup.</param>
    /// <param name="after">What the laptop does after the backup, and loses when that is restored.</param>
    /// <param name="days">How many days it does that.</param>
    /// <param name="alone">Whether the restored laptop is used once before it is connected to the desk again.</param>
    [Theory]
    [InlineData(0, "solve", 1, false)]
    [InlineData(0, "use the card", 1, false)]
    [InlineData(14, "solve", 1, true)]
    [InlineData(14, "solve", 60, true)]
    [InlineData(14, "use the card", 1, true)]
    public void An_evening_before_the_backup_that_is_put_back(int before, string after, int days, bool alone)
    {
        Meet(laptop, desk);
        for (var day = 0; day < before; day++)
            Play(laptop, SolveNext);
        Play(laptop, () =>
        {
            for (var i = 0; i < 3; i++)
                SolveNext();
            BeHelped();
            BeHelped();
            WinCard();
        });
        Copy(laptop.Folder, backup);
        for (var day = 0; day < days; day++)
            Play(laptop, after == "solve" ? SolveNext : static () => GameSaveManager.rewards.ActiveGiftcardReward(Card));
        for (var day = 0; day < 11; day++)
            Play(desk, SolveNext);
        Copy(backup, laptop.Folder);
        if (alone)
            PlayAlone(laptop, SolveNext);
        AssertEven(laptop, desk);
    }

    [Fact]
    public void An_old_computer_that_is_opened_after_two_weeks_with_its_copy()
    {
        Meet(laptop, desk);
        for (var day = 0; day < 3; day++)
        {
            Play(desk, SolveNext);
            Play(laptop, SolveNext);
            Play(laptop, BeHelped);
        }
        Copy(laptop.Folder, third.Folder);
        PlayAlone(laptop, static () => { });
        for (var day = 0; day < 14; day++)
        {
            Play(third, SolveNext);
            Play(desk, BeHelped);
        }
        AssertEven(laptop, desk, third);
    }

    /// <summary>An old backup is restored, the game goes back to an earlier version for one evening, and then the shared folder is lost.
    /// Only what was saved on that evening still tells what the laptop did after the backup.</summary>
    [Fact]
    public void An_evening_after_the_backup_that_only_an_earlier_version_has_merged()
    {
        // The desk keeps its entries for the third computer.
        Meet(laptop, desk, third);
        Copy(laptop.Folder, backup);
        for (var day = 0; day < 3; day++)
            Play(laptop, BeHelped);
        Play(desk, SolveNext);
        EmptyFolder();
        for (var day = 0; day < 11; day++)
            Play(desk, SolveNext);
        Copy(backup, laptop.Folder);
        SetVersion(GameSaveManager.SaveSettingsVersion + 1);
        Play(laptop, SolveNext);
        SetVersion(GameSaveManager.SaveSettingsVersion);
        EmptyFolder();
        Play(laptop, SolveNext);
        AssertEven(laptop, desk, third);

        void EmptyFolder()
        {
            foreach (var file in Directory.EnumerateFiles(place.Path))
                File.Delete(file);
        }

        void SetVersion(int version)
        {
            using var log = new Log(backup);
            var saved = new Preferences(Path.Combine(laptop.Folder, "preferences.json"), log);
            saved.SetInt($"{SaveOwners.First}.{SaveKeys.Version}", version);
            saved.Save();
            saved.Finish();
        }
    }

    [Fact]
    public void Money_that_two_computers_have_both_spent()
    {
        Meet(laptop, desk);
        for (var i = 0; i < 12; i++)
        {
            Play(desk, SolveNext);
            Play(laptop, static () => { });
        }
        PlayAlone(laptop, () => Spend(900));
        PlayAlone(desk, () => Spend(900));
        Play(laptop, static () => { });
        // Together, the computers have spent 600 coins too many. The player doesn't have to pay these back. The desk notices that while it has no connection.
        coins = 0;
        Play(desk, () =>
        {
            place.Move(away: true);
            SolveNext();
        });
        place.Move(away: false);
        Play(laptop, SolveNext);
        AssertEven(desk, laptop);

        void Spend(int price) => Assert.True(Transactions.Spent_SpeedPlaySelected(price, PuzzleType.Sudoku, ++puzzle + 1000));
    }

    [Fact]
    public void What_a_computer_has_done_alone_that_joins_late()
    {
        foreach (var computer in new[] { laptop, desk })
            PlayAlone(computer, static () =>
            {
                for (var id = 101; id <= 103; id++)
                {
                    Assert.True(Transactions.Spent_HelperUsed(Transactions.Helper.SolveCell, 20, PuzzleType.Sudoku, id));
                    Assert.True(Transactions.Awarded_PuzzleReward(2, 0, PuzzleType.Sudoku, id, word: 1, again: false));
                    Solve(id);
                }
                Gifts.Pay("welcome", [], 100);
                Transactions.Awarded_Achievement(30, 0, PuzzleType.Sudoku, level: 1);
            });
        coins += 3 * (50 - 20 + 2) + 100 + 30;
        Meet(laptop, third);
        for (var day = 0; day < 14; day++)
            Play(day % 2 == 0 ? laptop : third, SolveNext);
        Meet(desk);
        AssertEven(laptop, desk, third);
    }

    /// <summary>Afterwards, one computer's balance is the same as before, so the other one seems to know it already.</summary>
    [Fact]
    public void A_card_that_both_have_used_and_one_has_spent()
    {
        Meet(laptop, desk);
        Play(laptop, static () => GameSaveManager.rewards.StoreGiftcardReward(Card));
        Play(desk, static () => { });
        PlayAlone(desk, static () => GameSaveManager.rewards.ActiveGiftcardReward(Card));
        PlayAlone(laptop, static () =>
        {
            GameSaveManager.rewards.ActiveGiftcardReward(Card);
            Assert.True(Transactions.Spent_SpeedPlaySelected(250, PuzzleType.Sudoku, 1));
        });
        AssertEven(desk, laptop);
    }

    /// <summary>The restored ledger still has the entry for winning the first card, which the desk has dropped since.</summary>
    [Fact]
    public void A_card_like_one_that_was_used_after_the_backup()
    {
        Meet(laptop, desk);
        Play(laptop, WinCard);
        Copy(laptop.Folder, backup);
        Play(laptop, static () => GameSaveManager.rewards.ActiveGiftcardReward(Card));
        for (var day = 0; day < 12; day++)
            Play(desk, SolveNext);
        Copy(backup, laptop.Folder);
        AssertEven(laptop, desk);
        PlayAlone(laptop, () =>
        {
            WinCard();
            GameSaveManager.rewards.ActiveGiftcardReward(Card);
        });
        PlayAlone(desk, SolveNext);
        AssertEven(laptop, desk);
        foreach (var computer in new[] { laptop, desk })
            Play(computer, static () => Assert.Empty(GameSaveManager.rewards.GetAvailableSaveData()));
    }

    /// <summary>The desk also has to notice that the second card of each pair was used.</summary>
    [Theory, InlineData(0), InlineData(1)]
    public void Gifts_with_two_equal_cards(int usedOnDesk)
    {
        Meet(laptop, desk);
        foreach (var gift in new[] { "first", "second" })
        {
            Play(laptop, () => Assert.True(Gifts.Pay(gift, [Card, Card])));
            coins += 500;
            Play(desk, static () => { });
            PlayAlone(laptop, static () => UseCards(2));
            PlayAlone(desk, () => UseCards(usedOnDesk));
            AssertEven(laptop, desk);
        }

        static void UseCards(int number)
        {
            for (; number > 0; number--)
                GameSaveManager.rewards.ActiveGiftcardReward(Card);
        }
    }

    /// <summary>The laptop gets back two equal cards that were used after the backup, and one is used again before the computers meet.</summary>
    [Fact]
    public void A_card_that_is_used_again_after_the_backup()
    {
        Meet(laptop, desk);
        for (var card = 0; card < 2; card++)
            Play(laptop, WinCard);
        Copy(laptop.Folder, backup);
        for (var card = 0; card < 2; card++)
            Play(laptop, UseCard);
        for (var day = 0; day < 12; day++)
            Play(desk, SolveNext);
        Copy(backup, laptop.Folder);
        PlayAlone(laptop, UseCard);
        PlayAlone(desk, SolveNext);
        AssertEven(laptop, desk);

        static void UseCard() => GameSaveManager.rewards.ActiveGiftcardReward(Card);
    }

    /// <summary>The laptop gets back old data, and is used before the sync program has fetched the folder. Then that has two versions of its file.</summary>
    [Theory]
    [InlineData("{0}.save (1).json", false)]
    [InlineData("{0}.save.sync-conflict-20261018-090000-ABCDEF.json", true)]
    [InlineData("{0}.save (Anna's conflicted copy 2026-10-18).json", false)]
    [InlineData("{0} (1).save.json", true)]
    [InlineData("{0}.save.json.conflict1", false)]
    public void Evenings_in_a_copy_that_a_sync_program_has_renamed(string name, bool renamesRestored)
    {
        Meet(laptop, desk);
        Play(laptop, WinCard);
        Copy(laptop.Folder, backup);
        Play(laptop, static () => GameSaveManager.rewards.ActiveGiftcardReward(Card));
        for (var day = 0; day < 3; day++)
            Play(laptop, SolveNext);
        Copy(backup, laptop.Folder);
        place.HoldBack();
        Play(laptop, SolveNext);
        place.Fetch(name, renamesRestored);
        AssertEven(laptop, desk);
        Play(desk, () => Assert.Equal((puzzle, ""), (GameSaveManager.Stats.PuzzlesCompleted, GameSaveManager.rewards.GetAvailableSaveData())));
    }

    /// <summary>Earlier versions ignored most of a sync program's copies, so some may have been in the folder for weeks.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_card_in_an_old_copy_that_is_read_after_it_was_used(bool withThird)
    {
        Meet(laptop, desk);
        Play(laptop, WinCard);
        Copy(place.Path, backup);
        Play(laptop, static () => GameSaveManager.rewards.ActiveGiftcardReward(Card));
        for (var day = 0; day < 12; day++)
            Play(day % 2 == 0 ? laptop : desk, SolveNext);
        if (withThird)
            Meet(third);
        foreach (var file in Directory.EnumerateFiles(backup))
            File.Copy(file, Path.Combine(place.Path, Path.GetFileName(file).Replace(".save", ".save (1)", StringComparison.Ordinal)));
        AssertEven(withThird ? [third, desk, laptop] : [laptop, desk]);
    }

    /// <summary>The ledger keeps entries for another computer for 400 days at most.</summary>
    [Fact]
    public void More_than_a_year_that_a_computer_was_away()
    {
        Meet(laptop, desk);
        for (var day = 0; day < 12; day++)
        {
            Play(laptop, SolveNext);
            Play(desk, SolveNext);
        }
        PlayAlone(desk, SolveNext);
        Play(laptop, PlayForAYear);
        AssertEven(laptop, desk);
    }

    /// <summary>Both ledgers have deleted entries that the other computer never had.</summary>
    [Fact]
    public void More_than_a_year_that_two_computers_were_used_alone()
    {
        Play(laptop, PlayForAYear);
        Play(desk, () =>
        {
            PlayForAYear();
            // The laptop has solved it, too.
            Solve(1);
        });
        foreach (var computer in new[] { laptop, desk })
            Play(computer, static () => { });
        Meet(laptop, desk);
        AssertEven(laptop, desk);
    }

    private void PlayForAYear()
    {
        for (var day = 1; day < 420; day++)
        {
            today = today.AddDays(1);
            Transactions.Record_NewDay(today);
            SolveNext();
        }
    }

    private void WinCard()
    {
        GameSaveManager.rewards.StoreGiftcardReward(Card);
        coins += 250;
    }

    private void SolveNext()
    {
        Solve(++puzzle);
        coins += 50;
    }

    private void BeHelped()
    {
        Assert.True(Transactions.Spent_HelperUsed(Transactions.Helper.SolveCell, 20, PuzzleType.Sudoku, ++puzzle + 1000));
        coins -= 20;
    }

    private void Meet(params IReadOnlyList<Driver> computers)
    {
        foreach (var computer in computers)
        {
            computer.Begin(today);
            place.Join(computer);
        }
        foreach (var computer in computers.Concat(computers))
            Play(computer, static () => { });
    }

    /// <summary>Plays on the next day.</summary>
    private void Play(Driver computer, Action evening)
    {
        computer.Begin(today = today.AddDays(1));
        computer.StepSeconds(1);
        Assert.False(GameSaveManager.instance!.AwaitsChoice);
        evening();
        computer.StepSeconds(1);
        if (CloudSaveManager.IsInUse())
            HandOn(computer);
        computer.AssertNoErrors();
        computer.Close();
    }

    private void PlayAlone(Driver computer, Action evening)
    {
        place.Move(away: true);
        Play(computer, evening);
        place.Move(away: false);
    }

    /// <summary>Checks that all computers have the same state, after each has merged the progress of all others.</summary>
    private void AssertEven(params IReadOnlyList<Driver> computers)
    {
        foreach (var computer in computers.Concat(computers))
            Play(computer, static () => { });
        foreach (var computer in computers)
            Play(computer, () =>
            {
                var cards = Enumerable
                    .Range(0, GameSaveManager.rewards.TotalAwardedGiftCards)
                    .Sum(static i => BonusCard.Read(GameSaveManager.rewards.GetAwardedGiftCards(i)!)!.Value.Coins);
                Assert.Equal(coins, GameSaveManager.Coins + cards);
            });
    }

    private static void Copy(string from, string to)
    {
        foreach (var file in Directory.EnumerateFiles(to))
            File.Delete(file);
        foreach (var file in Directory.EnumerateFiles(from))
            File.Copy(file, Path.Combine(to, Path.GetFileName(file)));
    }
}
