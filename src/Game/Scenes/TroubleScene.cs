using Gridwise.Start;

namespace Gridwise.Scenes;

/// <summary>Builds the message that explains why the game can't start.</summary>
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
        PopupFrame.Buttons(
            panel,
            (StringTable.Get("trouble_close"), Theme.PaperShade, panel.ClosePressed),
            (StringTable.Get("trouble_again"), Theme.Action, panel.TryAgainPressed)
        );
        return scene;
    }
}
