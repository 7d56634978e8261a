using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Hub;
using Gridwise.Puzzles.Desk;
using Gridwise.Ui;
using Gridwise.Ui.Popups;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.AppFrame;

public sealed class LayersTests
{
    /// <summary>Whatever was opened in which order, Escape closes what is on top. Commands only wait for popups that need an answer.</summary>
    [Fact]
    public void Escape_peels_off_what_lies_in_front()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Reach(Place.Page);
        var screens = ScreenTransitions.instance!;
        Action[] open = [GetHelp.ShowGuide, screens.settingsPanel!.Show, CurrencyPanel.instance!.ShowTokens, screens.notices!.Show];
        Func<bool>[] isOpen =
        [
            PopupController.Instance2!.IsVisible,
            PopupController.Instance!.IsVisible,
            () => CurrencyPanel.instance.IsOpen,
            screens.notices.IsVisible,
        ];
        foreach (var layer in open.Reverse().Skip(1).Append(open[^1]))
            layer();
        driver.StepSeconds(1);
        for (var closed = 0; closed <= open.Length; closed++)
        {
            Assert.Equal(isOpen.Select((_, layer) => layer >= closed), isOpen.Select(static layer => layer()));
            Assert.Equal((closed >= 2, closed == open.Length), (GameState.CanProcessPayload(), Layers.PlayerIsFree));
            driver.Press(Key.Escape);
            driver.StepSeconds(1);
        }
        Assert.Equal(GameState.STATE.ShowingHUB, GameState.currentState);
        driver.AssertNoErrors();
    }

    /// <summary>The link of an event can come at any time. The menu would still be open when the player comes back.</summary>
    [Theory]
    [InlineData(Place.Home)]
    [InlineData(Place.Page)]
    public void Whoever_is_led_to_an_event_leaves_no_open_menu_behind(Place place)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Reach(place);
        driver.Press("menu");
        driver.StepSeconds(0.5);
        var left = driver.FindAll<Header>().Single(static header => header.MenuIsOpen);
        GameState.instance!.GotoHUB(HUBMode.Challenges);
        driver.StepSeconds(2);
        Assert.Equal((false, true), (left.MenuIsOpen, Layers.PlayerIsFree));
        driver.AssertNoErrors();
    }
}
