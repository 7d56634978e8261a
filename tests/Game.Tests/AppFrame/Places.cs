using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Pages;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.AppFrame;

/// <summary>Methods that lead to each screen and back.</summary>
internal static class Places
{
    /// <summary>The index of the current page, for 14 October.</summary>
    public const int Today = 13;

    public static void Reach(this Magazine magazine, Place place)
    {
        var driver = magazine.Driver;
        if (place is Place.Home)
            return;
        magazine.Open(Magazine.Month, Today);
        switch (place)
        {
            case Place.Popup:
                driver.Press("menu");
                driver.StepSeconds(0.5);
                driver.Press("Settings");
                break;
            case Place.Game or Place.Reward:
                magazine.Play(Magazine.Tile(PuzzleType.Sudoku));
                break;
        }
        driver.StepSeconds(1);
        if (place is not Place.Reward)
            return;
        magazine.Solve();
        driver.StepUntil(() => driver.CanPress("Collect"), 30, "the reward");
    }

    /// <summary>Pays for a tile's puzzle and opens it.</summary>
    public static void Play(this Magazine magazine, Puzzle_Panel tile)
    {
        var driver = magazine.Driver;
        driver.Press(tile);
        driver.StepSeconds(1);
        driver.Press("Play for");
        driver.StepSeconds(1);
        driver.Press("Hard");
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the game");
    }

    /// <summary>Enters the last digit of the open Sudoku.</summary>
    public static void Solve(this Magazine magazine)
    {
        var driver = magazine.Driver;
        var board = driver.Find<SudokuBoard>().Rect;
        driver.Press(board.ToCanvas(board.LocalCentre + board.Size * new Vector2(0.375f, -0.375f)));
        driver.Type("1");
    }

    /// <summary>Solves the next puzzle of a page, collects the reward, and continues.</summary>
    public static void SolveOne(this Magazine magazine, int page)
    {
        var driver = magazine.Driver;
        if (GameState.currentState != GameState.STATE.ShowingHUB)
            driver.Press("home");
        driver.StepSeconds(2);
        magazine.Open(Magazine.Month, page);
        magazine.Play(Magazine.Page.ActivePanels.First(static tile => tile.HasPuzzle && !tile.IsComplete()));
        driver.StepSeconds(2);
        magazine.Solve();
        driver.StepUntil(() => driver.CanPress("Collect"), 30, "the reward");
        driver.Press("Collect");
        driver.StepSeconds(6);
        if (driver.TryFind("Continue") is not null)
            driver.Press("Continue");
        driver.StepSeconds(3);
    }

    /// <summary>Leaves the screen, so that the page or the home screen is visible again.</summary>
    public static void Leave(this Magazine magazine, Place place)
    {
        var driver = magazine.Driver;
        if (place is Place.Game)
            driver.Press("back");
        else if (place is Place.Popup)
            driver.Press(Key.Escape);
        else if (place is Place.Reward)
        {
            driver.Press("Collect");
            driver.StepUntil(() => driver.FindAll<Button>("Continue").Any(static button => button.Interactable), 10, "the next suggestion");
            driver.Press("Continue");
        }
    }
}
