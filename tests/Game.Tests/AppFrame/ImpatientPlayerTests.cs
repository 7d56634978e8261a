using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Content;
using Gridwise.Press.Database;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Rules;
using Gridwise.Ui;

namespace Gridwise.Game.Tests.AppFrame;

/// <summary>A player clicks anything at any time, even while screens are moving. It must always be possible to return to the home screen.</summary>
public sealed class ImpatientPlayerTests
{
    private const int Deeds = 250;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    public void No_press_leads_to_a_dead_end(int seed)
    {
        using var magazine = new Magazine(null, "Game_NewDay");
        var driver = magazine.Driver;
        Magazine.Advertise();
        var random = new Random(seed);
        var deeds = new List<string>();
        for (var deed = 0; deed < Deeds; deed++)
        {
            deeds.Add($"{GameState.currentState}: {DoSomething(driver, random)}");
            driver.StepSeconds(random.Next(2) == 0 ? random.NextDouble() * 0.1 : random.NextDouble());
        }
        GoHome(driver, $"\n{string.Join('\n', deeds.TakeLast(30))}");
        driver.AssertNoErrors();
    }

    /// <summary>The first rounds of a trial that can go on much longer.</summary>
    [Fact]
    public void Two_hands_at_once_block_and_lose_nothing() => Assert.All(Enumerable.Range(1, 8), static round => Assert.Null(RestlessHands.Play(round)));

    [Fact]
    public void A_last_digit_on_the_way_out_comes_too_late()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Reach(Place.Game);
        var board = driver.Find<SudokuBoard>();
        driver.Press("back");
        WriteLastDigit(driver, board);
        driver.StepUntil(() => Magazine.Screen.totallyVisible, 5, "the page");
        magazine.Driver.StepSeconds(3);
        Assert.Equal(GameState.STATE.ShowingDailyPage, GameState.currentState);
        GoHome(driver, "leaving the page");
    }

    [Fact]
    public void Moves_before_the_cells_of_an_easier_start_are_there_come_too_early()
    {
        const int page = 5;
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        PuzzleDataManager.instance!.Database!.Run("UPDATE Sudoku SET Grid=?", new byte[] { 1, 2, 3, 4, 3, 4, 1, 2, 2, 1, 4, 3, 4, 3, 2, 1 });
        magazine.Open(Magazine.Month, page);
        var tile = Magazine.Tile(PuzzleType.Sudoku);
        foreach (var node in new[] { tile.Node, null, null })
        {
            driver.Press(node ?? driver.TryFind("Play for") ?? driver.Find("Easy"));
            driver.StepSeconds(0.6);
        }
        var model = PuzzleDataManager.instance.GetPuzzle<PuzzleData_Sudoku>(PuzzleType.Sudoku, tile.PuzzleID)!;
        driver.StepUntil(
            () =>
            {
                if (driver.FindAll<SudokuBoard>("Board").FirstOrDefault() is { } board)
                    WriteLastDigit(driver, board);
                return GameState.currentState == GameState.STATE.ShowingPuzzle && !model.DifficultyRevealAvailable;
            },
            10,
            "the cells"
        );
        var given = model.GetSave();
        model.Restart();
        Assert.NotEqual(model.GetSave(), given);
        model.PerformDifficultyReveal();
        Assert.Equal(model.GetSave(), given);
    }

    [Fact]
    public void A_double_click_on_a_day_doesnt_answer_the_question_it_opens()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        // One of the day's puzzles appears there.
        var day = driver.Find("07").Centre;
        driver.Press(day);
        driver.StepSeconds(0.4);
        driver.Press(day);
        driver.StepSeconds(1);
        Assert.True(Layers.AwaitAnswer);
    }

    /// <summary>The tour's button or a new day can lead home while a popup is still offering a puzzle.</summary>
    [Fact]
    public void An_offer_goes_with_the_page_it_was_made_on()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, Places.Today);
        driver.Press(Magazine.Tile(PuzzleType.Sudoku));
        driver.StepSeconds(1);
        Assert.True(Layers.AwaitAnswer);
        ScreenTransitions.instance!.ReturnToHUB();
        driver.StepSeconds(2);
        Assert.Equal(GameState.STATE.ShowingHUB, GameState.currentState);
        Assert.False(Layers.AwaitAnswer);
    }

    internal static string DoSomething(Driver driver, Random random)
    {
        switch (random.Next(60))
        {
            case < 9:
                driver.Press(Key.Escape);
                return "Escape";
            case 10:
                driver.World.NotifyPause(true);
                driver.World.Clock.Date += TimeSpan.FromHours(random.Next(-30, 40));
                driver.World.NotifyPause(false);
                return "sleep";
            case 11:
                return $"asks for a puzzle: {GameState.instance!.PlayPuzzle(PuzzleType.Sudoku, random.Next(Magazine.PagesAMonth) * 10 + 1)}";
            case 12:
                driver.Drag(new Vector2(300, 1000), new Vector2(random.Next(100, 1400), 1000));
                return "drag";
            case < 20 when driver.FindAll<SudokuBoard>("Board").FirstOrDefault() is { } board:
                WriteLastDigit(driver, board);
                return "last digit";
        }
        var buttons = driver.FindAll<Button>().Where(button => driver.World.Pointers.IsReachable(button.Node)).ToList();
        // Usually choose a button that leads on to a puzzle.
        var forward = buttons.FindAll(static button => button.Name is "Puzzle Sudoku" or "Play" or "Play Today" or "Hard" or "Collect");
        if (forward.Count > 0 && random.Next(3) > 0)
            buttons = forward;
        if (buttons.Count == 0)
            return "nothing to press";
        var chosen = buttons[random.Next(buttons.Count)];
        driver.Press(chosen.Node.Centre);
        return chosen.Node.Path;
    }

    private static void WriteLastDigit(Driver driver, SudokuBoard board)
    {
        driver.Press(board.Rect.ToCanvas(board.Rect.LocalCentre + board.Rect.Size * new Vector2(0.375f, -0.375f)));
        driver.Type("1");
    }

    /// <summary>Accepts what is offered, or else goes back, until the home screen is visible.</summary>
    internal static void GoHome(Driver driver, string after)
    {
        var limit = driver.World.Clock.Now + 60;
        while (GameState.currentState != GameState.STATE.ShowingHUB || Layers.AwaitAnswer || driver.World.Input.IsClosed)
        {
            Assert.True(driver.World.Clock.Now < limit, $"Stuck at {GameState.currentState} after {after}");
            if (
                driver.FindAll<Button>().FirstOrDefault(button => button.Name is "Collect" or "Continue" && driver.World.Pointers.IsReachable(button.Node)) is
                { } offer
            )
                driver.Press(offer);
            else
                driver.Press(Key.Escape);
            driver.StepSeconds(0.7);
        }
    }
}
