using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Configuration;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Press.Database;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Rules;
using Gridwise.Ui.Popups;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.Wallet;

/// <summary>Tests the way from the last digit of a puzzle to the coins in the balance.</summary>
public class RewardTests
{
    /// <summary>The reward for a puzzle if the content sets none.</summary>
    private const int UsualCoins = 50;

    /// <summary>What the player does after the last digit. Whenever the game is closed, the reward must be there after the next start, exactly once.</summary>
    public static TheoryData<string, Action<Driver>> Endings =>
        new()
        {
            { "closes the window at once", static driver => driver.Close() },
            {
                "closes it during the reveal",
                static driver =>
                {
                    Reach(driver);
                    driver.Close();
                }
            },
            {
                "collects twice and closes it while the coins fly",
                static driver =>
                {
                    Reach(driver);
                    driver.Press(new Vector2(700, 1000));
                    driver.StepSeconds(0.5);
                    driver.Press("Collect");
                    driver.Find<PuzzleCompleted>().Clicked_CollectAndContine();
                    driver.StepSeconds(0.2);
                    driver.Close();
                }
            },
            {
                "collects and plays on",
                static driver =>
                {
                    Reach(driver);
                    driver.StepUntil(() => driver.CanPress("Collect"), 20, "the end of the reveal");
                    driver.Press("Collect");
                    // The puzzle was also a suggestion.
                    driver.StepUntil(() => Continues(driver) is not null, 10, "the next suggestion");
                    driver.Press("Continue");
                    driver.StepUntil(() => Magazine.Screen.totallyVisible, 5, "the page");
                    driver.Close();
                }
            },
            {
                "leaves it with Escape",
                static driver =>
                {
                    Reach(driver);
                    for (var presses = 0; presses < 20 && !Magazine.Screen.totallyVisible; presses++)
                    {
                        driver.Press(Key.Escape);
                        driver.StepSeconds(0.5);
                    }
                    Assert.True(Magazine.Screen.totallyVisible);
                    driver.Close();
                }
            },
        };

    [Theory]
    [MemberData(nameof(Endings), DisableDiscoveryEnumeration = true)]
    public void A_reward_is_paid_once(string ending, Action<Driver> end)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.OpenLastCell(Magazine.Special, 0);
        var (coins, tokens) = (GameSaveManager.Coins, GameSaveManager.Tokens);
        driver.Type("1");
        driver.Step(2);
        end(driver);
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        GameConfigData.GetCurrencyPuzzleType(
            GameConfigData.Instance.GetJson("puzzlecomplete_reward_special"),
            PuzzleType.Sudoku,
            out int? _,
            out var paidTokens
        );
        Assert.True(
            (coins + UsualCoins, tokens + paidTokens) == (GameSaveManager.Coins, GameSaveManager.Tokens),
            $"The player {ending}: {coins} coins became {GameSaveManager.Coins}, {tokens} tokens {GameSaveManager.Tokens}"
        );
        driver.AssertNoErrors();
    }

    [Fact]
    public void A_page_solved_by_halves_on_two_computers_pays_as_any_other()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Magazine.PayLevels("30.5");
        var (coins, tokens) = (GameSaveManager.Coins, GameSaveManager.Tokens);
        // Neither computer has solved the last puzzle of the page itself.
        foreach (var id in new[] { 1, 2 })
        {
            GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, id, null, 3, 60, true, true);
            GameSaveManager.Stats.completedPuzzle(PuzzleType.Sudoku, id, out _);
        }
        for (var start = 0; start < 2; start++)
        {
            driver.Close();
            driver.Begin();
            driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
            Assert.Equal((coins + 30, tokens + 5, 1), (GameSaveManager.Coins, GameSaveManager.Tokens, GameSaveManager.Stats.PagesCompleted));
        }
        Assert.Single(Transactions.local_transaction_list, static line => line == "rF;p1102026;t5;c30");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Points_fill_the_level_bar_and_reach_a_level(bool skip)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        for (var solved = 0; solved < 95; solved++)
            GameSaveManager.Stats.completedPuzzle(PuzzleType.PictureCross, 1000 + solved, out _);
        magazine.OpenLastCell(Magazine.Special, 0);
        driver.Type("1");
        Reach(driver);
        var screen = driver.Find<PuzzleCompleted>();
        Assert.Equal(95, screen.LevelBar.RewardValue);
        if (skip)
            driver.Press(new Vector2(700, 1000));
        var wait = skip ? 1.5 : 20;
        driver.StepUntil(() => driver.CanPress("Collect"), wait, "the end of the reveal");
        driver.StepSeconds(1.5);
        // One point for the puzzle, ten for its page.
        Assert.Contains("You earned 11 Ravelly Points", driver.Words);
        Assert.Contains("94 Ravelly Points to the next level", driver.Words);
        Assert.Equal("1", screen.LevelBar.LevelNumber!.Value);
        Assert.All(new[] { screen.panel_Rewards, screen.panel_Progress, screen.panel_Achievements }, static panel => Assert.True(panel.IsOpen));
        driver.AssertNoErrors();
    }

    /// <summary>The last puzzle of a day can also complete its week and its month. Each of them is shown, pays for its achievement, and is in the ledger.
    /// Opening the calendar in between doesn't change that.</summary>
    [Fact]
    public void A_day_a_week_and_a_month_pay_with_their_last_puzzle()
    {
        const int sunday = 17;
        using var magazine = new Magazine(new DateTime(2026, 10, Magazine.PagesAMonth, 9, 0, 0));
        var driver = magazine.Driver;
        Magazine.PayLevels("30.5");
        Assert.Equal(("Puzzle", UsualCoins, 1), Solve(0));
        Assert.Equal(("Puzzle, Day completed", UsualCoins + 30, 11), Solve(0));
        Assert.Contains("rF;p1102026;t5;c30", Transactions.local_transaction_list);

        // All other Sudokus but one were solved on another computer.
        foreach (
            var slot in PuzzleDataManager
                .instance!.GetIssueUsingDBID(Magazine.Month)!
                .Pages.SelectMany(static page => page.Puzzles)
                .Where(static slot => slot.Type == PuzzleType.Sudoku && slot.ID != sunday * 10 + 2)
        )
            PuzzleDataManager.instance.ForceCompleted(slot.Type, slot.ID, true);
        driver.Close();
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        Assert.Equal(Magazine.PagesAMonth - 1, GameSaveManager.Stats.XP_Days);
        Assert.Equal(("Puzzle, Day completed, Week 42, Month completed", UsualCoins + 30, 311), Solve(sunday));
        Assert.Contains($"rI;i{Magazine.Month};t5;c30", Transactions.local_transaction_list);
        Assert.Equal((Magazine.PagesAMonth, 2, 1), (GameSaveManager.Stats.XP_Days, GameSaveManager.Stats.XP_Weeks, GameSaveManager.Stats.XP_Months));
        driver.AssertNoErrors();

        (string Gains, int Coins, int Points) Solve(int page)
        {
            magazine.OpenLastCell(Magazine.Month, page);
            var (coins, points) = (GameSaveManager.Coins, GameSaveManager.Stats.XP);
            driver.Type("1");
            Reach(driver);
            driver.Press(new Vector2(700, 1000));
            driver.StepSeconds(1);
            // New levels are also shown to players who skip the animation.
            Assert.True(driver.Find<PuzzleCompleted>().panel_Achievements.IsOpen);
            var gains = string.Join(", ", driver.FindAll<AnimateCompletedXP>().Select(static gain => gain.Description.Value));
            driver.Press("Collect");
            driver.StepUntil(() => Continues(driver) is not null || Magazine.Screen.totallyVisible, 10, "the way on");
            if (Continues(driver) is { } next)
                driver.Press(next.Centre);
            driver.StepUntil(() => Magazine.Screen.totallyVisible, 10, "the page");
            ScreenTransitions.instance!.ReturnToHUB();
            driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 10, "the home screen");
            return (gains, GameSaveManager.Coins - coins, GameSaveManager.Stats.XP - points);
        }
    }

    /// <summary>A level that was paid before isn't paid again. A reward that wasn't collected is added with the next one.</summary>
    [Fact]
    public void A_level_pays_once_and_nothing_waits_in_vain()
    {
        using var magazine = new Magazine();
        var before = GameSaveManager.Coins;
        Magazine.PayLevels("30.5");
        var shown = new List<int>();
        foreach (var id in new[] { 901, 902 })
        {
            // Merging another computer's statistics can reduce the count again.
            GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.Sudoku, 7);
            shown.Add(PuzzleReward.Book(SudokuSamples.SolvedSudoku(), PuzzleType.Sudoku, id, null, null).TotalCoins);
        }
        Assert.Equal([UsualCoins + 30, UsualCoins], shown);
        Assert.Equal(before + UsualCoins + 30, GameSaveManager.Coins);
        Assert.Equal(UsualCoins, Money.Collect(CreditTime.WithPuzzle).Coins);
        Assert.Equal(default, Money.Collect(CreditTime.WithPuzzle));
        Assert.Equal(before + 2 * UsualCoins + 30, GameSaveManager.Coins);
    }

    [Fact]
    public void A_puzzle_that_another_computer_has_solved_a_moment_ago_pays_nothing_more()
    {
        using var magazine = new Magazine();
        Transactions.Awarded_PuzzleCompleted(UsualCoins, 0, 0, PuzzleType.Sudoku, 901, 0);
        Assert.False(PuzzleReward.Book(SudokuSamples.SolvedSudoku(), PuzzleType.Sudoku, 901, null, null).Paid);
        Assert.Equal(default, Money.Collect(CreditTime.WithPuzzle));
    }

    /// <summary>The publisher pays for sharing on one network, and has no page for the other.</summary>
    [Fact]
    public void Sharing_a_new_level_pays_once_a_day_where_it_is_offered()
    {
        using var magazine = new Magazine();
        var (driver, content, before) = (magazine.Driver, PuzzleDataManager.instance!, GameSaveManager.Coins);
        foreach (var network in new[] { "Facebook", "Twitter" })
            content.Database!.Run("INSERT INTO Config_int VALUES (0, ?, 25)", network + "PostReward");
        content.Database!.Run("INSERT INTO Config_text VALUES (0, 'FacebookPostPage', ?)", "https://example.org/share?text={0}");
        content.reloadConfig();
        for (var time = 0; time < 2; time++)
        {
            PopupController.Instance!.ShowAwardReceived(AchievementAward.Reached(PuzzleType.Sudoku, default, 2));
            driver.StepSeconds(1);
            Assert.Equal(1 - time, driver.FindAll<StoreItem>().Count());
            if (time == 0)
                driver.Press("Share on example.org");
            driver.StepSeconds(1);
            Assert.Empty(driver.FindAll<StoreItem>());
            driver.Press("Continue");
            driver.StepSeconds(1);
        }
        Assert.EndsWith("Sudoku%20-%20Novice", driver.World.Browser.LastPage, StringComparison.Ordinal);
        Assert.Equal(before + 25, GameSaveManager.Coins);
        driver.AssertNoErrors();
    }

    [Fact]
    public void Presses_lead_from_the_last_digit_to_the_page_without_waiting()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.OpenLastCell(Magazine.Special, 0);
        var before = GameSaveManager.Coins;
        driver.Type("1");
        var began = driver.World.Clock.Now;
        while (GameState.currentState != GameState.STATE.ShowingDailyPage || !Magazine.Screen.totallyVisible)
        {
            driver.StepSeconds(0.3);
            // Click what an impatient player would: the button if there is one, otherwise anywhere.
            driver.Press((Continues(driver) ?? driver.TryFind("Collect"))?.Centre ?? new Vector2(700, 1940));
            Assert.True(driver.World.Clock.Now - began < 8, $"Still at {GameState.currentState} after 8 s.");
        }
        Assert.Equal(before + UsualCoins, GameSaveManager.Coins);
        driver.AssertNoErrors();
    }

    private static Node? Continues(Driver driver) => driver.FindAll<Button>("Continue").FirstOrDefault(static button => button.Interactable)?.Node;

    private static void Reach(Driver driver)
    {
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzleComplete && !driver.World.Input.IsClosed, 15, "the reward");
        driver.StepSeconds(0.3);
    }
}
