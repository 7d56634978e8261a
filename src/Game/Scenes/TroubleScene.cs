using Gridwise.Start;

namespace Gridwise.Scenes;

/// <summary>A sheet of paper on the magazine's desk that says why the game can't be there.</summary>
public static class TroubleScene
{
    public static Node Build(string title, string message)
    {
        const float height = 740;
        var scene = Node.Filling("Trouble");
        Node.Beyond("Desk", scene).Add<Panel>(desk => desk.Color = Theme.Blue);
        Lay.Glyph(MiddleLayer.Build(scene), "gridwise", (World.Width - 240) / 2, 240, 240);
        var panel = PopupFrame.Build<TroublePanel>(scene, "Trouble", height);
        PopupFrame.Title(panel, title);
        PopupFrame.Paragraph(panel, message, 170, height - 170 - PushButton.Height - 2 * Theme.PopupPadding);
        PopupFrame.Buttons(panel, (StringTable.Get("trouble_close"), Theme.PaperShade, panel.ClosePressed), (StringTable.Get("trouble_again"), Theme.Action, panel.TryAgainPressed));
        return scene;
    }
}
