using SkiaSharp;

namespace Gridwise.Scenes;

/// <summary>Builds the home screen, with panels for the suggestions, the month and the special issues.</summary>
public static class HomeScene
{
    private static readonly Color Dark = Color.Bytes(48, 62, 96);
    private static readonly Color DarkGreen = Color.Bytes(26, 52, 38);

    public static readonly Color SuggestionsGround = Color.Bytes(74, 107, 172);
    public static readonly Color SpecialsFoot = Color.Bytes(37, 86, 56);

    public static HUBScreen Build(Node layer, ManageIssues issues)
    {
        layer.Add<Canvas>();
        layer.Add<CanvasGroup>();
        var ground = layer.Add<Panel>(panel => panel.Color = Theme.DeepBlue);
        var wide = WideSheet.Build(layer, Theme.DeepBlue);
        var sheet = SheetLayer.Build("Panels", layer);
        var screen = layer.Add(
            new HUBScreen
            {
                background = ground,
                WideGround = wide.Ground,
                Sheet = sheet.Node,
            }
        );
        screen.panel_Challenges = Panel(
            screen,
            "Suggestions",
            330,
            SKRect.Create(48, 866, 1440, 330),
            Gradient.Down(SuggestionsGround, SuggestionsGround),
            Theme.LightBlue,
            Dark
        );
        screen.panel_Monthly = Panel(
            screen,
            "Month",
            740,
            SKRect.Create(1536, 168, 1104, 888),
            Gradient.Down(Color.Bytes(40, 62, 106), Color.Bytes(48, 73, 121)),
            Theme.HomeHeader,
            Dark
        );
        screen.panel_Specials = Panel(
            screen,
            "Specials",
            420,
            SKRect.Create(1536, 1068, 1104, 420),
            Gradient.Down(Color.Bytes(46, 106, 66), SpecialsFoot),
            Theme.Green,
            DarkGreen
        );
        screen.challenges = SuggestionsScene.Build(screen.panel_Challenges);
        screen.monthlyCalendar = CalendarScene.Build(screen.panel_Monthly, issues);
        screen.specialIssues = SpecialsScene.Build(screen.panel_Specials);
        screen.ScreenHeader = HeaderScene.Build(layer, Header.BarMode.HUB);
        screen.monthlyCalendar.OpenDay = OpenDayScene.Build(wide.Paper, screen.monthlyCalendar);
        sheet.LayoutChanged += HomeSheet.Build(screen, wide).Follow;
        issues.hubScreen = screen;
        issues.hubChallenges = screen.challenges;
        issues.hubCalendar = screen.monthlyCalendar;
        issues.hubSpecials = screen.specialIssues;
        return screen;
    }

    /// <summary>Builds the popups that let the player choose a page.</summary>
    public static void BuildPopups(HUBScreen screen, Node popups)
    {
        screen.monthlyCalendar.confirmPagePopup = CalendarScene.BuildConfirmPage(popups);
        screen.specialIssues.popupSelectPage = SpecialsScene.BuildPages(popups);
        screen.specialIssues.popuIssueLocked = SpecialsScene.BuildLocked(popups);
    }

    private static HUBPanel Panel(HUBScreen screen, string name, float height, SKRect widePlace, Gradient look, Color bar, Color surroundings)
    {
        var sheet = Node.At(name, screen.Sheet, HUBScreen.PanelLeft, 0, HUBScreen.PanelWidth, height);
        sheet.Add<Panel>(panel =>
        {
            panel.Gradient = look;
            panel.Radius = Theme.RadiusLarge;
        });
        sheet.Add<Mask>();
        var opened = Node.At("Opened", sheet, 0, 0, HUBScreen.PanelWidth, 1830);
        var panel = sheet.Add(
            new HUBPanel
            {
                Screen = screen,
                ClosedHeight = height,
                WidePlace = widePlace,
                BarColor = bar,
                Surroundings = surroundings,
                OpenContent = opened,
                Motion = Node.Filling("Motion", sheet).Add<Tween>(tween => (tween.Duration, tween.Target, tween.ClosedAlpha) = (Theme.PanelTime, opened, 0)),
                CloseButton = RoundButton.Build(opened, "close", 1328, 16, false, 76),
            }
        );
        var open = sheet.Add<Button>(button => (button.TakesFocus, button.Toggles) = (false, true));
        open.Clicked += panel.Pressed;
        panel.CloseButton.Clicked += panel.ClickedClose;
        return panel;
    }
}
