/*
 * Looks at every page of the developer panel, first over a Sudoku and then at home. In between, it
 * shows that an open panel halts a change of screens: the change begins, stands still for 40
 * seconds while the panel is visible, and reaches the home screen once the panel is hidden.
 */
using Gridwise.AppFrame;
using Gridwise.Rules;

namespace Gridwise.Tour;

/// <summary>Opens every page of the developer panel.</summary>
public sealed class DeveloperPanel
{
    [Fact]
    public void Every_page_opens_at_home_and_in_a_puzzle()
    {
        using var player = new Player(new DateTime(2027, 1, 15, 8, 0, 0));
        player.WaitFor(GameState.STATE.ShowingDailyPage);
        player.Open(PuzzleType.Sudoku);
        Browse(player, "puzzle");
        player.Press("back");
        player.WaitFor(GameState.STATE.ShowingDailyPage);
        player.Press("home");
        // The panel stops the game on its way to the home screen. The game gets there once the panel is closed.
        var driver = player.Driver;
        driver.StepSeconds(1);
        driver.Press("Stop Tutorial");
        // Stops while the change is under way, so that the panel opens in the middle of it.
        driver.StepUntil(GameState.IsSwitching);
        var state = GameState.currentState;
        driver.World.Developer.Visible = true;
        driver.StepSeconds(40);
        Assert.Equal((state, true), (GameState.currentState, GameState.IsSwitching()));
        driver.World.Developer.Visible = false;
        player.WaitFor(GameState.STATE.ShowingHUB);
        Browse(player, "home");
    }

    private static void Browse(Player player, string place)
    {
        var panel = player.Driver.World.Developer;
        panel.Visible = true;
        // The loop runs over a copy, so a change to Pages cannot disturb it.
        foreach (var page in panel.Pages.ToArray())
        {
            panel.Page = page;
            player.Driver.StepSeconds(0.2);
            player.Look($"{place}, {page}");
        }
        panel.Visible = false;
        player.Driver.StepSeconds(0.5);
    }
}
