using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Save;
using Gridwise.Rules;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.AppFrame;

/// <summary>If a screen throws an exception, the player can still continue, and gets the reward.</summary>
public sealed class BrokenScreenTests
{
    [Fact]
    public void Without_its_reward_screen_a_solved_puzzle_leads_back_to_the_page_and_pays()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Reach(Place.Game);
        var coins = GameSaveManager.Coins;
        ScreenTransitions.instance!.screen_PuzzleCompleted = (PuzzleCompleted)new Node("Broken") { Active = false }.Add(typeof(PuzzleCompleted));
        magazine.Solve();
        driver.StepUntil(() => Magazine.Screen.totallyVisible, 10, "the page");
        driver.StepSeconds(1);
        Assert.True(GameSaveManager.Coins > coins);
        driver.Press(Magazine.Tile(PuzzleType.Sudoku));
        driver.StepSeconds(1);
        Assert.NotNull(driver.TryFind("Clear it and play again?"));
    }

    [Fact]
    public void A_way_that_breaks_off_leads_home()
    {
        using var magazine = new Magazine();
        magazine.Reach(Place.Game);
        Magazine.Page.moreGamesPanel = null!;
        magazine.Driver.Press("back");
        magazine.Driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 5, "the home screen");
        magazine.Driver.StepSeconds(1);
        magazine.Driver.Press("Play Today");
        magazine.Driver.StepSeconds(1);
        Assert.NotNull(magazine.Driver.TryFind("Play"));
    }

    [Fact]
    public void A_page_that_cant_be_laid_out_leaves_the_way_home()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Magazine.Screen.dailyPage.Rules = null!;
        magazine.Open(Magazine.Month, 4);
        ScreenTransitions.instance!.ReturnToHUB();
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 5, "the home screen");
    }
}
