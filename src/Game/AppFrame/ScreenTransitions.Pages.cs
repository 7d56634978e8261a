using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>The ways between the home screen and the pages.</summary>
public sealed partial class ScreenTransitions
{
    public void ReturnToHUB() => ShowHUB(HUBMode.Default, false);

    /// <summary>The player asks for the home screen or one of its panels. Newcomers hear what opens it.</summary>
    public void GoHome(HUBMode panel = HUBMode.Default)
    {
        if (GameState.currentState == GameState.STATE.ShowingHUB) screen_HUB?.OpenPanel(panel);
        else if (Tutorial.IsHUBBlocked()) Tutorial.ShowHUBBlocked();
        else ShowHUB(panel, GameState.currentState != GameState.STATE.ShowingDailyPage);
    }

    /// <summary>Brings the home screen in from the left. From within a game the game is left first.</summary>
    public void ShowHUB(HUBMode mode, bool exitGameIfActive)
    {
        if (exitGameIfActive && screen_ActiveGame is not null)
        {
            screen_HUB?.SetDefaultMode(mode, null, null);
            Take(GameToHome());
        }
        else if (GameState.currentState == GameState.STATE.ShowingDailyPage) Take(PageToHome(mode));
    }

    public void ReturnToHubIfIssueActive(Issue issue)
    {
        if (DailyPageScreen.ActiveIssue == issue) ShowHUB(HUBMode.Default, true);
    }

    /// <summary>Leaves the home screen for a page.</summary>
    public void HideHUBSelectPage(Issue issue, int pageIndex, PageDefinition? page)
    {
        if (GameState.currentState is GameState.STATE.ShowingHUB or GameState.STATE.SwitchingToHUB) Take(HomeToPage(issue, pageIndex, page));
    }

    /// <summary>From one page to another that is not its neighbour.</summary>
    public void HidePageSelectNewPage(Issue issue, int pageIndex, PageDefinition page)
    {
        if (GameState.currentState == GameState.STATE.ShowingDailyPage) Take(PageToPage(issue, pageIndex, page));
    }

    /// <summary>Goes to a page, from home or from another page.</summary>
    public void ShowPage(Issue issue, int pageIndex)
    {
        if (issue.GetPage(pageIndex) is not { } page) return;
        screen_HUB?.SetDefaultMode(HUBMode.Summary, null, null);
        if (GameState.currentState == GameState.STATE.ShowingHUB) HideHUBSelectPage(issue, pageIndex, page);
        else if (!DailyPageScreen.IsThisPageActive(page)) HidePageSelectNewPage(issue, pageIndex, page);
    }

    /// <summary>Prepares a page without showing it.</summary>
    public void SelectPage(Issue issue, int pageIndex, PageDefinition page)
    {
        clearActivePuzzleInfo();
        screen_dailyPage?.SetPage(issue, pageIndex, page);
    }

    public void SelectPageAndHilightPuzzle(Issue issue, int pageIndex, PuzzleType puzzleType, int puzzleID) => Select(issue, pageIndex, puzzleType, puzzleID, false);

    public void SelectPageAndPlayPuzzle(Issue issue, int pageIndex, PuzzleType puzzleType, int puzzleID) => Select(issue, pageIndex, puzzleType, puzzleID, true);

    public void PageChangedViaSwipe(Issue issue, PageDefinition page) => screen_HUB?.PageChanged(issue, page);

    /// <summary>Switches every screen on once, so that each has started before its first use. A frame must pass before <see cref="ReadyDone"/>.</summary>
    public void ReadyAllScreens()
    {
        foreach (var screen in new[] { screen_dailyPage?.Node, screen_HUB?.Node, screen_PuzzleCompleted?.Node }) if (screen is not null) screen.Active = true;
        playerProgressPanel?.SetToEnd();
    }

    public void ReadyDone()
    {
        displayPuzzleCompletePlaque?.Hide();
        playerProgressPanel?.SetToStart();
        GameSaveManager.instance?.UpdateCoinsTokens(false, false);
        Analytics.Initialize();
        puzzleGames?.TurnOffMenuMorePanel();
        if (screen_PuzzleCompleted is { } completed) completed.Node.Active = false;
        playerProgressPanel?.UpdateStats();
        if (screen_HUB?.NeedToShowTutorial() != true) GameSaveManager.tasks.BuildTasks();
        if (screen_dailyPage is { } daily) DisableCanvas(daily.Node);
        screen_HUB?.LinkSuggestionsToTasks(false);
    }

    /// <summary>Takes the player home from a page whose issue is to be replaced, and says why. Does nothing while he is in the middle of something.</summary>
    public void ShowIssueUpdating(bool special)
    {
        if (Tutorial.IsActive || GameState.currentState != GameState.STATE.ShowingDailyPage || Layers.AwaitAnswer || screen_dailyPage?.IsPageSwiping() != false) return;
        ShowHUB(HUBMode.Default, false);
        issueUpdating?.Show(StringTable.Get(special ? "page_updating.special" : "page_updating"));
    }

    /// <summary>Opens a page of the web in the player's browser.</summary>
    /// <returns>False when no browser has opened it. Then the player is told the address.</returns>
    public static bool ShowWebPage(string url)
    {
        if (World.Browser.Open(url)) return true;
        if (WebBrowser.FindPage(url) is { } page) WaitingLine.Tell(StringTable.Get("trouble_browser"), StringTable.Get("trouble_browser.page", Text.Escape(page.AbsoluteUri)));
        else World.Log.Warn("An address that leads to no web page was left alone.");
        return false;
    }

    public void HideIssueUpdating()
    {
        if (issueUpdating is { Node.Active: true } notice) notice.Hide();
    }

    public void SafeAreaChanged()
    {
        if (!LoadGridwise.GamePlaying) return;
        screen_dailyPage?.SafeAreaChanged();
        canvas.Broadcast(nameof(Ui.Spare.AutoAdjustHeight.SafeArea_Changed), 0);
    }

    private void Select(Issue issue, int pageIndex, PuzzleType puzzleType, int puzzleID, bool play)
    {
        ManageIssues.instance?.HilightSinglePuzzle(puzzleType, puzzleID);
        if (issue.GetPage(pageIndex) is not { } page || screen_dailyPage is not { } daily) return;
        var onPage = GameState.currentState == GameState.STATE.ShowingDailyPage;
        if (onPage && DailyPageScreen.IsThisPageActive(page))
        {
            daily.UpdateHilights();
            if (play) DailyPageScreen.ActivePageView?.AutoClick(puzzleType, puzzleID);
            return;
        }
        if (onPage) HidePageSelectNewPage(issue, pageIndex, page);
        else if (GameState.currentState == GameState.STATE.ShowingHUB) HideHUBSelectPage(issue, pageIndex, page);
        else return;
        if (play) daily.AutoClickPuzzle(puzzleType, puzzleID);
    }

    /// <summary>Home comes in from the left, and the page leaves to the right.</summary>
    private IEnumerator PageToHome(HUBMode mode)
    {
        var hub = screen_HUB!;
        ManageIssues.instance?.HUBClearSearch();
        State.SwitchingToHUB();
        World.Guard("Leaving a page", screen_dailyPage!.OnExiting);
        if (mode != HUBMode.Default) hub.SetDefaultMode(mode, null, null);
        Sfx.Play("SettingsButton");
        SlideOut(anim_Slide_DailyPage, 1);
        var arrival = SlideIn(anim_Show_HUB, -1);
        World.Guard("Coming home", () => hub.OnEntering(false));
        yield return arrival;
        yield return HUBTotallyVisible(Occasion.Arrival);
    }

    /// <summary>The page comes in from the right. One that is not built yet is built behind the busy sheet.</summary>
    private IEnumerator HomeToPage(Issue issue, int pageIndex, PageDefinition? page)
    {
        var (hub, daily) = (screen_HUB!, screen_dailyPage!);
        SwitchOn(daily.Node);
        World.Guard("Leaving home", hub.OnExiting);
        if (page is not null) hub.PageChanged(issue, page);
        ManageIssues.instance?.SetActiveIssue(issue);
        daily.EnsurePanelsEnabled();
        SlideOut(anim_Show_HUB, -1);
        if (page is not null && !DailyPageScreen.IsThisPageActive(page)) yield return SetupDailyPage(issue, pageIndex, page, 1);
        else
        {
            State.SwitchingToDailyPage();
            clearActivePuzzleInfo();
            var arrival = SlideIn(anim_Slide_DailyPage, 1);
            PuzzleEvents.ShowPageEvent();
            World.Guard("Coming to a page", () => daily.OnEntering(false));
            Sfx.Play("SettingsButton");
            yield return arrival;
        }
        yield return DailyPageIsVisible(Occasion.FromHome);
    }

    private IEnumerator PageToPage(Issue issue, int pageIndex, PageDefinition page)
    {
        World.Guard("Leaving a page", screen_dailyPage!.OnExiting);
        MoveOut(anim_Slide_DailyPage, 1);
        RememberPage(issue, page);
        yield return SetupDailyPage(issue, pageIndex, page, -1);
        yield return DailyPageIsVisible(Occasion.Arrival);
    }

    /// <summary>Builds a page behind the busy sheet, which comes from a side and makes way for it to the other.</summary>
    private IEnumerator SetupDailyPage(Issue issue, int pageIndex, PageDefinition page, int side)
    {
        var daily = screen_dailyPage!;
        State.BuildingDailyPage();
        yield return SlideIn(anim_Show_Busy, side);

        State.ShowingBusy();
        SwitchOn(daily.Node);
        // The busy sheet goes in every case: from half a page there is still a way home.
        World.Guard("Laying out a page", () => daily.SetPage(issue, pageIndex, page));
        yield return null;
        daily.BuildPuzzleTextures();
        yield return null;
        yield return Wait.Until(daily.HasFinishedBuildingPuzzleTextures);

        daily.EnteringSetupFooter();
        SlideOut(anim_Show_Busy, -side);
        var arrival = SlideIn(anim_Slide_DailyPage, side);
        World.Guard("Coming to a page", daily.AboutToShow);
        // No tile is pressed before the page has come to rest.
        daily.canvasGroup.BlocksHits = false;
        yield return arrival;
    }

    /// <summary>Runs when the daily page has come to rest, and shows the messages that wait for that.</summary>
    private IEnumerator DailyPageIsVisible(Occasion how)
    {
        StandOnPage();
        yield return WaitingLine.Hear(how);
    }

    private void StandOnPage()
    {
        State.ShowingDailyPage();
        World.Guard("Being on a page", screen_dailyPage!.OnVisible);
    }

    /// <summary>The home screen has come to rest in front of the player.</summary>
    private IEnumerator HUBTotallyVisible(Occasion how)
    {
        State.ShowingHUB();
        GameSaveManager.tasks.PageWasLeft();
        World.Guard("Being at home", screen_HUB!.OnEntered);
        yield return GreetAtHome(how);
    }

    /// <summary>The home screen will open on the page that was shown last. The pages of a special issue are only offered to a player who comes from there.</summary>
    private void RememberPage(Issue issue, PageDefinition page)
    {
        ManageIssues.instance?.SetActiveIssue(issue);
        if (issue.HasDate) screen_HUB?.SetDefaultMode(HUBMode.Summary, null, null);
        screen_HUB?.PageChanged(issue, page);
    }
}
