using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>Manages the transitions between screens: home, daily page, puzzles and the reward screen.
/// Each transition is a routine, which reads from top to bottom.</summary>
public sealed partial class ScreenTransitions : Component, IMagazine
{
    /// <summary>How many frames a screen stays active after it is hidden, so that it doesn't flicker if it is shown again at once.</summary>
    private const int FramesBeforeOff = 5;

    private static readonly LiveComponent<ScreenTransitions> Live = new();

    private readonly Dictionary<Node, Routine> switchingOff = [];
    private Routine? road;

    public static ScreenTransitions? instance => Live.Value;

    // Set by the scene.
    public Node canvas { get; set; } = null!;
    public DailyPageScreen? screen_dailyPage { get; set; }
    public HUBScreen? screen_HUB { get; set; }

    /// <summary>The parent node for the puzzle screens, which are loaded later.</summary>
    public Node gamesLayer { get; set; } = null!;
    public Gridwise.Puzzles.Framework.Puzzles? puzzleGames { get; set; }
    public Node? screen_Busy { get; set; }
    public PuzzleCompleted? screen_PuzzleCompleted { get; set; }
    public PlayerProgress? playerProgressPanel { get; set; }
    public CurrencyPanel? currencyPanel { get; set; }
    public SettingsPanel? settingsPanel { get; set; }
    public SignIn_Manager? SigninManager { get; set; }
    public IssueOverview? overview { get; set; }
    public Notices? notices { get; set; }
    public MoreGames? moreGames { get; set; }
    public DisplayPuzzleCompletePlaque? displayPuzzleCompletePlaque { get; set; }
    public Popup_CloudSavePuzzleUpdated? puzzleUpdated { get; set; }
    public Toast? issueUpdating { get; set; }
    public DifficultyWipe? revealSpeedPlay { get; set; }
    public Tween anim_Slide_DailyPage { get; set; } = null!;
    public Tween anim_FadeIn_GameScreen { get; set; } = null!;
    public Tween anim_Show_Busy { get; set; } = null!;
    public Tween anim_Show_HUB { get; set; } = null!;
    public Tween anim_Slide_PuzzleCompleted { get; set; } = null!;

    /// <summary>The open puzzle's screen, or null.</summary>
    public PuzzleScreen? screen_ActiveGame { get; private set; }

    public PuzzleType screenActivePuzzleType { get; private set; }
    public int screenActivePuzzleSubType { get; private set; }
    public int screenActivePuzzleID { get; private set; }

    public PuzzleType AnalyticsType => PuzzleKinds.MeasuredAs(screenActivePuzzleType, screenActivePuzzleSubType);

    private static GameState State => GameState.instance!;

    protected override void OnCreated() => IMagazine.Current = Live.Value = this;

    protected override void OnStarted()
    {
        if (GameState.instance is { } state)
            state.DayHasChanged += DayHasChanged;
        MessageQueue.Add(MessageKind.Welcome, () => State.CameBackToNewDay ? ShowWelcomeMessage(false)?.Closed : null);
        MessageQueue.Add(MessageKind.DailyReward, ShowDailyReward);
    }

    /// <summary>Enables or disables the drawing and input of a screen. The screen stays active.</summary>
    public static void EnableCanvas(Node screen, bool on = true)
    {
        (screen.Get<Canvas>() ?? screen.Add<Canvas>()).Enabled = on;
        if (screen.Get<CanvasGroup>() is { } group)
            group.BlocksHits = on;
    }

    public static void DisableCanvas(Node screen) => EnableCanvas(screen, false);

    void IMagazine.PuzzleStarted() => Tutorial.PuzzleStarted();

    void IMagazine.ShowCoins() => currencyPanel?.ShowCoins();

    public int GetActivePageCode(out bool isSpecial) => screen_dailyPage?.GetActivePageCode(out isSpecial) ?? None(out isSpecial);

    public void BuildTasks()
    {
        GameSaveManager.tasks.BuildTasks();
        screen_HUB?.LinkSuggestionsToTasks(false);
    }

    public void BlockPageSwipe() => screen_dailyPage?.BlockPageSwiping();

    public void UnblockPageSwipe() => screen_dailyPage?.UnblockPageSwiping();

    /// <summary>Starts a transition, and cancels the current one.</summary>
    private void Take(IEnumerator way)
    {
        road?.Stop();
        road = null;
        var taken = Run(way);
        // If its first steps have started another transition, that one replaces it.
        if (road is not null)
            taken.Stop();
        else
            Run(SeeToArrival(road = taken));
    }

    /// <summary>Waits for a transition to end. If it has failed, shows the home screen, so that the player isn't stuck between two screens.</summary>
    private IEnumerator SeeToArrival(Routine taken)
    {
        yield return taken;
        if (taken != road || !GameState.IsSwitching() && GameState.currentState != GameState.STATE.ShowingBuildingDailyPage)
            yield break;
        if (screen_ActiveGame is not null)
            FadeGameOut();
        foreach (var slide in new[] { anim_Slide_DailyPage, anim_Show_Busy, anim_Slide_PuzzleCompleted })
            Deactivate(slide.Target);
        StandAtHome();
    }

    private void clearActivePuzzleInfo()
    {
        screenActivePuzzleType = PuzzleType.Undefined;
        screenActivePuzzleSubType = 0;
    }

    /// <summary>Slides in a screen from a side (-1 left, 1 right), and waits until it has stopped.</summary>
    private Wait SlideIn(Tween tween, int side)
    {
        SwitchOn(tween.Target);
        EnableCanvas(tween.Target);
        Aim(tween, side);
        tween.Set(false);
        tween.Open();
        return End(tween);
    }

    /// <summary>Slides a screen out to a side. It is turned off afterwards, even if another transition starts meanwhile,
    /// unless that one shows it again.</summary>
    private Wait SlideOut(Tween tween, int side)
    {
        Run(PutAwayOutside());
        return End(tween);

        IEnumerator PutAwayOutside()
        {
            yield return MoveOut(tween, side);
            if (!tween.IsOpen)
                Deactivate(tween.Target);
        }
    }

    private static Wait MoveOut(Tween tween, int side)
    {
        // Disable input, as controls that pass under the mouse would be highlighted.
        if (tween.Target.Get<CanvasGroup>() is { } group)
            group.BlocksHits = false;
        Aim(tween, side);
        tween.Set(true);
        tween.Close();
        return End(tween);
    }

    /// <summary>Sets the position outside the window. On the wide layout, the background moves along, which is as large as the window.</summary>
    private static void Aim(Tween tween, int side) =>
        tween.ClosedPosition = new(side * (tween.Target.Get<WideSheet>() is { IsWide: true } ? World.View.Width : tween.Target.Rect.Width), 0);

    private static Wait End(Tween tween) => Wait.While(() => tween.IsPlaying);

    private void SwitchOn(Node screen)
    {
        if (switchingOff.Remove(screen, out var routine))
            routine.Stop();
        screen.Active = true;
    }

    /// <summary>Disables the drawing and input of a hidden screen, and turns it off soon after.</summary>
    private void Deactivate(Node screen)
    {
        DisableCanvas(screen);
        World.Guard("Having left a screen", () => screen.Get<PuzzleScreen>()?.OnExited());
        SwitchOffSoon(screen);
    }

    private void SwitchOffSoon(Node screen)
    {
        if (switchingOff.Remove(screen, out var before))
            before.Stop();
        if (screen.Active)
            switchingOff[screen] = Run(Off());

        IEnumerator Off()
        {
            for (var frame = 0; frame < FramesBeforeOff; frame++)
                yield return null;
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
