namespace Gridwise.AppFrame;

/// <summary>The game's beat: a tick a second, and a look at the calendar every few seconds.</summary>
public sealed partial class GameState
{
    private const float DayCheck = 5;

    private bool ready;
    private DateTime announcedDay;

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

    /// <summary>Nothing runs while the window is minimised, so that a new day shows as soon as it is back.</summary>
    protected override void OnPauseChanged(bool pausing)
    {
        if (!pausing) LookAtCalendar(true);
    }

    protected override void OnQuit()
    {
        if (state is STATE.ShowingPuzzle or STATE.ShowingPuzzleComplete && Screens?.screen_ActiveGame is { } game)
            Analytics.Record_AppQuit(Screens.AnalyticsType, game.puzzleDifficulty, Screens.screenActivePuzzleID, state == STATE.ShowingPuzzleComplete);
        else Analytics.Record_AppQuit(state.ToString());
    }

    private void Ticking()
    {
        PuzzleEvents.Tick();
        if (state == STATE.ShowingHUB) PuzzleEvents.ShowAnnouncements();
        if (state == STATE.ShowingHUB && !PopupController.AnyVisible && ManageIssues.instance is { } issues && issues.AnyNewIssues()) issues.LoadNewIssue();
    }

    private void CheckForDayChanging() => LookAtCalendar(false);

    /// <summary>A day is announced once, and a clock set back counts as a change too: the pages follow the calendar, while rewards look at the last one given.</summary>
    private void LookAtCalendar(bool resumedFromPause)
    {
        var today = GameSaveManager.TimeNow().Date;
        if (!ready || today == announcedDay) return;
        announcedDay = today;
        DayHasChanged?.Invoke(resumedFromPause);
        PuzzleEvents.DayHasChanged();
    }
}
