using System.Globalization;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.AppFrame;
using Gridwise.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Rules;
using Gridwise.Ui;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.Pages;

public class PageTests
{
    /// <summary>The index of the page for 14 October, the date used in the tests.</summary>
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
        // "Not now" appears in the middle of the button, where a double click would press it.
        var play = driver.Find("Play for").GetAbove<Button>()!.Node.Centre;
        driver.Press(play);
        driver.Press(play);
        driver.StepSeconds(1);
        driver.Press("Hard");
        Play();
        Assert.Equal(tokens - price, GameSaveManager.Tokens);
        driver.StepSeconds(1);

        ScreenTransitions.instance!.ClickedLeaveGame();
        driver.StepUntil(() => Magazine.Screen.totallyVisible, 5, "the page");
        Assert.Equal(TileBadge.InProgress, tile.Badge);
        driver.StepSeconds(1);
        driver.Press(tile);
        Play();
        driver.AssertNoErrors();

        void Play() => driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the game");
    }

    [Fact]
    public void Whoever_has_declined_a_puzzle_cant_pay_for_it_any_more()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, Today);
        driver.Press(Magazine.Tile(PuzzleType.Sudoku));
        driver.StepSeconds(1);
        var (tokens, play) = (GameSaveManager.Tokens, driver.Find("Play for").Centre);
        driver.Press("No");
        driver.Press(play);
        driver.StepSeconds(1);
        Assert.Equal(tokens, GameSaveManager.Tokens);
    }

    [Fact]
    public void What_cant_be_played_or_read_is_announced_as_missing_and_not_sold()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        // Use the first free number, as the next kind of puzzle will.
        var unknown = PuzzleDataManager.UnreleasedPuzzleTypes[^1];
        var page = PuzzleDataManager.instance!.GetIssueUsingDBID(Magazine.Month)!.Pages[4];
        page.AddPuzzle(unknown, 0, 1, 32 * 257, 11 * 257, 0, 99);
        page.AddPuzzle(PuzzleType.KillerSudoku, 0, 1, 33 * 257, 11 * 257, 0, 99);
        magazine.Open(Magazine.Month, 4);
        foreach (var type in (ReadOnlySpan<PuzzleType>)[unknown, PuzzleType.KillerSudoku])
        {
            Assert.Equal("Back soon", Magazine.Tile(type).Face.Words.Value);
            driver.Press(Magazine.Tile(type));
            driver.StepSeconds(1);
            Assert.False(Layers.AwaitAnswer);
        }
        driver.Press(Magazine.Tile(PuzzleType.Sudoku));
        driver.StepSeconds(1);
        Assert.NotNull(driver.TryFind("Unlock Sudoku"));
    }

    [Fact]
    public void Pages_turn_by_arrow_key_and_drag_up_to_today()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, Today);
        driver.Press("Page after");
        driver.StepSeconds(0.4);
        Assert.NotNull(driver.TryFind("More content available tomorrow..."));
        Settle(14);

        driver.Press("Page before");
        Settle(13);
        driver.Press(Key.Left);
        Settle(12);
        // The player can turn on while a page is still turning.
        driver.Press("Page after");
        driver.Press("Page after");
        driver.Press(Key.Left);
        driver.Press(Key.Left);
        Settle(12);
        var middle = World.Width / 2;
        driver.Drag(new(middle - 500, 1000), new(middle + 600, 1000));
        Settle(11);
        driver.Drag(new(middle, 1000), new(middle + 300, 1000), new(middle + 300, 1000), new(middle + 300, 1000));
        Settle(11);
        Assert.StartsWith("Sun, Oct 11", Magazine.Screen.ScreenHeader!.dateText.Value);
        Assert.All(Magazine.Page.ActivePanels.Where(tile => tile.PuzzleType == PuzzleType.Sudoku), tile => Assert.True(tile.Face.Board.Running));
        // The player can begin in one direction and turn in the other.
        driver.Drag(new(middle - 500, 1000), new(middle - 700, 1000), new(middle + 650, 1000));
        Settle(10);
        // Behind an open menu, the page stays.
        driver.Press("menu");
        driver.Press(Key.Left);
        driver.StepSeconds(1);
        Assert.Equal(10, DailyPageScreen.ActivePage!.PageNumber);
        driver.AssertNoErrors();

        void Settle(int pageNumber)
        {
            driver.StepSeconds(1);
            Assert.Equal(pageNumber, DailyPageScreen.ActivePage!.PageNumber);
            Assert.True(driver.World.Pointers.IsReachable(Magazine.Tile(PuzzleType.Sudoku).Node));
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void A_thumb_on_the_page_doesnt_disturb_the_finger_that_turns_it(float earlier)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, Today - 1);
        var (input, left) = (driver.World.Input, World.Width / 2 - 600);
        input.PointerPressed(new(left, 700), id: 1);
        input.PointerPressed(new(left, 1000), id: 2);
        Move(1, earlier);
        Move(2, 1100);
        Move(1, 60);
        input.PointerReleased(new(left + 1100, 1000), id: 2);
        input.PointerReleased(new(left + 60, 700), id: 1);
        driver.StepSeconds(1);
        Assert.Equal(Today - 1, DailyPageScreen.ActivePage!.PageNumber);
        Assert.True(driver.World.Pointers.IsReachable(Magazine.Tile(PuzzleType.Sudoku).Node));

        void Move(int finger, float way)
        {
            input.PointerMoved(new(left + way, finger == 1 ? 700 : 1000), finger);
            driver.Step(2);
        }
    }

    [Fact]
    public void A_page_grows_cheaper_once_one_of_its_puzzles_is_begun()
    {
        using var magazine = new Magazine();
        magazine.Open(Magazine.Month, 4);
        var tiles = Magazine.Page.ActivePanels.Where(tile => tile.HasPuzzle).ToList();
        var before = tiles[1].TokensToPlay;
        Assert.All(tiles, tile => Assert.Equal(before, tile.TokensToPlay));

        magazine.Play(tiles[0]);
        ScreenTransitions.instance!.ClickedLeaveGame();
        magazine.Driver.StepSeconds(1);
        Assert.Equal((0, tiles[1].ReducedTokenPrice), (tiles[0].TokensToPlay, tiles[1].TokensToPlay));
        Assert.True(tiles[1].TokensToPlay < before);
    }

    [Fact]
    public void A_press_through_todays_banner_opens_the_tile_at_its_lower_price()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        GameSaveManager.Stats.ShownWelcomeMessage();
        var today = PuzzleDataManager.instance!.GetIssueUsingDBID(Magazine.Month)!;
        ScreenTransitions.instance!.HideHUBSelectPage(today, Today, today.Pages[Today]);
        driver.StepUntil(static () => Magazine.Screen.IsHOTPActive, 10, "the banner");
        driver.StepSeconds(0.3);
        var tile = Magazine.Tile(PuzzleType.Sudoku);
        driver.Press(tile);
        driver.StepSeconds(1);
        Assert.False(Magazine.Screen.IsHOTPActive);
        Assert.Equal(tile.ReducedTokenPrice.ToString(CultureInfo.InvariantCulture), driver.Find<PayForPuzzle>().PlayPrice.Value);
    }

    [Fact]
    public void The_price_that_was_asked_for_holds_over_midnight()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, Today - 1);
        driver.Press("Page after");
        driver.StepSeconds(1);
        var (tokens, price) = (GameSaveManager.Tokens, Magazine.Tile(PuzzleType.Sudoku).TokensToPlay);
        driver.Press(Magazine.Tile(PuzzleType.Sudoku));
        driver.StepSeconds(1);
        driver.World.Clock.Date = new DateTime(2026, 10, 14, 23, 59, 59);
        driver.StepSeconds(10);
        driver.Press("Play for");
        Assert.Equal(tokens - price, GameSaveManager.Tokens);
    }

    [Fact]
    public void A_page_points_at_what_was_put_aside_last()
    {
        using var magazine = new Magazine();
        magazine.Open(Magazine.Month, 4);
        var tiles = Magazine.Page.ActivePanels.Where(tile => tile.HasPuzzle).ToList();
        foreach (var tile in tiles)
        {
            magazine.Play(tile);
            ScreenTransitions.instance!.ClickedLeaveGame();
            magazine.Driver.StepSeconds(1);
            Assert.Equal([tile], tiles.Where(static tile => tile.Face.Mat.Node.Active));
        }
    }

    [Fact]
    public void The_last_puzzle_completes_its_page()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        // A puzzle that only later versions can show doesn't count.
        var page = PuzzleDataManager.instance!.GetIssueUsingDBID(Magazine.Special)!.Pages[0];
        page.AddPuzzle(PuzzleDataManager.UnreleasedPuzzleTypes[^1], 0, 1, 33 * 257, 11 * 257, 0, 99);
        magazine.OpenLastCell(Magazine.Special, 0);
        var miniature = Magazine.Tile(PuzzleType.Sudoku).Face.Board;
        var unsolved = miniature.Texture!.GetPixels();
        driver.Type("1");
        // The page already appears with the solved board.
        driver.StepUntil(static () => GameState.currentState == GameState.STATE.SwitchingToDailyPage, 10, "the page");
        driver.Step(2);
        Assert.NotEqual(unsolved, miniature.Texture!.GetPixels());
        driver.StepUntil(() => driver.TryFind("Page complete!") is not null, 10, "the page's celebration");
        Assert.True(Magazine.Tile(PuzzleType.Sudoku).IsComplete());
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzleComplete, 10, "the reward");
        driver.AssertNoErrors();
    }

    /// <summary>Otherwise, the page would stop halfway, and no tile could be pressed.</summary>
    [Fact]
    public void A_page_turns_to_its_end_if_the_tutorial_ends_meanwhile()
    {
        using var magazine = new Magazine();
        magazine.Open(Magazine.Month, Today);
        magazine.Driver.Press("Page before");
        Magazine.Screen.EnablePageSwiping();
        magazine.Driver.StepSeconds(1);
        Assert.Equal(Today, DailyPageScreen.ActivePage!.PageNumber);
        Assert.True(magazine.Driver.World.Pointers.IsReachable(Magazine.Tile(PuzzleType.Sudoku).Node));
    }
}
