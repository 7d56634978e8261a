using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>Moves the player between the game's screens: home, daily page, games and the reward for a solved puzzle. Only here is a game opened and closed.</summary>
public sealed partial class ScreenTransitions : Component
{
    /// <summary>A screen is switched off only after this many frames, so that one shown again in between never blinks.</summary>
    private const int FramesBeforeOff = 5;

    private static readonly LiveComponent<ScreenTransitions> Live = new();

    private readonly Dictionary<Node, Routine> switchingOff = [];
    private Routine? leavingSoon;
    private bool returnToHub;
    private bool blockDPOV;

    public static ScreenTransitions? instance => Live.Value;

    // Set by the scene.
    public Node canvas { get; set; } = null!;
    public DailyPageScreen? screen_dailyPage { get; set; }
    public HUBScreen? screen_HUB { get; set; }

    /// <summary>Where the games come in when their scene is loaded.</summary>
    public Node gamesLayer { get; set; } = null!;
    public Puzzles? puzzleGames { get; set; }
    public Node? screen_Busy { get; set; }
    public PuzzleCompleted? screen_PuzzleCompleted { get; set; }
    public PlayerProgress? playerProgressPanel { get; set; }
    public CurrencyPanel? currencyPanel { get; set; }
    public SettingsPanel? settingsPanel { get; set; }
    public IssueOverview? overview { get; set; }
    public Notices? notices { get; set; }
    public DisplayPuzzleCompletePlaque? displayPuzzleCompletePlaque { get; set; }
    public Popup_CloudSavePuzzleUpdated? puzzleUpdated { get; set; }
    public PassingNotice? issueUpdating { get; set; }
    public DifficultyWipe? revealSpeedPlay { get; set; }
    public Tween? anim_Slide_DailyPage { get; set; }
    public Tween? anim_FadeIn_GameScreen { get; set; }
    public Tween? anim_Show_Busy { get; set; }
    public Tween? anim_Show_HUB { get; set; }
    public Tween? anim_Slide_PuzzleCompleted { get; set; }

    /// <summary>The game on screen, or null.</summary>
    public PuzzleScreen? screen_ActiveGame { get; private set; }

    public PuzzleType screenActivePuzzleType { get; private set; }
    public int screenActivePuzzleSubType { get; private set; }
    public int screenActivePuzzleID { get; private set; }

    public PuzzleType AnalyticsType => PuzzleKinds.MeasuredAs(screenActivePuzzleType, screenActivePuzzleSubType);

    private static GameState State => GameState.instance!;

    protected override void OnCreated() => Live.Value = this;

    protected override void OnStarted()
    {
        // The ends of the screens' movements lead on.
        Lead(anim_Show_HUB, HUBTotallyVisible, HUBTotallyGone);
        Lead(anim_Show_Busy, BusyVisible, BusyHidden);
        Lead(anim_Slide_DailyPage, () => screen_dailyPage?.OnVisible(), () => { });
        Lead(anim_FadeIn_GameScreen, GameFullyVisible, GameHidden_ReturnedToDailyPage);
        Lead(anim_Slide_PuzzleCompleted, PuzzleCompleteVisible, PuzzleCompleteHidden);
        if (GameState.instance is { } state) state.DayHasChanged += DayHasChanged;

        static void Lead(Tween? tween, Action opened, Action closed)
        {
            if (tween is null) return;
            tween.OpenDone += opened;
            tween.CloseDone += closed;
        }
    }

    /// <summary>Switches a screen's drawing and touch on or off, while it stays active.</summary>
    public static void EnableCanvas(Node screen, bool on = true)
    {
        (screen.Get<Canvas>() ?? screen.Add<Canvas>()).Enabled = on;
        if (screen.Get<CanvasGroup>() is { } group) group.BlocksHits = on;
    }

    public static void DisableCanvas(Node screen) => EnableCanvas(screen, false);

    public int GetActivePageCode(out bool isSpecial) => screen_dailyPage?.GetActivePageCode(out isSpecial) ?? None(out isSpecial);

    public int GetActiveIssueID(out bool isSpecial) => screen_dailyPage?.GetActiveIssueID(out isSpecial) ?? None(out isSpecial);

    public void BuildTasks()
    {
        GameSaveManager.tasks.BuildTasks();
        screen_HUB?.LinkSuggestionsToTasks(false);
    }

    public void BlockPageSwipe() => screen_dailyPage?.BlockPageSwiping();

    public void UnblockPageSwipe() => screen_dailyPage?.UnblockPageSwiping();

    /// <summary>Opens a puzzle in the game of its kind.</summary>
    public bool ShowPuzzle(PuzzleType type, int subType, int puzzleID, bool reset, PuzzleDifficulty difficulty)
    {
        if (type == PuzzleType.PictureCrossColor) (type, subType) = (PuzzleType.PictureCross, 3);
        if (puzzleGames?.Find(type) is not { } screen) return false;
        screenActivePuzzleType = type;
        screenActivePuzzleSubType = subType;
        screenActivePuzzleID = puzzleID;
        screen.PrepareKind(type, subType);
        showGameScreen(screen, puzzleID, reset, difficulty);
        return true;
    }

    /// <summary>The way back from a game by its own button.</summary>
    public void ClickedLeaveGame()
    {
        Sfx.Play("SettingsButton");
        var (completed, difficulty, filled, errors) = (false, PuzzleDifficulty.NotSpecified, 0f, 0f);
        screen_ActiveGame?.GetProgressForAnalytics(out completed, out difficulty, out filled, out errors);
        if (GameSaveManager.Stats.PuzzlesCompleted >= 6)
            Analytics.Record_PuzzleQuit(AnalyticsType, screenActivePuzzleID, difficulty, completed, (int)filled, (int)errors);
        else Analytics.Record_PuzzleQuit_Intro(AnalyticsType, screenActivePuzzleID, completed, (int)filled, (int)errors);
        hideGameNow();
    }

    public void HideGame(float delay)
    {
        var (type, id) = (screenActivePuzzleType, screenActivePuzzleID);
        if (delay <= 0) hideGameNow();
        else leavingSoon = Run(HideLater());

        IEnumerator HideLater()
        {
            yield return Wait.Seconds(delay);
            HideGameIfActive(type, id);
        }
    }

    public bool HideGameIfActive(PuzzleType puzzleType, int puzzleID)
    {
        if (screen_ActiveGame is null || screenActivePuzzleType != puzzleType || screenActivePuzzleID != puzzleID) return false;
        hideGameNow();
        return true;
    }

    public void ReturnToHubIfIssueActive(Issue issue)
    {
        if (DailyPageScreen.ActiveIssue != issue) return;
        if (screen_ActiveGame is null)
        {
            ShowHUB(HUBMode.Default, false);
            return;
        }
        returnToHub = true;
        hideGameNow();
    }

    /// <summary>The difficulty wipe covers the board: now the revealed cells can come, and after them the player's moves.</summary>
    public void WipeOn_Done()
    {
        if (GameState.currentState == GameState.STATE.ShowingPuzzle) LetPlay(true);
        screen_ActiveGame?.DoDifficultyReveal();
    }

    private void showGameScreen(PuzzleScreen screen, int puzzleID, bool reset, PuzzleDifficulty difficulty)
    {
        World.Guard("Opening a game: page", () => screen_dailyPage?.OnExiting());
        playerProgressPanel?.FadeOut();
        SwitchOn(screen.Node);
        State.SwitchingToPuzzle();
        screen_ActiveGame = screen;
        screen.PuzzleID = puzzleID;
        screen.puzzleDifficulty = difficulty;
        World.Guard("Opening a game: entering", () => screen.OnEntering(reset));
        FadeGame(screen, true);
        EnableCanvas(screen.Node);
        if (!Tutorial.IsActive) Footer.instance?.ShowActivePuzzle(ManageIssues.IsActiveIssueSpecial, screenActivePuzzleType, puzzleID, difficulty);
    }

    private void GameFullyVisible()
    {
        if (screen_ActiveGame is not { } game) return;
        State.ShowingPuzzle();
        if (screen_dailyPage is { } page)
        {
            DisableCanvas(page.Node);
            SwitchOffSoon(page.Node);
        }
        World.Guard("Entering a game", game.OnEntered);
        // The board takes no touch before the reveal has run, so it runs in every case.
        if (game.CanDoDifficultyReveal() && revealSpeedPlay is { } wipe) wipe.Show(game.puzzleDifficulty, WipeOn_Done);
        else WipeOn_Done();
        PuzzleEvents.PlayingPuzzleVisible(screenActivePuzzleType, screenActivePuzzleID);
    }

    private void hideGameNow()
    {
        if (State is null || screen_ActiveGame is not { } game || GameState.currentState == GameState.STATE.SwitchingToDailyPage) return;
        // Who was quicker may have the same puzzle open again by then.
        leavingSoon?.Stop();
        Footer.instance?.RemoveActivePuzzle();
        PuzzleEvents.ExitingPuzzle();
        notices?.Hide();
        var (type, id) = (screenActivePuzzleType, screenActivePuzzleID);
        clearActivePuzzleInfo();
        State.SwitchingToDailyPage();
        World.Guard("Leaving a game", game.OnExiting);
        gameExited_Update(type, id);
        if (screen_dailyPage is { } page)
        {
            SwitchOn(page.Node);
            DailyPageScreen.ActivePageView?.FadeInPanels(null);
            EnableCanvas(page.Node);
            page.OnEntering(false);
        }
        FadeGame(game, false);
        Music.StartNewTune("Tropical catchy short");
    }

    private void GameHidden_ReturnedToDailyPage()
    {
        GameHidden();
        if (screen_dailyPage is { } page && !blockDPOV)
        {
            State.ShowingDailyPage();
            page.OnVisible();
        }
        blockDPOV = false;
        if (!returnToHub) return;
        returnToHub = false;
        ShowHUB(HUBMode.Default, false);
    }

    private void GameHidden()
    {
        if (screen_ActiveGame is not { } game) return;
        DisableCanvas(game.Node);
        SwitchOffSoon(game.Node);
        screen_ActiveGame = null;
        World.Guard("Having left a game", game.OnExited);
        puzzleGames?.TurnOffMenuMorePanel();
    }

    private void FadeGame(PuzzleScreen game, bool visible)
    {
        if (anim_FadeIn_GameScreen is not { } fade)
        {
            if (visible) GameFullyVisible();
            else GameHidden_ReturnedToDailyPage();
            return;
        }
        fade.Target = puzzleGames!.Node;
        fade.ClosedAlpha = 0;
        fade.Set(!visible);
        fade.Play();
        // A game that is on its way out takes no last move, and none is made before the cells are there that the player has paid for.
        LetPlay(visible && !game.CanDoDifficultyReveal());
    }

    private void LetPlay(bool takesMoves) => puzzleGames!.Node.Get<CanvasGroup>()!.BlocksHits = takesMoves;

    private void clearActivePuzzleInfo()
    {
        screenActivePuzzleType = PuzzleType.Undefined;
        screenActivePuzzleSubType = 0;
    }

    private void SwitchOn(Node screen)
    {
        if (switchingOff.Remove(screen, out var routine)) routine.Stop();
        screen.Active = true;
    }

    private void SwitchOffSoon(Node screen)
    {
        if (switchingOff.Remove(screen, out var before)) before.Stop();
        if (screen.Active) switchingOff[screen] = Run(Off());

        IEnumerator Off()
        {
            for (var frame = 0; frame < FramesBeforeOff; frame++) yield return null;
            switchingOff.Remove(screen);
            screen.Active = false;
        }
    }

    private static int None(out bool isSpecial)
    {
        isSpecial = false;
        return 0;
    }
}
