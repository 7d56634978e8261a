using Gridwise.AppFrame;
using Gridwise.Content;
using Gridwise.Engine;
using Gridwise.Games.Framework;
using Gridwise.Rules;
using Gridwise.Save;

namespace Gridwise.Game.Tests.Pages;

public class PageTests
{
    /// <summary>The index of the page of 14 October, the day on which all tests play.</summary>
    private const int Today = 13;

    [Fact]
    public void A_tile_leads_to_its_game_and_back()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, Today);
        var tile = Magazine.Tile(PuzzleType.Sudoku);
        var (tokens, price) = (GameSaveManager.Tokens, tile.TokensToPlay);

        driver.Press(tile);
        driver.StepSeconds(1);
        driver.Press("Play for");
        driver.StepSeconds(1);
        driver.Press("Hard");
        Play();
        Assert.Equal(tokens - price, GameSaveManager.Tokens);
        driver.StepSeconds(1);
        driver.Shot("/tmp/daily-t2.png");

        ScreenTransitions.instance!.ClickedLeaveGame();
        driver.StepUntil(() => Magazine.Screen.totallyVisible, 5, "the page");
        Assert.Equal(TileBadge.InProgress, tile.Badge);
        driver.StepSeconds(1);
        driver.Shot("/tmp/daily-t3.png");
        driver.Press(tile);
        Play();
        driver.AssertNoErrors();

        void Play() => driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the game");
    }
}
