using System.Diagnostics;

namespace Gridwise.AppFrame;

/// <summary>The game's clock: ticks once a second, and checks the date every few seconds.</summary>
public sealed partial class GameState
{
    private const float DayCheck = 5;
    private const float Quiet = 1;

    /// <summary>The most time per frame for showing new issues, or puzzles from other computers.</summary>
    private static readonly TimeSpan ShareOfFrame = TimeSpan.FromMilliseconds(4);

    private readonly HashSet<(PuzzleType Type, int ID)> remotePuzzlesChanged = [];
    private bool ready;
    private DateTime cameBack;
    private double dayFound;

    /// <summary>The date that the game is using. When it changes, that is announced.</summary>
    public DateTime AnnouncedDay { get; private set; }

    /// <summary>Whether this day began while the window was minimized.</summary>
    public bool CameBackToNewDay => cameBack == AnnouncedDay;

    /// <summary>Seconds since the player's last input.</summary>
    public static float idleDuration => IsStarting() ? 0 : (float)World.Input.IdleSeconds;

    /// <summary>Starts the clock when the game becomes playable.</summary>
    public void StartGame(bool hub)
    {
        ready = true;
        activeScreenName = hub ? "hub.screen" : "daily.screen";
        Run(
            PrivacyFlow.OnStart(() =>
            {
                StartTimer(CheckForDayChanging, 0, DayCheck);
                StartTimer(Ticking, 0, 1);
            })
        );
    }

    /// <summary>Called when a puzzle's progress has arrived from another computer. It is shown before the player's next input, or once he is idle again.</summary>
    public void RemotePuzzleSaveChanged(PuzzleType puzzleType, int puzzleID)
    {
        if (remotePuzzlesChanged.Count == 0)
            World.Post(ShowRemotePuzzles);
        remotePuzzlesChanged.Add((puzzleType, puzzleID));
    }

    /// <summary>Whether the player is idle and not in the middle of anything, so that a popup that opens now isn't closed by a click meant for something
    /// else.</summary>
    public static bool IsQuiet => HandLiesStill && HandsRest;

    public static bool HandLiesStill => World.Input.StillSeconds > Quiet;

    /// <summary>Whether the player holds nothing, and hasn't pressed anything for a moment.
    /// That is enough for merging saves; otherwise a mouse that keeps moving could block it.</summary>
    private static bool HandsRest => idleDuration > Quiet && !World.Input.HoldsPointer && Layers.PlayerIsFree;

    /// <summary>Nothing runs while the window is minimized, so check the date as soon as it is back.</summary>
    protected override void OnPauseChanged(bool pausing)
    {
        if (pausing)
        {
            BookDay();
            return;
        }
        if (GameSaveManager.TimeNow().Date is var today && today != AnnouncedDay)
            cameBack = today;
        LookAtCalendar(true);
    }

    protected override void OnQuit()
    {
        if (World.BeginsAnew)
            KeepAddresses();
        if (state is STATE.ShowingPuzzle or STATE.ShowingPuzzleComplete && Screens?.screen_ActiveGame is { } game)
            Analytics.Record_AppQuit(Screens.AnalyticsType, game.puzzleDifficulty, Screens.screenActivePuzzleID, state == STATE.ShowingPuzzleComplete);
        else
            Analytics.Record_AppQuit(state.ToString());
    }

    private void Ticking()
    {
        PuzzleEvents.Tick();
        Screens?.notices?.Tick();
        if (IsQuiet)
            MessageQueue.ShowDue(Occasion.Rest);
    }

    private void ShowRemotePuzzles()
    {
        if (remotePuzzlesChanged.Count == 0 || !HandsRest || PuzzleDataManager.instance is not { } content)
            return;
        var watch = Stopwatch.StartNew();
        // Begin with the open one, as the player's next move would be made on the old board, and replace the new one.
        foreach (var puzzle in remotePuzzlesChanged.OrderByDescending(static puzzle => puzzle.ID == Screens?.screenActivePuzzleID))
        {
            remotePuzzlesChanged.Remove(puzzle);
            var type = content.FindPrintedType(puzzle.Type, puzzle.ID);
            content.RemotePuzzleSaveChanged(type, puzzle.ID);
            DailyPageScreen.ActivePageView?.RemoteUpdatePuzzle(type, puzzle.ID);
            Screens?.screen_ActiveGame?.puzzleRenderer?.ShowRemoteChange();
            if (watch.Elapsed > ShareOfFrame && remotePuzzlesChanged.Count > 0)
                return;
        }
        content.BookCompletePages();
        PuzzleEvents.PuzzlesGone();
        Screens?.screen_HUB?.RemotelyUpdated();
        NotificationManager.Instance?.PlayedElsewhere();
    }

    private void CheckForDayChanging()
    {
        LookAtCalendar(false);
        BookDay();
    }

    /// <summary>Counts the new day for the streak once the player does something after midnight, even without leaving the puzzle.</summary>
    private void BookDay()
    {
        if (ready && idleDuration < World.Clock.UnscaledNow - dayFound)
            ScreenTransitions.BookDay();
    }

    /// <summary>Announces each new day once. A clock that was set back counts as a change, too: pages follow the calendar,
    /// while rewards depend on the last one given.</summary>
    private void LookAtCalendar(bool resumedFromPause)
    {
        var today = GameSaveManager.TimeNow().Date;
        if (!ready || today == AnnouncedDay)
            return;
        (AnnouncedDay, dayFound) = (today, World.Clock.UnscaledNow);
        DayHasChanged?.Invoke(resumedFromPause);
        Screens?.notices?.LookForNew();
    }
}
