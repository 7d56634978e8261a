namespace Gridwise.Scenes;

/// <summary>The home screen: room for the level's strip, then suggestions, month and special issues.</summary>
public static class HomeScene
{
    private static readonly Color Dark = Color.Bytes(48, 62, 96), DarkGreen = Color.Bytes(26, 52, 38);

    public static HUBScreen Build(Node layer, ManageIssues issues)
    {
        layer.Add<Canvas>();
        layer.Add<CanvasGroup>();
        var ground = layer.Add<Panel>(panel => panel.Color = Theme.DeepBlue);
        var screen = layer.Add<HUBScreen>(screen => screen.background = ground);
        screen.panel_Challenges = Panel(screen, "Suggestions", 330, Gradient.Down(Color.Bytes(74, 107, 172), Color.Bytes(74, 107, 172)), Theme.LightBlue, Dark);
        screen.panel_Monthly = Panel(screen, "Month", 740, Gradient.Down(Color.Bytes(40, 62, 106), Color.Bytes(48, 73, 121)), Theme.Blue, Dark);
        screen.panel_Specials = Panel(screen, "Specials", 420, Gradient.Down(Color.Bytes(46, 106, 66), Color.Bytes(37, 86, 56)), Theme.Green, DarkGreen);
        screen.challenges = SuggestionsScene.Build(screen.panel_Challenges);
        screen.monthlyCalendar = CalendarScene.Build(screen.panel_Monthly, issues);
        screen.specialIssues = SpecialsScene.Build(screen.panel_Specials);
        screen.ScreenHeader = HeaderScene.Build(layer, Header.BarMode.HUB);
        (issues.hubScreen, issues.hubChallenges, issues.hubCalendar, issues.hubSpecials) = (screen, screen.challenges, screen.monthlyCalendar, screen.specialIssues);
        return screen;
    }

    /// <summary>The popups in which the player chooses a page.</summary>
    public static void BuildPopups(HUBScreen screen, Node popups)
    {
        screen.monthlyCalendar.confirmPagePopup = CalendarScene.BuildConfirmPage(popups);
        screen.specialIssues.popupSelectPage = SpecialsScene.BuildPages(popups);
        screen.specialIssues.popuIssueLocked = SpecialsScene.BuildLocked(popups);
    }

    private static HUBPanel Panel(HUBScreen screen, string name, float height, Gradient look, Color bar, Color surroundings)
    {
        var sheet = Node.At(name, screen.Node, HUBScreen.PanelLeft, 0, HUBScreen.PanelWidth, height);
        sheet.Add<Panel>(panel =>
        {
            panel.Gradient = look;
            panel.Radius = Theme.RadiusLarge;
        });
        sheet.Add<Mask>();
        var panel = sheet.Add<HUBPanel>(panel =>
        {
            panel.Screen = screen;
            panel.ClosedHeight = height;
            panel.BarColor = bar;
            panel.Surroundings = surroundings;
            panel.OpenContent = Node.At("Opened", sheet, 0, 0, HUBScreen.PanelWidth, 1830);
            panel.Motion = Node.Filling("Motion", sheet).Add<Tween>(tween => (tween.Duration, tween.Target, tween.ClosedAlpha) = (Theme.PanelTime, panel.OpenContent, 0));
        });
        var open = sheet.Add<Button>(button => button.TakesFocus = false);
        open.Clicked += panel.Pressed;
        var close = RoundButton.Build(panel.OpenContent, "close", 1328, 16, false, 76);
        close.Clicked += panel.ClickedClose;
        return panel;
    }
}
