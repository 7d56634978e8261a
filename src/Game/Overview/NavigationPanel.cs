namespace Gridwise.Overview;

/// <summary>The buttons for the magazine's four main screens, at the top of the menu. The one for the current screen is disabled.</summary>
public sealed class NavigationPanel : Component
{
    private static readonly Color Resting = new(0.7f, 0.72f, 0.78f);

    // Set by the scene.
    public Button Issues { get; set; } = null!;
    public Button SpecialIssues { get; set; } = null!;
    public Button DailyPage { get; set; } = null!;
    public Button Overview { get; set; } = null!;

    private static ScreenTransitions? Screens => ScreenTransitions.instance;

    /// <summary>Updates the buttons when the menu opens.</summary>
    public void Opening()
    {
        var home = GameState.currentState == GameState.STATE.ShowingHUB ? Screens?.screen_HUB : null;
        var today = ManageIssues.instance is { } issues && issues.FindToday(out var issue, out var page) ? issue!.Pages[page] : null;
        var isThere = GameState.currentState == GameState.STATE.ShowingDailyPage && today is not null && DailyPageScreen.IsThisPageActive(today);
        Enable(Issues, home?.panel_Monthly.PanelOpened != true, Color.Bytes(188, 46, 40));
        Enable(SpecialIssues, home?.panel_Specials.PanelOpened != true, Color.Bytes(146, 4, 212));
        // During the tutorial, new players stay on the first pages.
        Enable(DailyPage, today is not null && !isThere && !Tutorial.IsHUBBlocked(), Color.Bytes(96, 125, 193));
        Enable(Overview, !Tutorial.IsHUBBlocked(), Color.Bytes(25, 149, 112));
    }

    public void Clicked_Issues() => Screens?.GoHome(HUBMode.Calendar);

    public void Clicked_SpecialIssues() => Screens?.GoHome(HUBMode.Specials);

    public void Clicked_DailyPage()
    {
        Sfx.Play("SettingsButton");
        if (ManageIssues.instance is { } issues && issues.FindToday(out var issue, out var page))
            Screens?.ShowPage(issue!, page);
    }

    public void Clicked_Overview()
    {
        Sfx.Play("SettingsButton");
        Screens?.overview?.Show();
    }

    private static void Enable(Button button, bool enabled, Color lit)
    {
        button.Interactable = enabled;
        button.Node.GetBelow<Icon>()!.Color = enabled ? lit : Resting;
    }
}
