using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Pages;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.Pages;

public sealed class WidePageTests
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1080, 1920)]
    public void Every_page_fills_a_wide_and_a_tall_window_and_every_title_fits_its_tile(int width, int height)
    {
        AllScenes.Register();
        using var driver = new Driver(
            new DriverOptions
            {
                Window = (width, height),
                Date = new DateTime(2026, 12, 24, 9, 0, 0),
                Start = static world => world.LoadScene("Daily page"),
            }
        );
        driver.StepUntil(static () => DailyPageScreen.ActivePage is not null, 30, "a page");
        var view = DailyPageScreen.ActivePageView!;
        var pages = PuzzleDataManager.instance!.Issues.SelectMany(static issue => issue.Pages.Select(page => (issue, page))).ToList();
        Assert.True(pages.Count > 40, $"{pages.Count} pages");
        foreach (var (issue, page) in pages)
        {
            view.AssignPage(page, issue, false);
            driver.Step();
            var tiles = view.ActivePanels.Select(static tile => tile.Rect).ToList();
            if (view.dailySnippet.Node.Active)
                tiles.Add(view.dailySnippet.Rect);
            if (view.moreGamesPanel.Node.Active)
                tiles.Add(view.moreGamesPanel.Rect);
            var cells = tiles.Sum(static tile => MathF.Round(tile.Width / 320) * MathF.Round(tile.Height / 394));
            Assert.True(cells == 15 && view.ActivePanels.All(static tile => tile.HasPuzzle), $"{issue.Title}, page {page.PageNumber} has a hole");
            foreach (var (i, tile) in tiles.Index())
            foreach (var other in tiles.Skip(i + 1))
                Assert.True(
                    Vector2.Abs(tile.Node.Centre - other.Node.Centre) is var way && (way.X > 1 || way.Y > 1),
                    $"{issue.Title}, page {page.PageNumber}: tiles lie on each other"
                );
            foreach (var title in view.ActivePanels.Select(static tile => tile.Face.Title))
                Assert.True(title.PreferredWidth * title.ShrinkTo / title.Size <= title.Rect.Width, $"{title.Value} doesn't fit");
        }
        driver.AssertNoErrors();
    }

    [Fact]
    public void A_page_that_is_turned_with_the_window_keeps_its_tiles_and_what_is_asked_about_one()
    {
        using var magazine = new Magazine();
        magazine.Open(Magazine.Month, 2);
        var tile = Magazine.Tile(Rules.PuzzleType.Sudoku);
        var (id, before) = (tile.PuzzleID, Magazine.Page.ActivePanels.Count(static panel => panel.HasPuzzle));
        magazine.Driver.Press(tile);
        magazine.Driver.StepSeconds(1);
        foreach (
            var (width, height, shape) in new[] { (1280, 720, PageShape.FiveByThree), (1080, 1920, PageShape.ThreeByFive), (768, 1024, PageShape.FourByFour) }
        )
        {
            magazine.Driver.Resize(width, height);
            magazine.Driver.StepSeconds(0.5);
            Assert.Equal((shape, id, before), (PageGrid.InUse.Shape, tile.PuzzleID, Magazine.Page.ActivePanels.Count(static panel => panel.HasPuzzle)));
        }
        magazine.Driver.Press("Play for");
        magazine.Driver.StepSeconds(1);
        magazine.Driver.AssertNoErrors();
    }

    [Fact]
    public void An_event_at_the_foot_of_a_page_survives_a_turn_and_can_be_pressed()
    {
        const string name = "The lost letters";
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Special, 0);
        Footer.instance!.ShowActiveEvent(name, "Letters to find:", "3", "2 days");
        driver.Resize(1280, 720);
        driver.StepSeconds(1);
        // The pages of the special issue are shown in its place.
        Assert.Null(driver.TryFind(name));
        driver.Resize(768, 1024);
        driver.StepSeconds(1);
        driver.Press(name);
        driver.StepUntil(static () => ScreenTransitions.instance!.screen_HUB!.ActivePanel is not null, 5, "the card of the event");
    }
}
