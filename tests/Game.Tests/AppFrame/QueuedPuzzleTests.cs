using Gridwise.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Pages;
using Gridwise.Rules;
using Gridwise.Ui.Popups;

namespace Gridwise.Game.Tests.AppFrame;

/// <summary>A puzzle is requested from outside its page. It opens as soon as the player can be led there.</summary>
public sealed class QueuedPuzzleTests
{
    private const int OnTodaysPage = Places.Today * 10 + 1;
    private const int OnAnotherPage = 32;

    [Theory]
    [InlineData(Place.Home, OnAnotherPage)]
    [InlineData(Place.Page, OnTodaysPage)]
    [InlineData(Place.Page, OnAnotherPage)]
    [InlineData(Place.Game, OnTodaysPage)]
    [InlineData(Place.Game, OnAnotherPage)]
    [InlineData(Place.Reward, OnAnotherPage)]
    [InlineData(Place.Popup, OnTodaysPage)]
    public void It_opens_from_everywhere(Place place, int puzzle)
    {
        using var magazine = new Magazine();
        magazine.Reach(place);
        Assert.True(GameState.instance!.PlayPuzzle(PuzzleType.Sudoku, puzzle));
        if (place is Place.Reward or Place.Popup)
            magazine.Leave(place);
        AssertOffered(magazine, puzzle);
    }

    /// <summary>The solved board is still visible for a moment, before the reward.</summary>
    [Fact]
    public void It_waits_for_the_reward_of_a_puzzle_that_is_solved()
    {
        using var magazine = new Magazine();
        magazine.Reach(Place.Game);
        magazine.Solve();
        GameState.instance!.ReceivedPayload("Notice.Clicked", "play.pz", $"sudo.{OnAnotherPage}", true);
        magazine.Driver.StepUntil(() => magazine.Driver.CanPress("Collect"), 30, "the reward");
        magazine.Leave(Place.Reward);
        AssertOffered(magazine, OnAnotherPage);
    }

    /// <summary>The request arrives during a transition between screens.</summary>
    [Theory]
    [InlineData("home", OnTodaysPage)]
    [InlineData("home", OnAnotherPage)]
    [InlineData("busy", OnTodaysPage)]
    [InlineData("busy", OnAnotherPage)]
    public void It_opens_although_the_screens_move(string to, int puzzle)
    {
        using var magazine = new Magazine();
        magazine.Reach(Place.Page);
        var screens = ScreenTransitions.instance!;
        if (to == "home")
            screens.ReturnToHUB();
        else
            screens.HidePageSelectNewPage(DailyPageScreen.ActiveIssue!, 5, DailyPageScreen.ActiveIssue!.Pages[5]);
        magazine.Driver.StepSeconds(to == "home" ? 0.1 : 0.45);
        Assert.True(GameState.instance!.PlayPuzzle(PuzzleType.Sudoku, puzzle));
        AssertOffered(magazine, puzzle);
    }

    private static void AssertOffered(Magazine magazine, int puzzle)
    {
        var driver = magazine.Driver;
        driver.StepUntil(() => driver.TryFind("Unlock Sudoku") is not null, 20, $"the puzzle's popup, at {GameState.currentState}");
        driver.StepSeconds(1);
        Assert.True(Magazine.Screen.totallyVisible);
        Assert.Equal(puzzle, PopupController.Instance!.GetActivePopup()!.puzzleID);
        driver.Press("Play for");
        driver.StepSeconds(1);
        driver.Press("Hard");
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the game");
        Assert.Equal(puzzle, ScreenTransitions.instance!.screenActivePuzzleID);
        driver.AssertNoErrors();
    }
}
