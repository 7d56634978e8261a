namespace Gridwise.AppFrame;

/// <summary>The game's beat: a tick a second, and a look at the calendar every few seconds.</summary>
public sealed partial class GameState
{
    private const float DayCheck = 5;
    private const int SavesATick = 1001;

    private bool ready;
    private STATE? paused;
    private DateTime pausedDate;
    private DateTime announcedDay;

    /// <summary>Seconds since the player last pressed anything.</summary>
    public static float idleDuration => IsStarting() ? 0 : (float)World.Input.IdleSeconds;

    public static bool BeenIdle(float duration) => duration <= idleDuration;

    /// <summary>Hands the game over to the player; from now on it ticks.</summary>
    public void StartGame(bool hub)
    {
        ready = true;
        activeScreenName = hub ? "hub.screen" : "daily.screen";
        Run(PrivacyFlow.OnStart(() =>
        {
            GameIsInitialized?.Invoke();
            StartTimers();
        }));
    }

    protected override void OnPauseChanged(bool pausing)
    {
        if (IsStarting() && paused is null) return;
        if (pausing)
        {
            paused = state;
            pausedDate = GameSaveManager.TimeNow().Date;
            StopTimers();
            return;
        }
        if (paused is null) return;
        if ((GameSaveManager.TimeNow().Date - pausedDate).Days >= 1) AnnounceDay(true);
        ResumedAfterPause();
    }

    /// <summary>Goes on where the game was before the pause.</summary>
    public void ResumedAfterPause()
    {
        if (paused is not { } before) return;
        paused = null;
        state = before;
        StartTimers();
    }

    protected override void OnQuit()
    {
        if (state is STATE.ShowingPuzzle or STATE.ShowingPuzzleComplete && Screens?.screen_ActiveGame is { } game)
            Analytics.Record_AppQuit(Screens.AnalyticsType, game.puzzleDifficulty, Screens.screenActivePuzzleID, state == STATE.ShowingPuzzleComplete);
        else Analytics.Record_AppQuit(state.ToString());
    }

    private void StartTimers()
    {
        if (!ready) return;
        StartTimer(CheckForDayChanging, 0, DayCheck);
        StartTimer(Ticking, 0, 1);
    }

    private void Ticking()
    {
        if (paused is null && IsStarting()) return;
        GameHasTicked?.Invoke();
        PuzzleEvents.Tick();
        if (state == STATE.ShowingHUB && !PopupController.AnyVisible && ManageIssues.instance is { } issues && issues.AnyNewIssues()) issues.LoadNewIssue();
        if (remotePuzzlesChanged.Count > 0 && idleDuration > 1) ApplyRemoteSaves();
    }

    /// <summary>A day is announced once, and a clock set back counts as a change too: the pages follow the calendar, while rewards look at the last one given.</summary>
    private void CheckForDayChanging()
    {
        var today = GameSaveManager.TimeNow().Date;
        if ((paused is null && IsStarting()) || today == announcedDay) return;
        AnnounceDay(false);
    }

    private void AnnounceDay(bool resumedFromPause)
    {
        announcedDay = GameSaveManager.TimeNow().Date;
        DayHasChanged?.Invoke(resumedFromPause);
        PuzzleEvents.DayHasChanged();
    }

    private void ApplyRemoteSaves()
    {
        var applied = 0;
        var tasksChanged = false;
        foreach (var (type, ids) in remotePuzzlesChanged)
        {
            while (ids.Count > 0 && applied < SavesATick)
            {
                var id = ids[^1];
                ids.RemoveAt(ids.Count - 1);
                applied++;
                tasksChanged |= PuzzleDataManager.instance?.RemotePuzzleSaveChanged(type, id) == true;
                DailyPageScreen.ActivePageView?.RemoteUpdatePuzzle(type, id);
            }
        }
        if (applied == 0) return;
        if (tasksChanged) Screens?.screen_HUB?.LinkSuggestionsToTasks(false);
    }
}
