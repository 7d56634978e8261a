using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>The transitions between pages and puzzles. Puzzles are only opened and closed here.</summary>
public sealed partial class ScreenTransitions
{
    private Routine? leavingSoon;

    /// <summary>Whether a solved puzzle is about to close by itself.</summary>
    public bool LeavesSoon => leavingSoon is { Done: false };

    /// <summary>Opens a puzzle.</summary>
    public bool ShowPuzzle(PuzzleType type, int subType, int puzzleID, bool reset, PuzzleDifficulty difficulty)
    {
        if (type == PuzzleType.PictureCrossColor)
            (type, subType) = (PuzzleType.PictureCross, 3);
        if (puzzleGames?.Find(type) is not { } screen)
            return false;
        screenActivePuzzleType = type;
        screenActivePuzzleSubType = subType;
        screenActivePuzzleID = puzzleID;
        screen.PrepareKind(type, subType);
        Take(showGameScreen(screen, puzzleID, reset, difficulty));
        return true;
    }

    /// <summary>Called when the player leaves a puzzle with its back button.</summary>
    public void ClickedLeaveGame()
    {
        Sfx.Play("SettingsButton");
        puzzleUpdated?.Hide();
        var (completed, difficulty, filled, errors) = (false, PuzzleDifficulty.NotSpecified, 0f, 0f);
        screen_ActiveGame?.GetProgressForAnalytics(out completed, out difficulty, out filled, out errors);
        if (GameSaveManager.Stats.PuzzlesCompleted >= 6)
            Analytics.Record_PuzzleQuit(AnalyticsType, screenActivePuzzleID, difficulty, completed, filled, errors);
        else
            Analytics.Record_PuzzleQuit_Intro(AnalyticsType, screenActivePuzzleID, completed, filled, errors);
        hideGameNow();
    }

    public void HideGame(float delay)
    {
        var (type, id) = (screenActivePuzzleType, screenActivePuzzleID);
        if (delay <= 0)
            hideGameNow();
        else
            leavingSoon = Run(HideLater());

        IEnumerator HideLater()
        {
            yield return Wait.Seconds(delay);
            HideGameIfActive(type, id);
        }
    }

    public bool HideGameIfActive(PuzzleType puzzleType, int puzzleID)
    {
        if (screen_ActiveGame is null || screenActivePuzzleType != puzzleType || screenActivePuzzleID != puzzleID)
            return false;
        hideGameNow();
        return true;
    }

    /// <summary>Called when the difficulty animation covers the board: reveals the cells, and then lets the player move.</summary>
    public void WipeOn_Done()
    {
        if (GameState.currentState == GameState.STATE.ShowingPuzzle)
            LetPlay(true);
        screen_ActiveGame?.DoDifficultyReveal();
    }

    private void hideGameNow()
    {
        if (screen_ActiveGame is not null && GameState.currentState != GameState.STATE.SwitchingToDailyPage)
            Take(GameToPage());
    }

    /// <summary>Fades in the puzzle over its page.</summary>
    private IEnumerator showGameScreen(PuzzleScreen game, int puzzleID, bool reset, PuzzleDifficulty difficulty)
    {
        World.Guard("Opening a game: page", () => screen_dailyPage?.OnExiting());
        playerProgressPanel?.FadeOut();
        puzzleUpdated?.Hide();
        SwitchOn(game.Node);
        State.SwitchingToPuzzle();
        screen_ActiveGame = game;
        (game.PuzzleID, game.puzzleDifficulty) = (puzzleID, difficulty);
        World.Guard("Opening a game: entering", () => game.OnEntering(reset));
        EnableCanvas(game.Node);
        if (!Tutorial.IsActive)
            Footer.instance?.ShowActivePuzzle(ManageIssues.IsActiveIssueSpecial, screenActivePuzzleType, puzzleID, difficulty);
        // Don't allow moves before the revealed cells are there, as the player has paid for them.
        yield return FadeGame(true, !game.CanDoDifficultyReveal());

        State.ShowingPuzzle();
        Deactivate(screen_dailyPage!.Node);
        World.Guard("Entering a game", game.OnEntered);
        // The board can't be used before the reveal, so call it in any case.
        if (game.CanDoDifficultyReveal() && revealSpeedPlay is { } wipe)
            wipe.Show(difficulty, WipeOn_Done);
        else
            WipeOn_Done();
        PuzzleEvents.PlayingPuzzleVisible(screenActivePuzzleType, screenActivePuzzleID);
    }

    private IEnumerator GameToPage()
    {
        yield return LeaveGame();
        yield return DailyPageIsVisible(Occasion.LeftPuzzle);
    }

    private IEnumerator GameToHome()
    {
        yield return LeaveGame();
        yield return PageToHome(HUBMode.Default);
    }

    /// <summary>Fades out the puzzle, and shows its page.</summary>
    private IEnumerator LeaveGame()
    {
        if (GameState.currentState == GameState.STATE.SwitchingToDailyPage)
        {
            // The puzzle is already closing.
            yield return Wait.Until(() => screen_ActiveGame is null);
            yield break;
        }
        // Cancel the timer that closes a solved puzzle, as the player may open the same one again before it ends.
        leavingSoon?.Stop();
        Footer.instance?.RemoveActivePuzzle();
        PuzzleEvents.ExitingPuzzle();
        notices?.Hide();
        var (type, id) = (screenActivePuzzleType, screenActivePuzzleID);
        clearActivePuzzleInfo();
        State.SwitchingToDailyPage();
        World.Guard("Leaving a game", screen_ActiveGame!.OnExiting);
        gameExited_Update(type, id);
        var page = screen_dailyPage!;
        SwitchOn(page.Node);
        DailyPageScreen.ActivePageView?.FadeInPanels(null);
        EnableCanvas(page.Node);
        World.Guard("Returning to a page", () => page.OnEntering(false));
        Music.StartNewTune("Tropical catchy short");
        yield return FadeGameOut();
    }

    /// <summary>Fades out the puzzle and turns it off, even if another transition starts meanwhile.</summary>
    private Routine FadeGameOut()
    {
        var game = screen_ActiveGame!;
        return Run(FadeOut());

        IEnumerator FadeOut()
        {
            yield return FadeGame(false, false);
            GameHidden(game);
        }
    }

    private void GameHidden(PuzzleScreen game)
    {
        screen_ActiveGame = null;
        Deactivate(game.Node);
        World.Focus.Forget(puzzleGames!.Node);
        puzzleGames.TurnOffMenuMorePanel();
    }

    private Wait FadeGame(bool visible, bool takesMoves)
    {
        var fade = anim_FadeIn_GameScreen;
        (fade.Target, fade.ClosedAlpha) = (puzzleGames!.Node, 0);
        fade.Set(!visible);
        fade.Play();
        LetPlay(takesMoves);
        return End(fade);
    }

    private void LetPlay(bool takesMoves) => puzzleGames!.Node.Get<CanvasGroup>()!.BlocksHits = takesMoves;

    private void gameExited_Update(PuzzleType type, int id)
    {
        ManageIssues.instance?.UpdatePuzzle(type, id);
        if (ManageIssues.instance is not null && GameSaveManager.tasks.SuggestUnfinished(type, id))
            screen_HUB?.LinkSuggestionsToTasks(false);
        if (ManageIssues.instance?.ActiveSpecialIssue is { } special)
            screen_HUB?.UpdateContinuePlaying(special);
    }
}
