using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>The ways between the home screen and the pages.</summary>
public sealed partial class ScreenTransitions
{
    private Issue? sp_Issue;
    private int sp_PageNum;
    private PageDefinition? sp_PageDef;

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
        if (screen_HUB is not { } hub || anim_Show_HUB is null) return;
        if (exitGameIfActive && screen_ActiveGame is not null)
        {
            hub.SetDefaultMode(mode, null, null);
            returnToHub = true;
            hideGameNow();
            return;
        }
        if (GameState.currentState != GameState.STATE.ShowingDailyPage) return;
        ManageIssues.instance?.HUBClearSearch();
        State.SwitchingToHUB();
        screen_dailyPage?.OnExiting();
        if (mode != HUBMode.Default) hub.SetDefaultMode(mode, null, null);
        SwitchOn(hub.Node);
        EnableCanvas(hub.Node);
        SlideIn(anim_Show_HUB, -1);
        SlideOut(anim_Slide_DailyPage, 1);
        Sfx.Play("SettingsButton");
        hub.OnEntering(false);
    }

    /// <summary>Leaves the home screen for a page. One that is not built yet is built behind the busy sheet.</summary>
    public void HideHUBSelectPage(Issue issue, int pageIndex, PageDefinition? page)
    {
        if (screen_HUB is not { } hub || screen_dailyPage is not { } daily) return;
        if (GameState.currentState is not (GameState.STATE.ShowingHUB or GameState.STATE.SwitchingToHUB)) return;
        SwitchOn(daily.Node);
        hub.OnExiting();
        if (page is not null) hub.PageChanged(issue, page);
        ManageIssues.instance?.SetActiveIssue(issue);
        daily.EnsurePanelsEnabled();
        if (page is not null && !DailyPageScreen.IsThisPageActive(page))
        {
            StartBuilding(issue, pageIndex, page, 1);
            SlideOut(anim_Show_HUB, -1);
            return;
        }
        State.SwitchingToDailyPage();
        clearActivePuzzleInfo();
        EnableCanvas(daily.Node);
        SlideIn(anim_Slide_DailyPage, 1);
        SlideOut(anim_Show_HUB, -1);
        PuzzleEvents.ShowPageEvent();
        daily.OnEntering(false);
        Sfx.Play("SettingsButton");
    }

    /// <summary>From one page to another that is not its neighbour.</summary>
    public void HidePageSelectNewPage(Issue issue, int pageIndex, PageDefinition page)
    {
        if (GameState.currentState != GameState.STATE.ShowingDailyPage) return;
        screen_dailyPage?.OnExiting();
        LeaveForPage(issue, pageIndex, page);
        SlideOut(anim_Slide_DailyPage, 1);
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

    public void PageChangedViaSwipe(Issue issue, PageDefinition page)
    {
        (sp_Issue, sp_PageDef, sp_PageNum) = (issue, page, page.PageNumber - 1);
        screen_HUB?.PageChanged(issue, page);
    }

    /// <summary>The daily page has come to rest in front of the player.</summary>
    public void DailyPageIsVisible()
    {
        State.ShowingDailyPage();
        if (!gameDateHasChanged) return;
        gameDateHasChanged = false;
        RefreshDay();
        ShowHUB(HUBMode.Challenges, false);
    }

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

    /// <summary>Takes the player home from a page whose issue is to be replaced, and says why. Nobody is disturbed who is in the middle of something.</summary>
    public void ShowIssueUpdating(bool special)
    {
        if (Tutorial.IsActive || GameState.currentState != GameState.STATE.ShowingDailyPage || Layers.AwaitAnswer || screen_dailyPage?.IsPageSwiping() != false) return;
        ShowHUB(HUBMode.Default, false);
        issueUpdating?.Show(StringTable.Get(special ? "page_updating.special" : "page_updating"));
    }

    /// <summary>Opens a page of the web in the player's browser.</summary>
    public static void ShowWebPage(string url)
    {
        if (!World.Browser.Open(url)) World.Log.Warn("An address that leads to no web page was left alone.");
    }

    public void HideIssueUpdating()
    {
        if (issueUpdating is { Node.Active: true } notice) notice.Hide();
    }

    public void SafeAreaChanged()
    {
        if (!LoadGridwise.GamePlaying) return;
        screen_dailyPage?.SafeAreaChanged();
        canvas.Broadcast("SafeArea_Changed", 0);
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

    private void HUBTotallyVisible()
    {
        if (screen_dailyPage is { } daily)
        {
            DisableCanvas(daily.Node);
            SwitchOffSoon(daily.Node);
        }
        HomeIsVisible();
    }

    /// <summary>The home screen has come to rest in front of the player.</summary>
    private void HomeIsVisible()
    {
        State.ShowingHUB();
        if (gameDateHasChanged) RefreshDay();
        screen_HUB!.OnEntered();
    }

    private void HUBTotallyGone()
    {
        DisableCanvas(screen_HUB!.Node);
        screen_HUB.OnExited();
        SwitchOffSoon(screen_HUB.Node);
    }

    /// <summary>From page to page, and the home screen will open on the one that was shown last.</summary>
    private void LeaveForPage(Issue issue, int pageIndex, PageDefinition page)
    {
        ManageIssues.instance?.SetActiveIssue(issue);
        // The pages of a special issue are offered only to who comes from there.
        if (issue.HasDate) screen_HUB?.SetDefaultMode(HUBMode.Summary, null, null);
        screen_HUB?.PageChanged(issue, page);
        StartBuilding(issue, pageIndex, page, -1);
    }

    private void StartBuilding(Issue issue, int pageIndex, PageDefinition page, int side)
    {
        State.BuildingDailyPage();
        (sp_Issue, sp_PageNum, sp_PageDef) = (issue, pageIndex, page);
        if (screen_Busy is { } busy && anim_Show_Busy is { } slide)
        {
            SwitchOn(busy);
            EnableCanvas(busy);
            SlideIn(slide, side);
        }
        else BusyVisible();
    }

    private void BusyVisible()
    {
        State.ShowingBusy();
        Run(SetupDailyPage());
    }

    private void BusyHidden()
    {
        DisableCanvas(screen_Busy!);
        SwitchOffSoon(screen_Busy!);
    }

    private IEnumerator SetupDailyPage()
    {
        if (screen_dailyPage is not { } daily || sp_Issue is null || sp_PageDef is null) yield break;
        SwitchOn(daily.Node);
        // The busy sheet goes in every case: from half a page there is still a way home.
        World.Guard("Laying out a page", () => daily.SetPage(sp_Issue, sp_PageNum, sp_PageDef));
        yield return null;
        daily.BuildPuzzleTextures();
        yield return null;
        yield return Wait.Until(() => daily.HasFinishedBuildingPuzzleTextures());
        daily.EnteringSetupFooter();
        EnableCanvas(daily.Node);
        var side = anim_Show_Busy is { ClosedPosition.X: < 0 } ? -1 : 1;
        SlideOut(anim_Show_Busy, -side);
        SlideIn(anim_Slide_DailyPage, side);
        daily.AboutToShow();
        // No tile is pressed before the page has come to rest.
        daily.canvasGroup.BlocksHits = false;
    }

    /// <summary>Moves a screen in from a side: -1 left, 1 right.</summary>
    private static void SlideIn(Tween? tween, int side)
    {
        if (tween is null) return;
        Aim(tween, side);
        tween.Set(false);
        tween.Open();
    }

    private static void SlideOut(Tween? tween, int side)
    {
        if (tween is null) return;
        Aim(tween, side);
        tween.Set(true);
        tween.Close();
    }

    private static void Aim(Tween tween, int side) => tween.ClosedPosition = new(side * tween.Target.Rect.Width, 0);
}
