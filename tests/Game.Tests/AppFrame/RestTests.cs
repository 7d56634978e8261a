using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.AppFrame;

/// <summary>Animations that catch the player's eye end after a while, as they would keep the computer busy.</summary>
public sealed class RestTests
{
    [Fact]
    public void The_first_page_comes_to_rest()
    {
        AllScenes.Register();
        using var driver = new Driver(static world => world.LoadScene("Game"));
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        AssertRests(driver);
    }

    [Fact]
    public void Home_and_the_board_of_a_new_kind_come_to_rest()
    {
        using var magazine = new Magazine();
        AssertRests(magazine.Driver);
        magazine.OpenLastCell(Magazine.Month, 13);
        AssertRests(magazine.Driver);
    }

    private static void AssertRests(Driver driver)
    {
        driver.StepSeconds(40);
        var changes = driver.World.Changes;
        driver.StepSeconds(15);
        Assert.Equal(changes, driver.World.Changes);
    }
}
