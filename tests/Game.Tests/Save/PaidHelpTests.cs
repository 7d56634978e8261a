using Gridwise.AppFrame;
using Gridwise.Content;
using Gridwise.Game.Tests.Pages;
using Gridwise.Games.Sudoku;
using Gridwise.Press.Database;
using Gridwise.Rules;
using Gridwise.Save;

namespace Gridwise.Game.Tests.Save;

public sealed class PaidHelpTests
{
    private const int Today = 13, Price = 20;

    [Fact]
    public void Whoever_is_killed_right_after_paying_for_a_cell_has_it()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        GameSaveManager.Stats.completedPuzzle(PuzzleType.Sudoku, 9999, out _);
        driver.Close();
        using (var content = ContentDatabase.Open(Path.Combine(driver.Folder, ContentFiles.WorkingName)))
        {
            content.Run("UPDATE Sudoku SET Grid=?", new byte[] { 1, 2, 3, 4, 3, 4, 1, 2, 0x12, 0x11, 0x14, 0x13, 0x14, 0x13, 0x12, 0x11 });
            content.Run("INSERT INTO Config_int VALUES (?, 'SolveCellCost', ?)", (int)PuzzleType.Sudoku, Price);
        }
        Start();
        magazine.Open(Magazine.Month, Today);
        var tile = Magazine.Tile(PuzzleType.Sudoku);
        foreach (var words in new[] { null, "Play for", "Hard" })
        {
            driver.Press(words is null ? tile.Node : driver.Find(words));
            driver.StepSeconds(1);
        }
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the game");
        driver.StepSeconds(1);
        var (id, coins) = (tile.PuzzleID, GameSaveManager.Coins);
        driver.FindAll<SudokuGame>().Single(static game => !game.RenderingForTexture).Clicked_SolveCell();
        driver.Step(2);
        driver.World.Preferences.Finish();
        driver.Kill();

        Start();
        Assert.Equal(coins - Price, GameSaveManager.Coins);
        Assert.True(PuzzleDataManager.instance!.ImportPuzzle(PuzzleType.Sudoku, id));
        Assert.Equal(1, PuzzleDataManager.instance.GetPuzzle<PuzzleData_Sudoku>(PuzzleType.Sudoku, id)!.getCellNumber(0, 0));

        void Start()
        {
            driver.Begin();
            driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
            driver.StepSeconds(1);
        }
    }
}
