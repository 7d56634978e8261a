using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>The transitions from a solved puzzle to its reward, and to whatever comes next.</summary>
public sealed partial class ScreenTransitions
{
    /// <summary>The side length of the solved puzzle's picture on the reward screen, in canvas units.</summary>
    private static float RewardPicture => WideSheet.IsShown ? 880 : 640;

    public void DisplayPuzzleCompletePlaque(bool show)
    {
        if (show)
            displayPuzzleCompletePlaque?.Show();
        else
            displayPuzzleCompletePlaque?.Hide();
    }

    /// <summary>Called when a puzzle is solved. After a delay, it shows the reward, or returns to the page if there is nothing new to reward.</summary>
    public void ExitGame_ShowPuzzleCompleted(
        PuzzleType puzzleType,
        int puzzleID,
        PuzzleData puzzleData,
        string puzzleTitle,
        Texture? thumbnail,
        float delay,
        int subType
    )
    {
        puzzleUpdated?.Hide();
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

    /// <summary>Leaves the reward screen for what the player has chosen there.</summary>
    public void HidePuzzleComplete_AndDecideWhatsNext(Tasks.Task_SlotType taskSlotType)
    {
        clearActivePuzzleInfo();
        if (GameSaveManager.tasks.ReplaceInvalidTasks() | GameSaveManager.tasks.BuildTasks())
            screen_HUB?.LinkSuggestionsToTasks(false);
        if (taskSlotType == Tasks.Task_SlotType.slotUnknown)
        {
            Take(puzzleComplete_SwitchToDailyPage());
            return;
        }
        if (taskSlotType == Tasks.Task_SlotType.slotMax)
        {
            screen_HUB?.ClearDefaultIssue();
            Take(PuzzleComplete_SwitchToHUB(HUBMode.Specials));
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
        Take((int)taskSlotType <= 1 ? puzzleComplete_SwitchToDailyPage() : PuzzleComplete_SwitchToHUB(HUBMode.Default));
    }

    /// <summary>Goes from the reward screen directly to a suggested puzzle.</summary>
    public void HidePuzzleComplete_GotoSuggestion(Issue issue, int pageIndex, PuzzleType puzzleType, int puzzleID)
    {
        clearActivePuzzleInfo();
        UpdateBonusCards(false);
        screen_HUB?.LinkSuggestionsToTasks(false);
        var page = issue.GetPage(pageIndex);
        if (page is not null)
            ManageIssues.instance?.HilightSinglePuzzle(puzzleType, puzzleID);
        screen_dailyPage?.AutoClickPuzzle(puzzleType, puzzleID);
        if (page is not null && !DailyPageScreen.IsThisPageActive(page))
        {
            Take(RewardToOtherPage(issue, pageIndex, page));
            return;
        }
        screen_dailyPage?.EnteringAfterPuzzleComplete();
        Take(puzzleComplete_SwitchToDailyPage());
    }

    public void UpdateBonusCards(bool setScrollToStart)
    {
        screen_HUB?.UpdateBonusCards(setScrollToStart);
    }

    /// <summary>If the transition fails, it credits the reward and returns to the page.</summary>
    private IEnumerator LeadToReward(IEnumerator way)
    {
        yield return Run(way);
        if (screen_PuzzleCompleted is { Node.Active: true })
            yield break;
        Money.Collect(CreditTime.WithPuzzle);
        if (GameState.currentState == GameState.STATE.ShowingPuzzle)
            Take(GameToPage());
        else
            Take(BackToPage());
    }

    private IEnumerator BackToPage()
    {
        SwitchOn(screen_dailyPage!.Node);
        EnableCanvas(screen_dailyPage.Node);
        if (screen_ActiveGame is not null)
            yield return FadeGameOut();
        yield return DailyPageIsVisible(Occasion.Arrival);
    }

    private IEnumerator showPuzzleCompletedViaDailyPage(
        PuzzleType puzzleType,
        int puzzleID,
        PuzzleData puzzleData,
        string puzzleTitle,
        Texture? thumbnail,
        float delay,
        int subType
    )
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

            if (screen_ActiveGame is { } game)
                World.Guard("Leaving a solved game", game.OnExiting);
            Footer.instance?.RemoveActivePuzzle();
            PuzzleEvents.ExitingPuzzle();
            var pageWasComplete = page.HasPageBeenCompleted();
            clearActivePuzzleInfo();
            State.SwitchingToDailyPage();
            SwitchOn(page.Node);
            page.OnShowingPuzzleComplete();
            Tutorial.ShowingDPForPuzzleCompleted();
            EnableCanvas(page.Node);
            if (screen_ActiveGame is not null)
                FadeGameOut();
            yield return Wait.Seconds(0.2f);

            State.SwitchingToPuzzleComplete();
            page.AnimateCompletedPuzzle(puzzleType, puzzleID);
            yield return Wait.Seconds(0.4f);

            thumbnail ??= RenderPuzzlesToTextures.Instance?.TakePicture(puzzleType, puzzleID, RewardPicture);
            screen_PuzzleCompleted?.Configure(reward, subType, thumbnail, puzzleTitle);
            yield return null;
            yield return SecondsOrPress(!pageWasComplete && page.AnimatePageCompleted() ? 4 : 1);
            yield return slideOn_PuzzleCompleteScreen();

            State.ShowingPuzzleComplete();
            DisableCanvas(page.Node);
            screen_PuzzleCompleted!.FullyVisible();
            yield return Wait.Seconds(0.2f);
        }
        finally
        {
            World.Input.Open(this);
        }
    }

    /// <summary>Waits for some seconds, or until the player presses something. Ignores input that still belongs to the last move.</summary>
    private static Wait SecondsOrPress(float seconds)
    {
        const double lastMove = 0.4;
        var (clock, input) = (World.Clock, World.Input);
        var began = clock.UnscaledNow;
        return Wait.Until(() => clock.UnscaledNow - began is var waited && (waited >= seconds || input.IdleSeconds < waited - lastMove));
    }

    private Wait slideOn_PuzzleCompleteScreen()
    {
        Music.StartNewTune("Tropical catchy short");
        Footer.instance?.Show(false);
        return SlideIn(anim_Slide_PuzzleCompleted, 1);
    }

    /// <summary>Slides the reward screen away, and shows the puzzle's page.</summary>
    private IEnumerator puzzleComplete_SwitchToDailyPage()
    {
        State.SwitchingToDailyPage();
        var page = screen_dailyPage!;
        var uncovered = SlideOut(anim_Slide_PuzzleCompleted, 1);
        PuzzleEvents.ShowPageEvent();
        SwitchOn(page.Node);
        DailyPageScreen.ActivePageView?.FadeInPanels(null);
        Footer.instance?.Show(true);
        EnableCanvas(page.Node);
        World.Guard("Returning to a page", () => page.OnEntering(true));
        // The page can be clicked as soon as it is visible.
        StandOnPage();
        yield return uncovered;
        yield return MessageQueue.ShowDue(Occasion.AfterPuzzle);
    }

    private IEnumerator RewardToOtherPage(Issue issue, int pageIndex, PageDefinition page)
    {
        RememberPage(issue, page);
        Footer.instance?.Show(true);
        SlideOut(anim_Slide_PuzzleCompleted, 1);
        yield return SetupDailyPage(issue, pageIndex, page, -1);
        yield return DailyPageIsVisible(Occasion.AfterPuzzle);
    }

    /// <summary>Slides the reward screen away, and shows the home screen.</summary>
    private IEnumerator PuzzleComplete_SwitchToHUB(HUBMode mode)
    {
        State.SwitchingToHUB();
        var hub = screen_HUB!;
        var uncovered = SlideOut(anim_Slide_PuzzleCompleted, 1);
        SwitchOn(hub.Node);
        DisableCanvas(screen_dailyPage!.Node);
        anim_Show_HUB.Set(true);
        EnableCanvas(hub.Node);
        hub.LinkSuggestionsToTasks(false);
        if (mode != HUBMode.Default)
            hub.SetDefaultMode(mode, null, null);
        World.Guard("Coming home", () => hub.OnEntering(false));
        yield return uncovered;
        yield return HUBTotallyVisible(Occasion.AfterPuzzle);
    }
}
