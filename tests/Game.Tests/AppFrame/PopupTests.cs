using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Save;
using Gridwise.Save;
using Gridwise.Scenes;
using Gridwise.Ui.Popups;

namespace Gridwise.Game.Tests.AppFrame;

public sealed class PopupTests
{
    [Fact]
    public void Every_popup_the_game_can_ask_for_has_a_panel()
    {
        using var driver = new Driver();
        var scene = driver.World.Show(Node.Filling("Popups"));
        PopupController[] layers = [PopupsScene.BuildFirst(scene), PopupsScene.BuildSecond(scene)];
        foreach (var which in Enum.GetValues<PopupController.WhichPopup>().Where(static which => which > PopupController.WhichPopup.Background))
            Assert.True(layers.Any(layer => layer.Panel<PopupHandler>(which) is not null), $"{which} has none");
        driver.AssertNoErrors();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void News_bring_their_reward_once_however_they_are_left(bool collected)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var (coins, tokens) = (GameSaveManager.Coins, GameSaveManager.Tokens);
        PopupController.Instance!.ShowNewVersion(50, 1);
        driver.StepSeconds(1);
        for (var press = 0; collected && press < 2; press++)
            driver.Press(driver.Find<Popup_NewVersion>().rewardContainer);
        PopupController.Instance.HideCurrentPopup();
        driver.StepSeconds(3);
        Assert.Equal((coins + 50, tokens + 1), (GameSaveManager.Coins, GameSaveManager.Tokens));
        driver.AssertNoErrors();
    }

    [Fact]
    public void What_was_meant_for_the_page_does_not_answer_a_popup_that_comes_by_itself()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var question = PopupController.Instance!.ShowAllowNotifications();
        for (var hurry = 0; hurry < 2; hurry++)
        {
            driver.StepSeconds(0.1);
            driver.Press(question.popupHandler!.Node.GetBelow<Button>()!);
            driver.Press(Key.Escape);
        }
        driver.StepSeconds(1);
        Assert.True(question.IsOpen);
        driver.Press(question.popupHandler!.Node.GetBelow<Button>()!);
        driver.StepSeconds(1);
        Assert.False(question.IsOpen);
    }

    [Fact]
    public void A_calm_click_beside_a_popup_closes_it_unless_it_has_to_be_answered()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var beside = new Vector2(20, 20);
        var restart = PopupController.Instance!.ShowConfirmRestart();
        for (var hurry = 0; hurry < 5; hurry++)
        {
            driver.Press(beside);
            driver.StepSeconds(0.1);
        }
        driver.StepSeconds(1);
        driver.Drag(beside, new Vector2(20, 200));
        driver.Press(beside, clickCount: 2);
        driver.Press(restart.popupHandler!.Node.Centre);
        driver.StepSeconds(1);
        Assert.True(restart.IsOpen);
        driver.Press(beside);
        driver.StepSeconds(1);
        Assert.Equal((false, PopupButton.No), (restart.IsOpen, restart.Answer));

        var choice = PopupController.Instance2!.ShowCustomPopup(CloudDataFailedAutoMerge.instance!);
        driver.StepSeconds(2);
        driver.Press(beside);
        driver.StepSeconds(1);
        Assert.True(choice.IsOpen);
        driver.AssertNoErrors();
    }
}
