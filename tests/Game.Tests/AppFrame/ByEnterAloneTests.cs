using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Press.Database;
using Gridwise.Rules;
using Gridwise.Ui.Popups;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.AppFrame;

public sealed class ByEnterAloneTests
{
    /// <summary>The player presses Enter as fast as possible. As the level played last costs coins, Enter selects the next harder one that is free.</summary>
    [Fact]
    public void Enter_alone_leads_from_the_start_to_the_first_puzzle()
    {
        using var magazine = new Magazine(null, "Game_NewDay");
        var driver = magazine.Driver;
        foreach (var difficulty in new[] { PuzzleDifficulty.Medium, PuzzleDifficulty.Easy })
            GameSaveManager.UsedDifficulty(PuzzleType.Sudoku, difficulty);
        PuzzleDataManager.instance!.Database!.Run("INSERT INTO Config_int VALUES (?, ?, ?)", (int)PuzzleType.Sudoku, "DIFF_EASY", 50);
        GameSaveManager.add_Coins(500, null);
        driver.StepSeconds(3);
        var coins = GameSaveManager.Coins;
        driver.Close();
        File.WriteAllText(
            Path.Combine(driver.Folder, "switches.json"),
            """{"Enabled":true,"Settings":{"Game_Tutorial":false,"Game_PrintsMonths":false,"Firebase_Database":false}}"""
        );
        driver.Begin(new DateTime(2026, 10, 15, 8, 0, 0));
        driver.StepUntil(() => driver.TryFind("Start") is not null, 20, "the greeting");

        for (var seconds = 0.0; GameState.currentState != GameState.STATE.ShowingPuzzle && seconds < 20; seconds += 0.1)
        {
            driver.Press(Key.Enter);
            driver.StepSeconds(0.1);
        }
        Assert.Equal(GameState.STATE.ShowingPuzzle, GameState.currentState);
        Assert.Equal((coins, PuzzleDifficulty.Medium), (GameSaveManager.Coins, GameSaveManager.LastDifficulty(PuzzleType.Sudoku)));
        driver.AssertNoErrors();
    }

    /// <summary>After clicking a puzzle, the player can continue with the arrow keys.</summary>
    [Fact]
    public void Arrows_choose_the_level_after_a_click()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Press(new Vector2(400, 500));
        PopupController.Instance!.ShowPuzzleDifficulty(PuzzleType.Sudoku, 0, 17);
        driver.StepSeconds(1.5);
        var choices = driver.FindAll<DifficultyChoice>().OrderBy(static choice => choice.Node.Centre.X).ToList();
        var usual = choices.FindIndex(static choice => choice.Button.AnswersEnter);
        driver.Press(usual == 0 ? Key.Right : Key.Left);
        Assert.Equal(choices[usual == 0 ? 1 : usual - 1].Node, driver.World.Focus.Current);
    }

    /// <summary>Otherwise, Space would leave the puzzle, where it usually changes the pen or the direction.</summary>
    [Fact]
    public void A_puzzle_doesnt_begin_on_the_button_with_which_the_last_one_was_left()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.OpenLastCell(Magazine.Month, 13);
        while (driver.World.Focus.Current?.Name != "back")
            driver.Press(Key.Tab);
        driver.Press(Key.Enter);
        driver.StepSeconds(2);
        Assert.Equal(GameState.STATE.ShowingDailyPage, GameState.currentState);
        foreach (var key in (ReadOnlySpan<Key>)[Key.Enter, Key.Space])
        {
            driver.Press(key);
            driver.StepSeconds(2);
            Assert.Equal(GameState.STATE.ShowingPuzzle, GameState.currentState);
        }
    }
}
