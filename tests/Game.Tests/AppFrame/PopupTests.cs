using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Scenes;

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
}
