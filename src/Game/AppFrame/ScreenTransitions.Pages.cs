using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>The transitions between the home screen and the pages.</summary>
public sealed partial class ScreenTransitions
{
    public void ReturnToHUB() => ShowHUB(HUBMode.Default, false);

    /// <summary>Opens the home screen or one of its panels. New players are told what they have to do to unlock it.</summary>
    public void GoHome(HUBMode panel = HUBMode.Default)
    {
        if (GameState.currentState == GameState.STATE.ShowingHUB)
            screen_HUB?.OpenPanel(panel);
        else if (Tutorial.IsHUBBlocked())
            Tutorial.ShowHUBBlocked();
        else
            ShowHUB(panel, GameState.currentState != GameState.STATE.ShowingDailyPage);
    }

    /// <summary>Slides in the home screen from the left. An open puzzle is closed first.</summary>
    public void ShowHUB(HUBMode mode, bool exitGameIfActive)
    {
        if (exitGameIfActive && screen_ActiveGame is not null)
        {
            screen_HUB?.SetDefaultMode(mode, null, null);
            Take(GameToHome());
        }
        else if (GameState.currentState == GameState.STATE.ShowingDailyPage)
            Take(PageToHome(mode));
    }

    public void ReturnToHubIfIssueActive(Issue issue)
    {
        if (DailyPageScreen.ActiveIssue == issue)
            ShowHUB(HUBMode.Default, true);
    }

    /// <summary>Goes from the home screen to a page.</summary>
    public void HideHUBSelectPage(Issue issue, int pageIndex, PageDefinition? page)
    {
        if (GameState.currentState is GameState.STATE.ShowingHUB or GameState.STATE.SwitchingToHUB)
            Take(HomeToPage(issue, pageIndex, page));
    }

    /// <summary>Goes from one page to another that isn't next to it.</summary>
    public void HidePageSelectNewPage(Issue issue, int pageIndex, PageDefinition page)
    {
        if (GameState.currentState == GameState.STATE.ShowingDailyPage)
            Take(PageToPage(issue, pageIndex, page));
    }

    /// <summary>Goes to a page, from the home screen or another page.</summary>
    public void ShowPage(Issue issue, int pageIndex)
    {
        if (issue.GetPage(pageIndex) is not { } page)
            return;
        screen_HUB?.SetDefaultMode(HUBMode.Summary, null, null);
        if (GameState.currentState == GameState.STATE.ShowingHUB)
            HideHUBSelectPage(issue, pageIndex, page);
        else if (!DailyPageScreen.IsThisPageActive(page))
            HidePageSelectNewPage(issue, pageIndex, page);
    }

    /// <summary>Prepares a page without showing it.</summary>
    public void SelectPage(Issue issue, int pageIndex, PageDefinition page)
    {
        clearActivePuzzleInfo();
        screen_dailyPage?.SetPage(issue, pageIndex, page);
    }

    public void SelectPageAndHilightPuzzle(Issue issue, int pageIndex, PuzzleType puzzleType, int puzzleID) =>
        Select(issue, pageIndex, puzzleType, puzzleID, false);

    public void SelectPageAndPlayPuzzle(Issue issue, int pageIndex, PuzzleType puzzleType, int puzzleID) =>
        Select(issue, pageIndex, puzzleType, puzzleID, true);

    public void PageChangedViaSwipe(Issue issue, PageDefinition page) => screen_HUB?.PageChanged(issue, page);

    /// <summary>Turns on each screen once, so that it is started before its first use. Wait for a frame before calling <see cref="ReadyDone"/>.</summary>
    public void ReadyAllScreens()
    {
        foreach (var screen in new[] { screen_dailyPage?.Node, screen_HUB?.Node, screen_PuzzleCompleted?.Node })
            if (screen is not null)
                screen.Active = true;
        playerProgressPanel?.SetToEnd();
    }

    public void ReadyDone()
    {
        displayPuzzleCompletePlaque?.Hide();
        playerProgressPanel?.SetToStart();
        GameSaveManager.instance?.UpdateCoinsTokens(false, false);
        Analytics.Initialize();
        puzzleGames?.TurnOffMenuMorePanel();
        if (screen_PuzzleCompleted is { } completed)
            completed.Node.Active = false;
        playerProgressPanel?.UpdateStats();
        if (screen_HUB?.NeedToShowTutorial() != true)
            GameSaveManager.tasks.BuildTasks();
        if (screen_dailyPage is { } daily)
            DisableCanvas(daily.Node);
        screen_HUB?.LinkSuggestionsToTasks(false);
    }

    /// <summary>Returns to the home screen from a page whose issue has to be replaced, and tells the player why.
    /// Does nothing if the player is in the middle of something.</summary>
    public void ShowIssueUpdating(bool special)
    {
        if (
            Tutorial.IsActive
            || GameState.currentState != GameState.STATE.ShowingDailyPage
            || !Layers.PlayerIsFree
            || screen_dailyPage?.IsPageSwiping() != false
        )
            return;
        // Otherwise the choice of its next page would open, and the old print would stay until it is made.
        screen_HUB?.ClearDefaultIssue();
        ShowHUB(HUBMode.Default, false);
        issueUpdating?.Show(StringTable.Get(special ? "page_updating.special" : "page_updating"));
    }

    /// <summary>Opens a web page in the player's browser.</summary>
    /// <returns>False if that fails. Then the player is shown the address.</returns>
    public static bool ShowWebPage(string url)
    {
        if (World.Browser.Open(url))
            return true;
        if (WebBrowser.FindPage(url) is { } page)
            MessageQueue.Enqueue(StringTable.Get("trouble_browser"), StringTable.Get("trouble_browser.page", Text.Escape(page.AbsoluteUri)));
        else
            World.Log.Warn("An address that leads to no web page was left alone.");
        return false;
    }

    public void HideIssueUpdating()
    {
        if (issueUpdating is { Node.Active: true } notice)
            notice.Hide();
    }

    public void SafeAreaChanged()
    {
        if (!LoadGridwise.GamePlaying)
            return;
        screen_dailyPage?.SafeAreaChanged();
        canvas.Broadcast(nameof(Ui.Spare.AutoAdjustHeight.SafeArea_Changed), 0);
    }

    private void Select(Issue issue, int pageIndex, PuzzleType puzzleType, int puzzleID, bool play)
    {
        ManageIssues.instance?.HilightSinglePuzzle(puzzleType, puzzleID);
        if (issue.GetPage(pageIndex) is not { } page || screen_dailyPage is not { } daily)
            return;
        var onPage = GameState.currentState == GameState.STATE.ShowingDailyPage;
        if (onPage && DailyPageScreen.IsThisPageActive(page))
        {
            daily.UpdateHilights();
            if (play)
                DailyPageScreen.ActivePageView?.AutoClick(puzzleType, puzzleID);
            return;
        }
        if (onPage)
            HidePageSelectNewPage(issue, pageIndex, page);
        else if (GameState.currentState == GameState.STATE.ShowingHUB)
            HideHUBSelectPage(issue, pageIndex, page);
        else
            return;
        if (play)
            daily.AutoClickPuzzle(puzzleType, puzzleID);
    }

    /// <summary>Slides in the home screen from the left, while the page leaves to the right.</summary>
    private IEnumerator PageToHome(HUBMode mode)
    {
        var hub = screen_HUB!;
        ManageIssues.instance?.HUBClearSearch();
        State.SwitchingToHUB();
        World.Guard("Leaving a page", screen_dailyPage!.OnExiting);
        puzzleUpdated?.Hide();
        if (mode != HUBMode.Default)
            hub.SetDefaultMode(mode, null, null);
        Sfx.Play("SettingsButton");
        SlideOut(anim_Slide_DailyPage, 1);
        var arrival = SlideIn(anim_Show_HUB, -1);
        World.Guard("Coming home", () => hub.OnEntering(false));
        yield return arrival;
        yield return HUBTotallyVisible(Occasion.Arrival);
    }

    /// <summary>Slides in the page from the right. If it has to be built first, a busy screen covers that.</summary>
    private IEnumerator HomeToPage(Issue issue, int pageIndex, PageDefinition? page)
    {
        var (hub, daily) = (screen_HUB!, screen_dailyPage!);
        SwitchOn(daily.Node);
        World.Guard("Leaving home", hub.OnExiting);
        if (page is not null)
            hub.PageChanged(issue, page);
        ManageIssues.instance?.SetActiveIssue(issue);
        daily.EnsurePanelsEnabled();
        SlideOut(anim_Show_HUB, -1);
        if (page is not null && !DailyPageScreen.IsThisPageActive(page))
            yield return SetupDailyPage(issue, pageIndex, page, 1);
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

    /// <summary>Builds a page behind a busy screen, which slides in from one side and out to the other.</summary>
    private IEnumerator SetupDailyPage(Issue issue, int pageIndex, PageDefinition page, int side)
    {
        var daily = screen_dailyPage!;
        State.BuildingDailyPage();
        yield return SlideIn(anim_Show_Busy, side);

        State.ShowingBusy();
        SwitchOn(daily.Node);
        // If this fails, continue: the player can still go home from an incomplete page.
        World.Guard("Laying out a page", () => daily.SetPage(issue, pageIndex, page));
        yield return null;
        daily.BuildPuzzleTextures();
        yield return null;
        yield return Wait.Until(daily.HasFinishedBuildingPuzzleTextures);

        daily.EnteringSetupFooter();
        SlideOut(anim_Show_Busy, -side);
        var arrival = SlideIn(anim_Slide_DailyPage, side);
        World.Guard("Coming to a page", daily.AboutToShow);
        // Ignore clicks until the page has stopped moving.
        daily.canvasGroup.BlocksHits = false;
        yield return arrival;
    }

    /// <summary>Called when the daily page has finished its transition. Shows the messages that are waiting for that.</summary>
    private IEnumerator DailyPageIsVisible(Occasion how)
    {
        StandOnPage();
        yield return MessageQueue.ShowDue(how);
    }

    private void StandOnPage()
    {
        State.ShowingDailyPage();
        World.Guard("Being on a page", screen_dailyPage!.OnVisible);
    }

    /// <summary>Called when the home screen has finished its transition.</summary>
    private IEnumerator HUBTotallyVisible(Occasion how)
    {
        State.ShowingHUB();
        GameSaveManager.tasks.PageWasLeft();
        World.Guard("Being at home", screen_HUB!.OnEntered);
        yield return GreetAtHome(how);
    }

    /// <summary>Remembers the page, so that the home screen opens on it. Pages of special issues are only offered to players who come from there.</summary>
    private void RememberPage(Issue issue, PageDefinition page)
    {
        ManageIssues.instance?.SetActiveIssue(issue);
        if (issue.HasDate)
            screen_HUB?.SetDefaultMode(HUBMode.Summary, null, null);
        screen_HUB?.PageChanged(issue, page);
    }
}
