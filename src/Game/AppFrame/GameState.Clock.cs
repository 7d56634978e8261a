using System.Diagnostics;

namespace Gridwise.AppFrame;

/// <summary>The game's beat: a tick a second, and a look at the calendar every few seconds.</summary>
public sealed partial class GameState
{
    private const float DayCheck = 5, Quiet = 1;

    /// <summary>How long taking in other computers' puzzles may hold up a frame.</summary>
    private static readonly TimeSpan ShareOfFrame = TimeSpan.FromMilliseconds(4);

    private readonly HashSet<(PuzzleType Type, int ID)> remotePuzzlesChanged = [];
    private bool ready;
    private DateTime cameBack;
    private double dayFound;

    /// <summary>The day that the game goes by. Another one is announced when it has begun.</summary>
    public DateTime AnnouncedDay { get; private set; }

    /// <summary>This day began while the window was minimised.</summary>
    public bool CameBackToNewDay => cameBack == AnnouncedDay;

    /// <summary>Seconds since the player last pressed anything.</summary>
    public static float idleDuration => IsStarting() ? 0 : (float)World.Input.IdleSeconds;

    /// <summary>Hands the game over to the player; from now on it ticks.</summary>
    public void StartGame(bool hub)
    {
        ready = true;
        activeScreenName = hub ? "hub.screen" : "daily.screen";
        Run(PrivacyFlow.OnStart(() =>
        {
            StartTimer(CheckForDayChanging, 0, DayCheck);
            StartTimer(Ticking, 0, 1);
        }));
    }

    /// <summary>Another computer has written a puzzle's save. It shows here in a quiet moment.</summary>
    public void RemotePuzzleSaveChanged(PuzzleType puzzleType, int puzzleID) => remotePuzzlesChanged.Add((puzzleType, puzzleID));

    /// <summary>The player is at home, on a page or in a puzzle, and in the middle of nothing. A popup that opens now isn't closed by a click that was meant for something else.</summary>
    public static bool IsQuiet => HandLiesStill && HandsRest;

    public static bool HandLiesStill => World.Input.StillSeconds > Quiet;

    /// <summary>Nothing has been pressed for a moment. For saves that is enough: a mouse that never lies still doesn't hold them up.</summary>
    private static bool HandsRest => idleDuration > Quiet && Layers.PlayerIsFree;

    /// <summary>Nothing runs while the window is minimised, so that a new day shows as soon as it is back.</summary>
    protected override void OnPauseChanged(bool pausing)
    {
        if (pausing)
        {
            BookDay();
            return;
        }
        if (GameSaveManager.TimeNow().Date is var today && today != AnnouncedDay) cameBack = today;
        LookAtCalendar(true);
    }

    protected override void OnQuit()
    {
        if (World.BeginsAnew) KeepAddresses();
        if (state is STATE.ShowingPuzzle or STATE.ShowingPuzzleComplete && Screens?.screen_ActiveGame is { } game)
            Analytics.Record_AppQuit(Screens.AnalyticsType, game.puzzleDifficulty, Screens.screenActivePuzzleID, state == STATE.ShowingPuzzleComplete);
        else Analytics.Record_AppQuit(state.ToString());
    }

    private void Ticking()
    {
        PuzzleEvents.Tick();
        Screens?.notices?.Tick();
        if (IsQuiet) WaitingLine.Hear(Occasion.Rest);
        if (state == STATE.ShowingHUB && Layers.PlayerIsFree && ManageIssues.instance is { } issues && issues.AnyNewIssues()) issues.LoadNewIssue();
    }

    private void ShowRemotePuzzles()
    {
        if (remotePuzzlesChanged.Count == 0 || !HandsRest || PuzzleDataManager.instance is not { } content) return;
        var watch = Stopwatch.StartNew();
        foreach (var puzzle in remotePuzzlesChanged)
        {
            if (watch.Elapsed > ShareOfFrame) return;
            remotePuzzlesChanged.Remove(puzzle);
            var type = content.FindPrintedType(puzzle.Type, puzzle.ID);
            content.RemotePuzzleSaveChanged(type, puzzle.ID);
            DailyPageScreen.ActivePageView?.RemoteUpdatePuzzle(type, puzzle.ID);
        }
        content.BookCompletePages();
        Screens?.screen_HUB?.RemotelyUpdated();
    }

    private void CheckForDayChanging()
    {
        LookAtCalendar(false);
        BookDay();
    }

    /// <summary>Counts the new day for the streak once the player does something after midnight, even if he never leaves his puzzle.</summary>
    private void BookDay()
    {
        if (ready && idleDuration < World.Clock.UnscaledNow - dayFound) ScreenTransitions.BookDay();
    }

    /// <summary>A day is announced once, and a clock set back counts as a change too: the pages follow the calendar, while rewards look at the last one given.</summary>
    private void LookAtCalendar(bool resumedFromPause)
    {
        var today = GameSaveManager.TimeNow().Date;
        if (!ready || today == AnnouncedDay) return;
        (AnnouncedDay, dayFound) = (today, World.Clock.UnscaledNow);
        DayHasChanged?.Invoke(resumedFromPause);
        PuzzleEvents.DayHasChanged();
        Screens?.notices?.ContentChanged();
    }
}
