using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Hub;
using Gridwise.Overview;
using Gridwise.Pages;
using Gridwise.Player.Content;

namespace Gridwise.Game.Tests.Pages;

public class OverviewTests
{
    [Fact]
    public void The_menu_leads_to_every_page_and_back()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Choose("Overview");
        var pages = driver.FindAll<APage>().Where(static page => page.Node.ActiveInTree).ToList();
        Assert.Equal(14, pages.Count(static page => page.Button.Interactable));
        driver.Press(pages[2]);
        driver.StepUntil(() => Magazine.Screen.totallyVisible, 10, "the page");
        Assert.Equal(3, DailyPageScreen.ActivePage!.PageNumber);
        driver.StepSeconds(1);

        Choose("Today");
        driver.StepUntil(() => DailyPageScreen.ActivePage!.PageNumber == 14 && Magazine.Screen.totallyVisible, 10, "today's page");
        driver.StepSeconds(1);
        Choose("Specials");
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 10, "the home screen");
        Assert.True(ScreenTransitions.instance!.screen_HUB!.panel_Specials.PanelOpened);
        driver.AssertNoErrors();

        void Choose(string place)
        {
            driver.Press("menu");
            driver.StepSeconds(1);
            driver.Press(place);
            driver.StepSeconds(1);
        }
    }

    [Fact]
    public void Special_issues_show_as_they_are_now()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var issue = ManageIssues.instance!.SpecialIssues[0];
        foreach (var locked in new[] { true, false })
        {
            issue.Locked = locked;
            driver.Press("menu");
            driver.StepSeconds(1);
            driver.Press("Overview");
            driver.StepSeconds(1);
            driver.Find<IssueOverview>().Show(issue);
            driver.StepSeconds(1);
            Assert.Equal("Mixed puzzles", driver.Find<SpecialIssueContainer>().Title.Value);
            Assert.Equal(!locked, driver.Find(issue.GetDisplayTitle()).Get<Button>()!.Interactable);
            driver.Find<IssueOverview>().Clicked_Close();
            driver.StepSeconds(1);
        }
        driver.AssertNoErrors();
    }

    /// <summary>The pages are below the covers, or in a wide window beside them.</summary>
    [Theory]
    [InlineData(576, 1024, Key.Down)]
    [InlineData(1280, 720, Key.Tab)]
    public void Keys_lead_from_a_cover_to_a_page(int width, int height, Key next)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Resize(width, height);
        driver.StepSeconds(1);
        driver.Press("menu");
        driver.StepSeconds(1);
        driver.Press("Overview");
        driver.StepSeconds(1);
        driver.Find<IssueOverview>().Clicked_Other();
        driver.StepSeconds(1);
        driver.World.Focus.Show(driver.Find<SpecialIssueContainer>().Node.GetBelow<HUBSpecialIssue>()!.Node.Parent!);
        driver.Press(next);
        driver.Press(Key.Enter);
        driver.StepUntil(() => Magazine.Screen.totallyVisible && DailyPageScreen.ActiveIssue is { HasDate: false }, 10, "the page");
        driver.AssertNoErrors();
    }
}
