using System.Numerics;

namespace Gridwise.Hub;

/// <summary>The home screen: the player's level, and three panels. One at a time can open over the whole screen.</summary>
public sealed class HUBScreen : PuzzleScreen, IHomeScreen
{
    private const int EnoughForHome = 5;
    private const float ClosedTop = 222;
    private const float OpenTop = 210;
    private const float OpenHeight = 1830;
    private const float StripHeight = 280;
    private const float LeastGap = 12;
    private const float LeastGrowth = 240;
    private const float MostGrowth = 560;

    /// <summary>The left edge and the width of all panels.</summary>
    public const float PanelLeft = 48;
    public const float PanelWidth = 1440;

    private HUBMode defaultMode;
    private (Issue Issue, PageDefinition Page)? defaultPage;
    private Vector3 laidOut = new(-1);
    private DateTime lastOpening;

    // Set by the scene, as these need the screen first.
    public HUBPanel panel_Challenges { get; set; } = null!;
    public HUBPanel panel_Monthly { get; set; } = null!;
    public HUBPanel panel_Specials { get; set; } = null!;
    public HUBChallenges challenges { get; set; } = null!;
    public HUBScrollableCalendar monthlyCalendar { get; set; } = null!;
    public HUBSpecials specialIssues { get; set; } = null!;
    public required Panel background { get; init; }

    /// <summary>The background around the wide sheet.</summary>
    public required Panel WideGround { get; init; }

    /// <summary>Contains the panels and the strip with the level, on both sheets.</summary>
    public required Node Sheet { get; init; }

    /// <summary>Whether the player has solved enough puzzles to start at home instead of with the introduction.</summary>
    public bool MainHubUnlocked { get; private set; } = true;

    /// <summary>The height added to the month's panel in a narrow window.
    /// There, the days use the panel's whole width, and today's button is below them.</summary>
    public static float MonthGrowth => World.Longer < LeastGrowth ? 0 : Math.Min(World.Longer, MostGrowth);

    /// <summary>The gap between panels. In a narrow window, they share the remaining height.</summary>
    private static float Gap => LeastGap + (World.Longer - MonthGrowth) / 4;

    private IReadOnlyList<HUBPanel> Panels => [panel_Challenges, panel_Monthly, panel_Specials];

    public HUBPanel? ActivePanel => Panels.FirstOrDefault(panel => panel.PanelOpened);

    private static PlayerProgress? Progress => ScreenTransitions.instance?.playerProgressPanel;

    protected override void OnCreated() => barMode = Header.BarMode.HUB;

    public void FinalizeSetup()
    {
        challenges.FinalizeSetup();
        monthlyCalendar.FinalizeSetup();
        specialIssues.FinalizeSetup();
        monthlyCalendar.UpdateProgress();
    }

    /// <summary>Selects the page behind the home screen. For new players, that is the introduction's first.</summary>
    public void SetStartIssues(Issue? introIssue, Issue? monthlyIssue, int page, bool today)
    {
        MainHubUnlocked = GameSaveManager.Stats.PuzzlesCompleted >= EnoughForHome || introIssue is null;
        if (today)
            monthlyCalendar.SelectToday(monthlyIssue!, page, MainHubUnlocked);
        else
        {
            monthlyCalendar.SelectIssue(monthlyIssue, page);
            if (MainHubUnlocked)
                monthlyCalendar.ConfigureDailyPageToShow(page);
        }
        if (MainHubUnlocked)
            return;
        specialIssues.SetupToViewPage(introIssue!, 0);
        ManageIssues.instance?.SetActiveIssue(introIssue);
    }

    public override void OnEntering(bool reset)
    {
        Starting();
        Tutorial.Entering_HUB();
        // The tour starts with all panels closed.
        if (Tutorial.IsHUBTutorialActive())
            (defaultMode, defaultPage) = (HUBMode.Default, null);
        Footer.instance?.Show(false);
        ShowDate();
        Progress?.UpdateStats();
        Progress?.UpdateXP(false);
        Progress?.SetToStart();
        challenges.UpdateSuggestions();
        // The search was only needed to highlight its puzzles on the page.
        monthlyCalendar.CancelSearch();
        monthlyCalendar.UpdateProgress();
        monthlyCalendar.OpenToday();
        if (PanelOf(defaultMode) is { } wanted)
            OpenNow(wanted);
        else
        {
            CloseAll(false);
            ColorPurse(null);
        }
    }

    public override void OnEntered()
    {
        Analytics.Record_CurrentScreen("HUB");
        if (ActivePanel is null)
            Progress?.OpenMini();
        if (defaultMode == HUBMode.Specials && defaultPage is { } shown && specialIssues.IsStillActive(shown.Issue))
            specialIssues.ShowPage(shown.Issue, shown.Page);
        defaultMode = HUBMode.Default;
        defaultPage = null;
        Tutorial.Entered_HUB();
    }

    public override void OnExiting()
    {
        Tutorial.Exiting_HUB();
        challenges.EndSlide();
        Footer.instance?.Show(true);
    }

    public override void OnExited() => CloseAll(false);

    /// <summary>Sets the panel to open with the next time.</summary>
    public void SetDefaultMode(HUBMode mode, Issue? issue, PageDefinition? page)
    {
        if (mode == defaultMode)
            return;
        defaultMode = mode;
        defaultPage = issue is not null && page is not null ? (issue, page) : null;
        if (mode == HUBMode.Specials)
            monthlyCalendar.RemoveHighlight();
    }

    public void ClearDefaultIssue() => defaultPage = null;

    public void OpenPanel(HUBMode mode)
    {
        if (mode == HUBMode.Summary)
            CloseActivePanel();
        else if (PanelOf(mode) is { } panel)
            Open(panel);
    }

    /// <summary>Opens a panel, and closes the one that is open.</summary>
    public void Open(HUBPanel panel)
    {
        if (panel.PanelOpened)
            return;
        if (panel_Monthly.PanelOpened)
            monthlyCalendar.CancelSearch();
        ActivePanel?.Close();
        panel.Open();
        PanelHasOpened(panel, true);
    }

    /// <summary>Closes the open panel. Called when the header's home button is clicked at home.</summary>
    public void HUBButtonClicked() => CloseActivePanel();

    public override void GoBack() => CloseActivePanel();

    public void CloseActivePanel()
    {
        if (ActivePanel is null)
            return;
        monthlyCalendar.CancelSearch();
        CloseAll(true);
        ColorPurse(null);
        Progress?.OpenMini();
    }

    /// <summary>Highlights the day in the month after the player has turned to another page.</summary>
    public void PageChanged(Issue issue, PageDefinition page)
    {
        if (issue.HasDate)
            monthlyCalendar.HighlightPage(issue, page.PageNumber - 1);
        defaultPage = (issue, page);
    }

    /// <summary>Updates everything after a puzzle was begun or solved.</summary>
    public void UpdatePuzzle(bool completed)
    {
        monthlyCalendar.UpdateProgress();
        if (ManageIssues.instance?.ActiveSpecialIssue is { } special)
            UpdateContinuePlaying(special);
        if (completed)
            UpdateLevel();
        challenges.UpdateSuggestions();
    }

    /// <summary>Updates everything after the save of another computer was merged.</summary>
    public void RemotelyUpdated()
    {
        monthlyCalendar.UpdateProgress();
        specialIssues.UpdateProgress();
        challenges.UpdateBonusCards(false);
        UpdateLevel();
        TasksChangedRemotely();
    }

    public void TasksChangedRemotely()
    {
        GameSaveManager.tasks.ReplaceInvalidTasks();
        LinkSuggestionsToTasks(false);
        DailyPageScreen.ActivePageView?.UpdatePanelIcons();
    }

    /// <summary>Creates the suggestions for the new day, shows them if the player is at home, and selects the new page in the month.</summary>
    public void DayHasChanged()
    {
        var atHome = GameState.currentState == GameState.STATE.ShowingHUB;
        if (atHome)
            ShowDate();
        // Keep a panel that was opened after the day began: the player, or a letter's link, has chosen it.
        var stays = ActivePanel is not null && lastOpening == GameState.instance!.AnnouncedDay;
        if (atHome && !stays && !Tutorial.IsHUBTutorialActive())
            Open(panel_Challenges);
        GameSaveManager.tasks.BuildTasks(true);
        LinkSuggestionsToTasks(atHome);
        monthlyCalendar.CheckDayExists();
    }

    public void PuzzleHidden() => challenges.PuzzleHidden();

    public void RecomputePage(Issue issue, int pageIndex)
    {
        if (issue.HasDate)
            monthlyCalendar.RecomputePage(issue, pageIndex);
        else
            specialIssues.RecomputePage(issue, pageIndex);
    }

    public void HideIssue(Issue issue)
    {
        if (defaultPage?.Issue == issue)
            defaultPage = null;
        challenges.IssueHidden(issue);
        if (issue.HasDate)
            monthlyCalendar.HideIssue(issue);
        else
            specialIssues.HideIssue(issue);
    }

    public void UpdateContinuePlaying(Issue issue) => specialIssues.UpdateContinuePlaying(issue);

    public void LinkSuggestionsToTasks(bool animate) => challenges.LinkSuggestions(animate);

    public void UpdateBonusCards(bool setScrollToStart) => challenges.UpdateBonusCards(setScrollToStart);

    /// <summary>Whether a puzzle is one of today's suggestions, and the colours of its card.</summary>
    public bool IsPuzzleASuggestion(PuzzleType type, int id, out Color suggestionColor, out Color titleColor) =>
        challenges.IsPuzzleASuggestion(type, id, out suggestionColor, out titleColor);

    /// <summary>Whether to start a new player on the introduction's pages. Players who were welcomed on an earlier day aren't new.</summary>
    public bool NeedToShowTutorial()
    {
        var welcomed = GameSaveManager.Stats.DaysSince_LastWelcomeMessage();
        return !Tutorial.shownDPTutorial && (welcomed == 0 || welcomed == Statistics.Never) && GameSaveManager.Stats.numWelcomeMessagesShown <= 1;
    }

    /// <summary>Blocks input for all parts of the screen except one, or for all, while the tutorial explains it.</summary>
    public void DisableInput(Node? except)
    {
        foreach (var part in Parts)
            (part.Get<CanvasGroup>() ?? part.Add<CanvasGroup>()).BlocksHits = part == except;
    }

    public void EnableInput()
    {
        foreach (var part in Parts)
            (part.Get<CanvasGroup>() ?? part.Add<CanvasGroup>()).BlocksHits = true;
    }

    /// <summary>The top edge of a panel on the canvas if all are closed.</summary>
    public float TopWhenClosed(HUBPanel panel) =>
        ClosedTop + StripHeight + Gap + Panels.TakeWhile(other => other != panel).Sum(static above => above.ClosedHeight + Gap);

    private IEnumerable<Node> Parts => Panels.Select(static panel => panel.Node).Append(ScreenHeader!.Node).Append(monthlyCalendar.OpenDay!.Node);

    protected override void OnFrame()
    {
        var openness = new Vector3(panel_Challenges.Openness, panel_Monthly.Openness, panel_Specials.Openness);
        if (openness == laidOut)
            return;
        laidOut = openness;
        LayOutPanels();
    }

    /// <summary>Places the panels below each other. They all move up as far as needed for an opening panel to fill the screen.</summary>
    public void LayOutPanels()
    {
        if (WideSheet.IsShown)
        {
            LayBesideColumn();
            return;
        }
        Fade(panel_Challenges, 1);
        var top = ClosedTop + (StripHeight + Gap) * (1 - Math.Min(1, Panels.Sum(panel => panel.Openness)));
        var places = new List<(HUBPanel Panel, float Top, float Height)>();
        var shift = 0f;
        foreach (var panel in Panels)
        {
            var height = panel.ClosedHeight + (OpenHeight + World.Longer - panel.ClosedHeight) * panel.Openness;
            places.Add((panel, top, height));
            shift += (top - OpenTop) * panel.Openness;
            // Move everything below an open panel off the screen, in windows of any height.
            top += height + Gap + (World.View.Bottom - World.Height - World.Longer) * panel.Openness;
        }
        foreach (var (panel, at, height) in places)
            panel.Rect.Place(PanelLeft, at - shift, PanelWidth, height);
    }

    /// <summary>Places the panels on the wide sheet, where each has a fixed place and opens over the left part.</summary>
    private void LayBesideColumn()
    {
        // Hide what is behind a fully open panel, as it would show at the rounded corners.
        var opened = Panels.FirstOrDefault(static panel => panel.Openness >= 1);
        monthlyCalendar.OpenDay!.Node.Active = opened is null;
        Fade(panel_Challenges, opened is null || opened == panel_Challenges ? 1 : 0);
        foreach (var panel in Panels)
        {
            var (place, openness) = (panel.WidePlace, panel.StaysInColumn ? 0 : panel.Openness);
            panel.Rect.Place(
                float.Lerp(place.Left, PanelLayer.HomeLeft, openness),
                float.Lerp(place.Top, PanelLayer.Top, openness),
                float.Lerp(place.Width, PanelLayer.Side, openness),
                float.Lerp(place.Height, PanelLayer.Side, openness)
            );
        }
    }

    private static void Fade(HUBPanel panel, float alpha) => (panel.Get<CanvasGroup>() ?? panel.Node.Add<CanvasGroup>()).Alpha = alpha;

    private void ColorGround(Color color, bool animated)
    {
        foreach (var ground in new[] { background, WideGround })
            ground.GlideTo(color, animated ? Theme.ScreenTime : 0);
    }

    private void OpenNow(HUBPanel panel)
    {
        CloseAll(false);
        panel.OpenNow();
        PanelHasOpened(panel, false);
    }

    private void PanelHasOpened(HUBPanel panel, bool animated)
    {
        lastOpening = GameState.instance!.AnnouncedDay;
        Progress?.CloseMini(animated);
        ScreenHeader?.AdjustBarColor(panel.BarColor);
        ColorPurse(panel);
        ScreenHeader?.EnableHUBButton(true);
        ColorGround(panel.Surroundings, animated);
        Analytics.Record_CurrentScreen(
            panel == panel_Monthly ? "HUB.Monthly"
            : panel == panel_Specials ? "HUB.Specials"
            : "HUB.Suggestions"
        );
        Tutorial.PanelOpened();
    }

    /// <summary>Sets the colour of the coins and tokens to match the background.</summary>
    private void ColorPurse(HUBPanel? panel)
    {
        if (panel == panel_Specials)
            CurrencyPanel.instance?.ColorForSpecials();
        else
            CurrencyPanel.instance?.ColorForDaily();
    }

    private void CloseAll(bool animated)
    {
        foreach (var panel in Panels)
            panel.Close(animated);
        ScreenHeader?.AdjustBarColor(Theme.HomeHeader);
        ScreenHeader?.EnableHUBButton(false);
        ColorGround(Theme.DeepBlue, animated);
        Tutorial.PanelClosed();
    }

    private void UpdateLevel()
    {
        Progress?.UpdateStats();
        Progress?.UpdateXP(false);
    }

    private void ShowDate()
    {
        if (ScreenHeader?.secondLine is { } line)
            line.Value = StringTable.Date(GameSaveManager.TimeNow(), Header.DatePattern);
    }

    private HUBPanel? PanelOf(HUBMode mode) =>
        mode switch
        {
            HUBMode.Challenges => panel_Challenges,
            HUBMode.Calendar => panel_Monthly,
            HUBMode.Specials => panel_Specials,
            _ => null,
        };
}
