using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>From the last cell of a puzzle to its reward, and on to what comes next.</summary>
public sealed partial class ScreenTransitions
{
    /// <summary>The side of the solved puzzle's picture on the reward, in canvas units.</summary>
    private const float RewardPicture = 640;

    public void DisplayPuzzleCompletePlaque(bool show)
    {
        if (show) displayPuzzleCompletePlaque?.Show();
        else displayPuzzleCompletePlaque?.Hide();
    }

    /// <summary>A game reports its puzzle solved. The board stays in view for the delay; then comes the reward, or just the way back for one that has nothing new to give.</summary>
    public void ExitGame_ShowPuzzleCompleted(PuzzleType puzzleType, int puzzleID, PuzzleData puzzleData, string puzzleTitle, Texture? thumbnail, float delay, int subType)
    {
        if (puzzleData.Awarded && !GameSaveManager.tasks.WillComplete(puzzleType, puzzleID) && !PuzzleEvents.IsPuzzleBelongingToEvent(puzzleType, puzzleID))
        {
            GameSaveManager.Stats.completedAwardedPuzzle(puzzleType, puzzleID);
            screen_HUB?.UpdatePuzzle(true);
            HideGame(delay);
            return;
        }
        Analytics.Record_PuzzleCompleted(AnalyticsType, puzzleID);
        Run(LeadToReward(showPuzzleCompletedViaDailyPage(puzzleType, puzzleID, puzzleData, puzzleTitle, thumbnail, delay, subType)));
    }

    /// <summary>Leaves the reward for what the player chose there.</summary>
    public void HidePuzzleComplete_AndDecideWhatsNext(Tasks.Task_SlotType taskSlotType)
    {
        LeaveReward();
        if (GameSaveManager.tasks.BuildTasks()) screen_HUB?.LinkSuggestionsToTasks(false);
        if (taskSlotType == Tasks.Task_SlotType.slotUnknown)
        {
            puzzleComplete_SwitchToDailyPage();
            return;
        }
        if (taskSlotType == Tasks.Task_SlotType.slotMax)
        {
            screen_HUB?.ClearDefaultIssue();
            PuzzleComplete_SwitchToHUB(HUBMode.Specials);
            return;
        }
        UpdateBonusCards(false);
        screen_HUB?.LinkSuggestionsToTasks(false);
        if (GameSaveManager.tasks.GetTask(taskSlotType) is { issue: { } issue } task)
        {
            screen_dailyPage?.EnteringAfterPuzzleComplete();
            PuzzleEvents.ShowPageEvent();
            SelectPageAndHilightPuzzle(issue, task.pageNumber, task.puzzleType, task.puzzleID);
        }
        if ((int)taskSlotType <= 1) puzzleComplete_SwitchToDailyPage();
        else PuzzleComplete_SwitchToHUB(HUBMode.Default);
    }

    /// <summary>Goes from the reward straight to a suggested puzzle's page.</summary>
    public void HidePuzzleComplete_GotoSuggestion(Issue issue, int pageIndex, PuzzleType puzzleType, int puzzleID)
    {
        LeaveReward();
        UpdateBonusCards(false);
        screen_HUB?.LinkSuggestionsToTasks(false);
        if (issue.GetPage(pageIndex) is not { } page) puzzleComplete_SwitchToDailyPage();
        else if (DailyPageScreen.IsThisPageActive(page))
        {
            screen_dailyPage?.EnteringAfterPuzzleComplete();
            ManageIssues.instance?.HilightSinglePuzzle(puzzleType, puzzleID);
            puzzleComplete_SwitchToDailyPage();
        }
        else
        {
            ManageIssues.instance?.HilightSinglePuzzle(puzzleType, puzzleID);
            Footer.instance?.Show(true);
            LeaveForPage(issue, pageIndex, page);
        }
    }

    public void UpdateBonusCards(bool setScrollToStart)
    {
        screen_HUB?.UpdateBonusCards(setScrollToStart);
    }

    public void UpdateProgressCircle()
    {
        screen_HUB?.UpdateProgressCircle();
    }

    /// <summary>If anything fails on the way, the player has the reward all the same, and a page to go on from.</summary>
    private IEnumerator LeadToReward(IEnumerator way)
    {
        yield return Run(way);
        if (screen_PuzzleCompleted is { Node.Active: true }) yield break;
        GameSaveManager.CollectPendingReward();
        if (GameState.currentState == GameState.STATE.ShowingPuzzle)
        {
            hideGameNow();
            yield break;
        }
        if (screen_dailyPage is { } page)
        {
            SwitchOn(page.Node);
            EnableCanvas(page.Node);
        }
        if (screen_ActiveGame is { } game) FadeGame(game, false);
        else GameHidden_ReturnedToDailyPage();
    }

    private IEnumerator showPuzzleCompletedViaDailyPage(PuzzleType puzzleType, int puzzleID, PuzzleData puzzleData, string puzzleTitle, Texture? thumbnail, float delay, int subType)
    {
        World.Input.Close(this);
        try
        {
            var page = screen_dailyPage!;
            var solvedOn = DailyPageScreen.ActivePageView;
            solvedOn?.RemoveEventTile(puzzleType, puzzleID);
            var reward = PuzzleReward.Book(puzzleData, puzzleType, puzzleID, solvedOn?.ActiveIssue, solvedOn?.ActivePage);
            screen_PuzzleCompleted!.EventTile = PuzzleEvents.Instance?.ShowingPuzzleCompleted(puzzleType, puzzleID);
            yield return SecondsOrPress(delay);

            if (screen_ActiveGame is { } game) World.Guard("Leaving a solved game", game.OnExiting);
            Footer.instance?.RemoveActivePuzzle();
            PuzzleEvents.ExitingPuzzle();
            var pageWasComplete = page.HasPageBeenCompleted();
            blockDPOV = true;
            clearActivePuzzleInfo();
            State.SwitchingToDailyPage();
            SwitchOn(page.Node);
            page.OnShowingPuzzleComplete();
            Tutorial.ShowingDPForPuzzleCompleted();
            EnableCanvas(page.Node);
            if (screen_ActiveGame is { } solved) FadeGame(solved, false);
            yield return Wait.Seconds(0.2f);

            State.SwitchingToPuzzleComplete();
            page.AnimateCompletedPuzzle(puzzleType, puzzleID);
            yield return Wait.Seconds(0.4f);

            thumbnail ??= RenderPuzzlesToTextures.Instance?.TakePicture(puzzleType, puzzleID, RewardPicture);
            screen_PuzzleCompleted?.Configure(reward, subType, thumbnail, puzzleTitle);
            yield return null;
            yield return SecondsOrPress(!pageWasComplete && page.AnimatePageCompleted() ? 4 : 1);
            slideOn_PuzzleCompleteScreen();
            yield return Wait.Seconds(0.6f);
        }
        finally
        {
            World.Input.Open(this);
            blockDPOV = false;
        }
    }

    /// <summary>Waits, but not longer than the player wants to look: a press goes on. One that still belongs to the last move doesn't.</summary>
    private static Wait SecondsOrPress(float seconds)
    {
        const double lastMove = 0.4;
        var (clock, input) = (World.Clock, World.Input);
        var began = clock.UnscaledNow;
        return Wait.Until(() => clock.UnscaledNow - began is var waited && (waited >= seconds || input.IdleSeconds < waited - lastMove));
    }

    private void slideOn_PuzzleCompleteScreen()
    {
        Music.StartNewTune("Tropical catchy short");
        Footer.instance?.Show(false);
        if (screen_PuzzleCompleted is not { } reward) return;
        SwitchOn(reward.Node);
        EnableCanvas(reward.Node);
        SlideIn(anim_Slide_PuzzleCompleted, 1);
    }

    /// <summary>The reward covers the page.</summary>
    private void PuzzleCompleteVisible()
    {
        State.ShowingPuzzleComplete();
        if (screen_dailyPage is { } page) DisableCanvas(page.Node);
        screen_PuzzleCompleted!.FullyVisible();
    }

    private void PuzzleCompleteHidden()
    {
        DisableCanvas(screen_PuzzleCompleted!.Node);
        SwitchOffSoon(screen_PuzzleCompleted.Node);
        if (GameState.currentState == GameState.STATE.SwitchingToDailyPage)
        {
            State.ShowingDailyPage();
            screen_dailyPage?.OnVisible();
        }
        else if (GameState.currentState == GameState.STATE.SwitchingToHUB) HomeIsVisible();
    }

    private void LeaveReward()
    {
        SlideOut(anim_Slide_PuzzleCompleted, 1);
        clearActivePuzzleInfo();
    }

    private void puzzleComplete_SwitchToDailyPage()
    {
        if (screen_dailyPage is not { } page) return;
        PuzzleEvents.ShowPageEvent();
        SwitchOn(page.Node);
        DailyPageScreen.ActivePageView?.FadeInPanels(null);
        Footer.instance?.Show(true);
        State.SwitchingToDailyPage();
        EnableCanvas(page.Node);
        page.OnEntering(true);
    }

    private void PuzzleComplete_SwitchToHUB(HUBMode mode)
    {
        if (screen_HUB is not { } hub) return;
        SwitchOn(hub.Node);
        State.SwitchingToHUB();
        if (screen_dailyPage is { } page) DisableCanvas(page.Node);
        anim_Show_HUB?.Set(true);
        EnableCanvas(hub.Node);
        hub.LinkSuggestionsToTasks(false);
        if (mode != HUBMode.Default) hub.SetDefaultMode(mode, null, null);
        hub.OnEntering(false);
    }

    private void gameExited_Update(PuzzleType type, int id)
    {
        ManageIssues.instance?.UpdatePuzzle(type, id);
        if (ManageIssues.instance is not null && GameSaveManager.tasks.SuggestUnfinished(type, id)) screen_HUB?.LinkSuggestionsToTasks(false);
        if (ManageIssues.instance?.ActiveSpecialIssue is { } special) screen_HUB?.UpdateContinuePlaying(special);
    }
}
