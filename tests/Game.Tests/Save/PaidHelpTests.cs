/*
 * Tests that paid help in a Sudoku takes the right number of coins and that its result outlives a
 * sudden end of the game. Each test gets a running game from Open, which rewrites the content
 * database while the game is closed, starts it again and clicks through to the puzzle. The tests
 * then act on the board and compare the static balance in GameSaveManager with the prices that
 * Open stored.
 */
using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Press.Database;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Save;

public sealed class PaidHelpTests
{
    private const int Today = 13;
    /// <summary>
    /// Open writes both prices into the content, so the expected balances follow from these
    /// constants.
    /// </summary>
    private const int Price = 20;
    private const int LookPrice = 10;

    [Fact]
    public void Whoever_is_killed_right_after_paying_for_a_cell_has_it()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var game = Open(magazine);
        // Noted before the click, since the balance must be compared across the restart.
        var (id, coins) = (game.puzzleID, GameSaveManager.Coins);
        game.Clicked_SolveCell();
        // Only these two steps and the finishing of the preferences lie between click and kill, so
        // payment and cell must both be stored by then.
        driver.Step(2);
        driver.World.Preferences.Finish();
        driver.Kill();

        Start(driver);
        Assert.Equal(coins - Price, GameSaveManager.Coins);
        Assert.True(PuzzleDataManager.instance!.ImportPuzzle(PuzzleType.Sudoku, id));
        // The cell was empty at first, so its number comes from the help.
        Assert.Equal(1, PuzzleDataManager.instance.GetPuzzle<PuzzleData_Sudoku>(PuzzleType.Sudoku, id)!.getCellNumber(0, 0));
    }

    [Fact]
    public void Whoever_can_pay_for_the_look_alone_hears_what_is_wrong()
    {
        using var magazine = new Magazine();
        var game = Open(magazine);
        // 19 coins are too few for the cell at 20 but enough for the look at 10, which leaves 9.
        GameSaveManager.UpdateCurrency_Remote(Price - 1, 100);
        magazine.Driver.Press(game.Board.Rect.FromDrawing(game.Board.MiddleOf(0)));
        magazine.Driver.Type("3");
        game.Clicked_SolveCell();
        Assert.Equal(Price - 1 - LookPrice, GameSaveManager.Coins);
    }

    /// <summary>Opens a small Sudoku whose upper half is empty. Its helpers aren't free.</summary>
    private static SudokuGame Open(Magazine magazine)
    {
        var driver = magazine.Driver;
        GameSaveManager.Stats.completedPuzzle(PuzzleType.Sudoku, 9999, out _);
        driver.Close();
        using (var content = ContentDatabase.Open(Path.Combine(driver.Folder, ContentFiles.WorkingName)))
        {
            content.Run("UPDATE Sudoku SET Grid=?", new byte[] { 1, 2, 3, 4, 3, 4, 1, 2, 0x12, 0x11, 0x14, 0x13, 0x14, 0x13, 0x12, 0x11 });
            content.Run(
                "INSERT INTO Config_int VALUES (?, 'SolveCellCost', ?), (?, 'CheckForErrorsCost', ?)",
                (int)PuzzleType.Sudoku,
                Price,
                (int)PuzzleType.Sudoku,
                LookPrice
            );
        }
        Start(driver);
        magazine.Open(Magazine.Month, Today);
        var tile = Magazine.Tile(PuzzleType.Sudoku);
        // Null stands for the magazine's tile, which is pressed by its node; the others are found
        // by their words.
        foreach (var words in new[] { null, "Play for", "Hard" })
        {
            driver.Press(words is null ? tile.Node : driver.Find(words));
            driver.StepSeconds(1);
        }
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the game");
        driver.StepSeconds(1);
        // Single fails unless exactly one game is left besides those that render for a texture.
        return driver.FindAll<SudokuGame>().Single(static game => !game.RenderingForTexture);
    }

    private static void Start(Driver driver)
    {
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        driver.StepSeconds(1);
    }
}
