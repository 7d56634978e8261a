using System.Numerics;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using ImGuiNET;

namespace Gridwise.Game.Tests.AppFrame;

public sealed class DeveloperPanelTests
{
    /// <summary>Opens every page of each group by clicking, and checks that it is drawn without errors.</summary>
    [Fact]
    public void Every_page_opens_with_a_press()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, 0);
        var panel = driver.World.Developer;
        var (draw, row) = (panel.Draw, 20f);
        panel.Draw = () =>
        {
            draw();
            row = ImGui.GetTextLineHeight();
        };
        panel.Visible = true;
        driver.Step(3);
        HashSet<string> opened = [];
        foreach (var group in new[] { new[] { "Application", "System" }, ["Purse", "Game"], ["Services", "Adverts"] })
        {
            foreach (var front in group)
                for (var y = 60f; y < World.Height - 100; y += row * 0.8f)
                {
                    panel.Visible = true;
                    // Clicking the group has collapsed it.
                    panel.Page = "Log";
                    panel.Page = front;
                    driver.Step();
                    Press(new Vector2(driver.World.View.Left + 150, World.Height - y));
                    if (panel.Page != front)
                        opened.Add(panel.Page);
                }
        }
        Assert.Equal("", string.Join(", ", panel.Pages.Except(opened)));
        driver.AssertNoErrors();

        void Press(Vector2 point)
        {
            driver.World.Input.PointerMoved(point);
            driver.Step();
            driver.World.Input.PointerPressed(point);
            driver.Step();
            driver.World.Input.PointerReleased(point);
            driver.Step(2);
        }
    }
}
