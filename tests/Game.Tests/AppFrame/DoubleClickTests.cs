using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engagement;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Hub;
using Gridwise.Rules;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.AppFrame;

public sealed class DoubleClickTests
{
    private static HUBScreen Home => ScreenTransitions.instance!.screen_HUB!;

    /// <summary>Many people double-click everything. Their second click would otherwise hit what has appeared there:
    /// a suggestion, a cover, or the area that skips an animation.</summary>
    [Theory]
    [InlineData(768, 1024, 0.1)]
    [InlineData(768, 1024, 0.4)]
    [InlineData(1344, 768, 0.1)]
    [InlineData(1344, 768, 0.4)]
    public void A_double_click_does_no_more_than_a_single_one(int width, int height, double seconds)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Resize(width, height);
        driver.StepSeconds(0.5);
        foreach (var panel in new[] { Home.panel_Monthly, Home.panel_Challenges, Home.panel_Specials })
        {
            DoubleClick(panel.Rect.FromDrawing(panel.Rect.Size * (panel == Home.panel_Monthly ? new Vector2(0.5f, 0.02f) : new Vector2(0.7f, 0.8f))));
            driver.StepSeconds(1);
            Assert.Equal((GameState.STATE.ShowingHUB, panel), (GameState.currentState, Home.ActivePanel));
            if (panel == Home.panel_Monthly)
            {
                var kind = driver.FindAll<IssueGameButton>().First();
                DoubleClick(kind.Node.Centre);
                Assert.True(kind.Selected);
            }
            Home.CloseActivePanel();
            driver.StepSeconds(1);
        }

        magazine.Open(Magazine.Month, Places.Today);
        magazine.Play(Magazine.Tile(PuzzleType.Sudoku));
        magazine.Solve();
        driver.StepUntil(() => driver.CanPress("Collect"), 30, "the reward");
        DoubleClick(driver.Find("Collect").Centre);
        Assert.True(driver.Find<SuggestionCompleted>().NewGroup.Alpha < 1);

        void DoubleClick(Vector2 place)
        {
            driver.Press(place);
            driver.StepSeconds(seconds);
            driver.Press(place, clickCount: 2);
        }
    }

    /// <summary>Otherwise, who double-clicks everything couldn't turn off the music, enter a digit or read what a helper does.</summary>
    [Theory]
    [InlineData("Settings", "music")]
    [InlineData("Privacy.Ask", "How you play")]
    [InlineData("Home.Events.Suggestions", "info")]
    [InlineData("Sudoku", "Pen 1")]
    [InlineData("Sudoku", "Show errors")]
    [InlineData("Picture sweep", "Lives")]
    public void The_second_click_doesnt_take_back_the_first(string scene, string control)
    {
        AllScenes.Register();
        var once = Click(1, byFinger: false);
        Assert.Equal(once, Click(2, byFinger: false));
        Assert.Equal(once, Click(2, byFinger: true));

        string Click(int times, bool byFinger)
        {
            using var driver = new Driver(world => world.LoadScene(scene));
            driver.StepSeconds(2);
            var place = driver.Find(control).Centre;
            for (var click = 1; click <= times; click++)
            {
                if (byFinger)
                {
                    // Each touch is a new finger. Older hands are slower.
                    driver.World.Input.PointerPressed(place, id: click);
                    driver.World.Input.PointerReleased(place, id: click);
                    driver.StepSeconds(0.4);
                    continue;
                }
                driver.Press(place, clickCount: click);
                driver.StepSeconds(0.2);
            }
            driver.StepSeconds(1);
            var controls = driver.FindAll<Selectable>().Select(static one => $"{one.Interactable} {(one as Toggle)?.On}");
            return string.Join('|', driver.FindAll<Text>().Select(static text => text.Value).Concat(controls));
        }
    }
}
