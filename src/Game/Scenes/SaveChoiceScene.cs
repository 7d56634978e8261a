namespace Gridwise.Scenes;

/// <summary>The popup that asks which of two saves to keep.</summary>
public static class SaveChoiceScene
{
    public static CloudDataFailedAutoMerge Build(Node layer)
    {
        const float width = 1120, height = 900;
        var panel = PopupFrame.Build<CloudDataFailedAutoMerge>(layer, "Two saves", height, width);
        PopupFrame.Title(panel, "Which save is yours?");
        PopupFrame.Paragraph(panel, "Your computers have played apart for too long to count their coins together. Choose the one to go on with.", 160, 130);
        panel.Shared = Card(panel, 0, "The shared save", true);
        panel.Own = Card(panel, 1, "This computer's", false);
        PopupFrame.Buttons(panel, ("Go on with it", Theme.Action, panel.Clicked_Continue));
        panel.Node.Active = false;
        return CloudDataFailedAutoMerge.instance = panel;
    }

    private static CloudDataFailedAutoMerge.SaveCard Card(CloudDataFailedAutoMerge panel, int place, string words, bool shared)
    {
        const float width = 494, height = 340, gap = 20;
        var ground = Lay.Area(panel.Node, words, Theme.PopupPadding + place * (width + gap), 324, width, height, Theme.PaperShade, Theme.RadiusMedium);
        Lay.Words(ground.Node, words, 32, 28, width - 64, 52, 44, Theme.Ink, Face.Fraunces700);
        var details = Lay.Words(ground.Node, "", 32, 96, width - 64, 216, Theme.Label, Theme.Ink);
        details.LineHeight = 1.5f;
        ground.Node.Add<Button>(button => button.Target = ground).Clicked += () => panel.Choose(shared);
        return new CloudDataFailedAutoMerge.SaveCard(ground, details);
    }
}
