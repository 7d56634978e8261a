using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Events;
using Gridwise.Game.Tests.Pages;
using Gridwise.Hub;
using Gridwise.Pages;
using Gridwise.Player.Content;
using Gridwise.Press.Database;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.Hub;

public class ShelfTests
{
    /// <summary>The covers with the pieces are hidden in the piles.</summary>
    [Fact]
    public void Piles_of_solved_issues_show_the_pieces_of_events_until_they_are_won()
    {
        using var driver = new Driver(static world =>
        {
            AllScenes.Register();
            world.LoadScene("Home.Specials.Solved");
        });
        driver.StepUntil(() => driver.FindAll<EventBadge>().Any(), 20, "the pieces");
        driver.StepSeconds(1);
        var shelves = driver.Find<HUBSpecials>().Shelves.Take(driver.FindAll<HUBShelf>().Count()).ToList();
        Assert.Equal(shelves.Where(static shelf => PiecesOf(shelf).Any()).Select(static shelf => shelf.Title), Shown());
        var fewest = shelves.Where(static shelf => PiecesOf(shelf).Any()).MinBy(static shelf => PiecesOf(shelf).Count())!;
        foreach (var place in PiecesOf(fewest).ToList())
            PuzzleEvents.Instance!.ShowingPuzzleCompleted(place.type, place.ID);
        driver.StepSeconds(1);
        Assert.DoesNotContain(fewest.Title, Shown());
        driver.AssertNoErrors();

        IEnumerable<string> Shown() =>
            driver
                .FindAll<HUBShelf>()
                .Where(static view => view.completedIssues.Node.GetAllBelow<EventBadge>(inactiveToo: false).Count > 0)
                .Select(static view => view.title.Value);

        static IEnumerable<FoundPuzzleLocation> PiecesOf(HUBSpecialIssueContainer shelf) =>
            shelf.Issues.SelectMany(PuzzleEvents.PiecesIn).Select(static open => open.Piece.PuzzleLocation!);
    }

    [Fact]
    public void A_pile_alone_on_its_shelf_stays_in_its_place()
    {
        using var driver = new Driver(static world =>
        {
            AllScenes.Register();
            world.LoadScene("Home.Specials.Solved");
        });
        driver.StepUntil(() => driver.FindAll<HUBCompletedSpecialsStack>().Any(), 20, "the piles");
        driver.StepSeconds(1);
        var pile = driver.FindAll<HUBCompletedSpecialsStack>().First().Node;
        var place = pile.Centre;
        driver.Drag(place, place - new Vector2(150, 0));
        driver.StepSeconds(1);
        Assert.Equal(place, pile.Centre);
    }

    [Fact]
    public void A_begun_issue_stays_at_home_even_if_its_tag_fits_no_shelf()
    {
        using var magazine = new Magazine();
        PuzzleDataManager.instance!.Database!.Run("UPDATE Issue SET Description='#TAG:orchard' WHERE IssueID=?", Magazine.Special);
        ManageIssues.instance!.TakeIn(Magazine.Special);
        var issue = PuzzleDataManager.instance.GetIssueUsingDBID(Magazine.Special)!;
        var home = ScreenTransitions.instance!.screen_HUB!.specialIssues;
        Assert.DoesNotContain(issue, home.ContinuePlaying);
        magazine.OpenLastCell(Magazine.Special, 0);
        Assert.Contains(issue, home.ContinuePlaying);
        magazine.Driver.AssertNoErrors();
    }

    [Fact]
    public void Enter_opens_the_page_of_a_special_issue_that_was_selected_last()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var home = ScreenTransitions.instance!.screen_HUB!;
        foreach (var choose in new Action[] { () => driver.Press(driver.FindAll<HUBSpecialPage>().Last()), () => driver.Press(Key.Enter) })
        {
            home.specialIssues.Clicked_Issue(ManageIssues.instance!.SpecialIssues[0]);
            driver.StepSeconds(1);
            choose();
            driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingDailyPage, 5, "the page");
            Assert.Equal(2, DailyPageScreen.ActivePage!.PageNumber);
            driver.StepSeconds(1);
            ScreenTransitions.instance.ShowHUB(HUBMode.Summary, false);
            driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 5, "the home screen");
            driver.StepSeconds(1);
        }
        driver.AssertNoErrors();
    }

    /// <summary>Short shelves share a row. A spread pile gets its own row until it is closed.</summary>
    [Fact]
    public void Shelves_fill_the_width_without_lying_on_each_other()
    {
        using var driver = new Driver(static world =>
        {
            AllScenes.Register();
            world.LoadScene("Home.Specials");
        });
        driver.StepUntil(() => driver.FindAll<HUBShelf>().Any(), 10, "the shelves");
        driver.StepSeconds(1);
        var before = Places();
        Assert.True(before.Count > before.GroupBy(static place => place.Top).Count());
        var pile = driver.FindAll<HUBCompletedSpecialsStack>().First();
        pile.Clicked();
        driver.StepSeconds(1);
        Assert.Single(Places(), place => place.Top == Places()[0].Top);
        driver.Press(pile.Node.GetAllBelow<HUBSpecialIssue>(inactiveToo: false)[0]);
        driver.StepSeconds(1);
        Assert.Equal(pile.Node.GetAllBelow<HUBSpecialIssue>(inactiveToo: false)[0].issue, driver.Find<HUBPopupSelectSpecialPage>().specialIssue.issue);
        driver.Press("Not now");
        driver.StepSeconds(1);
        pile.Clicked();
        driver.StepSeconds(1);
        Assert.Equal(before, Places());
        driver.AssertNoErrors();

        List<(float Top, float Left, float Width)> Places()
        {
            var places = driver
                .FindAll<HUBShelf>()
                .Select(static shelf => (shelf.Rect.Y, shelf.Rect.FromDrawing(default).X, shelf.Rect.Width))
                .OrderByDescending(static place => place.Y)
                .ThenBy(static place => place.X)
                .ToList();
            foreach (var (one, next) in places.Zip(places.Skip(1)))
                Assert.True(one.Y != next.Y || one.X + one.Width <= next.X + 1);
            return places;
        }
    }
}
