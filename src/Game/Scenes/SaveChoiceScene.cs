namespace Gridwise.Scenes;

/// <summary>Builds the popups about other saves: the message that those of other computers were merged, the choice between two,
/// and the question whose this computer's is.</summary>
public static class SaveChoiceScene
{
    public static CloudDataFailedAutoMerge Build(Node layer)
    {
        const float width = 1120;
        const float height = 900;
        var panel = PopupFrame.Build<CloudDataFailedAutoMerge>(layer, "Two saves", height, width);
        panel.Question = PopupFrame.Title(panel, "");
        panel.Advice = PopupFrame.Paragraph(panel, "", 160, 130);
        panel.Shared = Card(panel, 0, StringTable.Get("saves_shared"), true);
        panel.Own = Card(panel, 1, StringTable.Get("saves_own"), false);
        panel.ChoosingButtons = PopupFrame.Buttons(panel, (StringTable.Get("saves_choose"), Theme.Action, panel.Clicked_Confirm));
        panel.ConfirmingButtons = PopupFrame.Buttons(
            panel,
            (StringTable.Get("saves_back"), Theme.PaperShade, panel.Clicked_Back),
            (StringTable.Get("saves_continue"), Theme.Action, panel.Clicked_Continue)
        );
        const float side = 84;
        const float edge = 40;
        RoundButton.Build(panel.Node, "help", width - edge - side, edge, true, side, Theme.PaperShade).Clicked += panel.Clicked_Help;
        panel.Node.Active = false;
        return CloudDataFailedAutoMerge.instance = panel;
    }

    public static CloudDataChanged BuildNews(Node layer)
    {
        const float height = 720;
        const float line = 440;
        var panel = PopupFrame.Build<CloudDataChanged>(layer, "Other computer", height);
        PopupFrame.Title(panel, StringTable.Get("saves_news"));
        PopupFrame.Paragraph(panel, StringTable.Get("saves_news.message"), 160, 230);
        Lay.Words(panel.Node, StringTable.Get("saves_news.again"), Theme.PopupPadding + 40, line, 600, SwitchPiece.Height, Theme.Label, Theme.Ink);
        panel.ShowAgain = SwitchPiece.Build(panel.Node, PopupFrame.Width - Theme.PopupPadding - 40 - SwitchPiece.Width, line);
        PopupFrame.Buttons(
            panel,
            (StringTable.Get("settings_help"), Theme.PaperShade, panel.HelpPressed),
            (StringTable.Get("button_continue"), Theme.Action, panel.ContinuePressed)
        );
        panel.Node.Active = false;
        return CloudDataChanged.instance = panel;
    }

    public static WhoseGame BuildOwner(Node layer)
    {
        var panel = PopupFrame.Build<WhoseGame>(layer, "Whose game", 820);
        PopupFrame.Title(panel, StringTable.Get("saves_whose"));
        var ground = Lay.Area(
            panel.Node,
            "Game",
            Theme.PopupPadding,
            164,
            PopupFrame.Width - 2 * Theme.PopupPadding,
            216,
            Theme.PaperShade,
            Theme.RadiusMedium
        );
        panel.Details = Lay.Words(ground.Node, "", 32, 20, ground.Rect.Width - 64, 176, Theme.Label, Theme.Ink, align: TextAlign.Centre);
        panel.Details.LineHeight = 1.4f;
        PopupFrame.Paragraph(panel, StringTable.Get("saves_whose.message"), 404, 220);
        var buttons = PopupFrame.Buttons(
            panel,
            (StringTable.Get("saves_whose.no"), Theme.PaperShade, panel.NoPressed),
            (StringTable.Get("saves_whose.yes"), Theme.Action, panel.YesPressed)
        );
        // The player may still press Enter for the form behind, and a merge can't be undone.
        buttons[1].AnswersEnter = false;
        panel.Node.Active = false;
        return WhoseGame.instance = panel;
    }

    private static CloudDataFailedAutoMerge.SaveCard Card(CloudDataFailedAutoMerge panel, int place, string words, bool shared)
    {
        const float width = 494;
        const float height = 340;
        const float gap = 20;
        var ground = Lay.Area(panel.Node, words, Theme.PopupPadding + place * (width + gap), 324, width, height, Theme.PaperShade, Theme.RadiusMedium);
        Lay.Words(ground.Node, words, 32, 28, width - 64, 52, 44, Theme.Ink, Face.Fraunces700);
        var details = Lay.Words(ground.Node, "", 32, 96, width - 64, 216, Theme.Label, Theme.Ink);
        (details.LineHeight, details.ShrinkTo) = (1.5f, 28);
        ground.Node.Add<Button>(button => button.Target = ground).Clicked += () => panel.Clicked_Save(shared);
        var group = ground.Node.Add<CanvasGroup>();
        var fade = ground.Node.Add<Tween>(tween =>
        {
            tween.Duration = Theme.Fade;
            tween.ClosedAlpha = 0.3f;
        });
        return new CloudDataFailedAutoMerge.SaveCard(ground, details, group, fade);
    }
}
