namespace Gridwise.Engagement;

/// <summary>The tour of the home screen: it leads from panel to panel, and lets nothing else be touched meanwhile. One that is left half-way begins again at the next visit.</summary>
public sealed partial class Tutorial
{
    // Set by the scene.
    public ToolTipPopup hub_ToolTip { get; set; } = null!;
    public ToolTipPopup hub_ToolTipClick { get; set; } = null!;

    /// <summary>The arrow that opens the panel a bubble speaks of.</summary>
    public Button hub_Arrow { get; set; } = null!;

    /// <summary>Lies over home below its header during the tour: a press there hastens it.</summary>
    public Button hub_Cover { get; set; } = null!;

    private static HUBScreen? Hub => ScreenTransitions.instance?.screen_HUB;

    public static void Entering_HUB()
    {
        if (Instance is not { } tutorial) return;
        tutorial.DisableDPTutorial();
        if (tutorial.hubShown) return;
        tutorial.dp_ToolTip.Kill();
        tutorial.Active = ActiveTutorial.HUB_ShowWelcome;
        tutorial.hub_Cover.Node.Active = true;
        Hub?.DisableInput(null);
        GameSaveManager.tasks.BuildTasks();
        Hub?.LinkSuggestionsToTasks(false);
        Layers.Show(LayerKind.Panel, tutorial.hub_ToolTip, IsHUBTutorialActive, tutorial.GoBack);
    }

    public static void Entered_HUB()
    {
        if (Instance is { Active: ActiveTutorial.HUB_ShowWelcome } tutorial) tutorial.Explain("welcome", 1584, 440, ActiveTutorial.HUB_ShowWelcome);
    }

    public static void Exiting_HUB() => Instance?.DisableHUBTutorial();

    public static void PanelOpened()
    {
        if (Instance is not { } tutorial) return;
        switch (tutorial.Active)
        {
            case ActiveTutorial.HUB_ShowMonthlyA: tutorial.Explain("calendar.open", 1564, 460, ActiveTutorial.HUB_ShowMonthlyB); break;
            case ActiveTutorial.HUB_ShowSpecialIssuesA: tutorial.Explain("specials.open", 1236, 780, ActiveTutorial.HUB_ShowSpecialIssuesB); break;
            case ActiveTutorial.HUB_ShowChallengesA: tutorial.Explain("suggestions.open", 1420, 560, ActiveTutorial.HUB_ShowChallengesB); break;
        }
    }

    public static void PanelClosed()
    {
        if (Instance is not { } tutorial || Hub is not { } hub) return;
        switch (tutorial.Active)
        {
            case ActiveTutorial.HUB_ShowMonthlyC:
                hub.ScreenHeader?.FlashHUBButton(false);
                tutorial.Point("specials", hub.panel_Specials, ActiveTutorial.HUB_ShowSpecialIssuesA);
                break;
            case ActiveTutorial.HUB_ShowSpecialIssuesB:
                tutorial.Point("suggestions", hub.panel_Challenges, ActiveTutorial.HUB_ShowChallengesA);
                break;
        }
    }

    /// <summary>The player has read a bubble and closed it.</summary>
    public static void ToolTipHidden()
    {
        if (Instance is not { } tutorial || Hub is not { } hub) return;
        switch (tutorial.Active)
        {
            case ActiveTutorial.HUB_ShowWelcome:
                tutorial.Point("calendar", hub.panel_Monthly, ActiveTutorial.HUB_ShowMonthlyA);
                break;
            case ActiveTutorial.HUB_ShowMonthlyB:
                tutorial.PointHome();
                break;
            case ActiveTutorial.HUB_ShowSpecialIssuesB:
                hub.HUBButtonClicked();
                break;
            case ActiveTutorial.HUB_ShowChallengesB:
                tutorial.hubShown = tutorial.dailyPageShown = true;
                Remember(HUBShown, DailyPageShown);
                tutorial.Explain("end", 300, 520, ActiveTutorial.HUB_ShowCompleted);
                hub.HUBButtonClicked();
                break;
            case ActiveTutorial.HUB_ShowCompleted:
                tutorial.DisableHUBTutorial();
                break;
        }
    }

    /// <summary>Escape ends the tour, save where that waits for the open panel to be closed.</summary>
    private void GoBack()
    {
        if (Active == ActiveTutorial.HUB_ShowMonthlyC) Hub?.CloseActivePanel();
        else StopTutorial();
    }

    /// <summary>Ends the tour wherever it is.</summary>
    public void DisableHUBTutorial()
    {
        if (!IsHUBTutorialActive()) return;
        Active = ActiveTutorial.Inactive;
        hub_Cover.Node.Active = false;
        Hub?.ScreenHeader?.FlashHUBButton(false);
        hub_ToolTip.Kill();
        hub_ToolTipClick.Kill();
        hub_Arrow.Node.Active = false;
        Hub?.HUBButtonClicked();
        Hub?.EnableInput();
        Analytics.Record_TutorialEnd();
    }

    /// <summary>A bubble in the middle that is closed by its button.</summary>
    private void Explain(string words, float top, float height, ActiveTutorial next)
    {
        const float width = 980;
        Active = next;
        hub_ToolTipClick.Kill();
        hub_Arrow.Node.Active = false;
        Hub?.DisableInput(null);
        hub_ToolTip.Show(new((World.Width - width) / 2, top), new(width, height), ToolTipPopup.ArrowLocation.None, 0, StringTable.Get($"tutorial_hub.{words}"));
        hub_ToolTip.ShowButton(true, StringTable.Get(next == ActiveTutorial.HUB_ShowCompleted ? "tutorial_done" : "tutorial_next"));
    }

    /// <summary>A bubble above a panel, whose arrow opens it.</summary>
    private void Point(string words, HUBPanel panel, ActiveTutorial next)
    {
        const float width = 900, height = 130, margin = 40, arrow = 120, overlap = 12;
        Active = next;
        var top = Hub!.TopWhenClosed(panel);
        hub_Arrow.Node.Active = true;
        hub_Arrow.Rect.Place(World.Width / 2 - arrow / 2, top - arrow + overlap, arrow, arrow);
        opens = panel;
        hub_ToolTipClick.Show(new((World.Width - width) / 2, top - arrow + overlap - height - margin), new(width, height), ToolTipPopup.ArrowLocation.Bottom, 0, StringTable.Get($"tutorial_hub.{words}"));
    }

    /// <summary>A press beside all that the tour offers does what the tour waits for.</summary>
    public void Hasten()
    {
        if (hub_ToolTip.MessageBox.Active) hub_ToolTip.Hasten();
        else if (hub_ToolTipClick is { IsVisible: true, autoTeletype.IsWriting: true }) hub_ToolTipClick.Hasten();
        else if (hub_Arrow.Node.Active) OpenPanel();
        else if (Active == ActiveTutorial.HUB_ShowMonthlyC) Hub?.HUBButtonClicked();
    }

    private HUBPanel? opens;

    /// <summary>The arrow was pressed.</summary>
    public void OpenPanel() => opens?.Pressed();

    private void PointHome()
    {
        Active = ActiveTutorial.HUB_ShowMonthlyC;
        var header = Hub?.ScreenHeader;
        Hub?.DisableInput(header?.Node);
        header?.FlashHUBButton(true);
        hub_ToolTipClick.Show(new(32, 190), new(900, 150), ToolTipPopup.ArrowLocation.Top, (header?.hubButton?.Node.Centre.X ?? 0) - 32 - 450, StringTable.Get("tutorial_hub.calendar.close"));
    }
}
