namespace Gridwise.AppFrame;

/// <summary>Knows which screen is shown and what is waiting to be opened, and ticks once a second for everything that depends on the time.</summary>
public sealed partial class GameState : Component
{
    public enum STATE
    {
        DoingNothing = 0,
        Booting = 1,
        StartingBootScreen = 2,
        ShowingBootScreen = 3,
        ShowingAnnounceNewVersion = 4,
        ShowingWelcome = 5,
        SwitchingToBuildingDailyPage = 6,
        ShowingBuildingDailyPage = 7,
        SwitchingToDailyPage = 8,
        ShowingDailyPage = 9,
        SwitchingToOverview = 10,
        ShowingOverview = 11,
        SwitchingToIssues = 12,
        ShowingIssues = 13,
        SwitchingToSpecialIssues = 14,
        ShowingSpecialIssues = 15,
        SwitchingToPuzzle = 16,
        ShowingPuzzle = 17,
        SwitchingToHUB = 18,
        ShowingHUB = 19,
        SwitchingToPuzzleComplete = 20,
        ShowingPuzzleComplete = 21,
        ShowingJigsawEvent = 22,
        SwitchingUser = 23,
    }

    private static readonly LiveComponent<GameState> Live = new();

    private (Issue Issue, int Page, PuzzleType Type, int ID)? queuedPlay;
    private readonly Stack<STATE> backups = [];
    private STATE state;

    /// <summary>Raised when a new day has begun; true if it was noticed when the window came back from being minimized.</summary>
    public event Action<bool>? DayHasChanged;

    public static GameState? instance => Live.Value;

    public static STATE currentState => instance?.state ?? STATE.DoingNothing;

    /// <summary>Whether the game is playable.</summary>
    public static bool IsReady => instance?.ready == true;

    /// <summary>The name of the current screen, for the help pages and the log.</summary>
    public string activeScreenName { get; private set; } = "";

    /// <summary>The kind of page that the open puzzle was started from.</summary>
    public Puzzle_Panel.PuzType ActivePuzType { get; set; }

    private static ScreenTransitions? Screens => ScreenTransitions.instance;

    protected override void OnCreated()
    {
        Live.Value = this;
        FollowPlayer();
        TakeUpAddresses();
        ServeScreens();
    }

    protected override void OnFrame()
    {
        OpenQueuedPuzzle();
        ShowRemotePuzzles();
        dispatchPayloads();
    }

    /// <summary>The state that was saved last by <see cref="Backup"/>.</summary>
    public STATE lastBackupState => backups.TryPeek(out var last) ? last : STATE.DoingNothing;

    /// <summary>Saves the current state for <see cref="Restore"/>.</summary>
    public void Backup() => backups.Push(state);

    public void Restore()
    {
        if (backups.TryPop(out var last))
            Enter(last);
    }

    public static bool IsSwitching() =>
        currentState
            is STATE.SwitchingToPuzzle
                or STATE.SwitchingToHUB
                or STATE.SwitchingToSpecialIssues
                or STATE.SwitchingToIssues
                or STATE.SwitchingToDailyPage
                or STATE.SwitchingToBuildingDailyPage;

    public static bool IsStarting() => currentState is STATE.DoingNothing or STATE.Booting or STATE.ShowingBootScreen or STATE.ShowingWelcome;

    /// <summary>Whether an issue can appear in this frame, while the player rests.
    /// An older print of it is only replaced at home, where none of its pages is open or being opened.</summary>
    public static bool CanUpdateIssue(int ID) =>
        LoadGridwise.GamePlaying
        && HandsRest
        && (PuzzleDataManager.instance?.GetIssueUsingDBID(ID) is null || instance is { state: STATE.ShowingHUB, queuedPlay: null });

    public void Booting() => Enter(STATE.Booting);

    /// <summary>Everything is prepared for this date. If the next day has begun when the game becomes playable, it is announced.</summary>
    public void ShowingBoot()
    {
        Enter(STATE.ShowingBootScreen);
        AnnouncedDay = GameSaveManager.TimeNow().Date;
    }

    public void AnnounceNewVersion()
    {
        Enter(STATE.ShowingAnnounceNewVersion);
        Screens?.ShowAnnounceNewVersion(true);
    }

    /// <summary>Shows the welcome message, if one is due.</summary>
    public Popup? ShowWelcomeScreeen()
    {
        Enter(STATE.ShowingWelcome);
        return Screens?.ShowWelcomeMessage(true);
    }

    public void BuildingDailyPage() => Enter(STATE.SwitchingToBuildingDailyPage, "building.daily");

    public void ShowingBusy() => Enter(STATE.ShowingBuildingDailyPage);

    public void SwitchingToDailyPage() => Enter(STATE.SwitchingToDailyPage, "daily.screen");

    public void ShowingDailyPage() => Stand(STATE.ShowingDailyPage, Screens?.screen_dailyPage, "daily.screen");

    public void SwitchingToPuzzle() => Enter(STATE.SwitchingToPuzzle, "game.screen");

    public void ShowingPuzzle() => Stand(STATE.ShowingPuzzle, Screens?.screen_ActiveGame);

    public void SwitchingToHUB() => Enter(STATE.SwitchingToHUB, "hub.screen");

    public void ShowingHUB() => Stand(STATE.ShowingHUB, Screens?.screen_HUB, "hub.screen");

    public void SwitchingToPuzzleComplete() => Enter(STATE.SwitchingToPuzzleComplete, "puzzlecomplete.screen");

    public void ShowingPuzzleComplete()
    {
        Enter(STATE.ShowingPuzzleComplete, "puzzlecomplete.screen");
        if (Screens?.screen_PuzzleCompleted is { } reward)
            Layers.Show(LayerKind.Question, reward, () => state == STATE.ShowingPuzzleComplete, World.Focus.PressOffered);
    }

    /// <summary>Opens a puzzle as soon as a page or the home screen is ready; an open puzzle is closed first.
    /// Without an id, it opens the nearest unfinished one of the kind.</summary>
    public bool PlayPuzzle(PuzzleType puzzleType, int puzzleID, int puzzleSize = -1)
    {
        if (Screens is not { } screens || PuzzleDataManager.instance is not { } content)
            return false;
        screens.notices?.Hide();
        Issue? issue;
        int page;
        if (puzzleID > 0)
        {
            if (content.IsPuzzleCompleted(puzzleType, puzzleID, out _))
                return false;
            issue = content.FindIssue(puzzleType, puzzleID, out page);
        }
        else
        {
            var nearest = ManageIssues.instance?.FindNearestPuzzleType(puzzleType, puzzleSize);
            (issue, page, puzzleID) = (nearest?.issue, nearest?.page ?? -1, nearest?.ID ?? 0);
        }
        if (issue is null)
            return false;
        if (state == STATE.ShowingPuzzle && screens.screenActivePuzzleType == puzzleType && screens.screenActivePuzzleID == puzzleID)
            return true;
        queuedPlay = (issue, page, puzzleType, puzzleID);
        if (state == STATE.ShowingPuzzle)
            screens.HideGame(0);
        return true;
    }

    public void Hidden_Puzzle(PuzzleType puzzleType, int puzzleID)
    {
        if (PuzzleDataManager.instance?.FindIssue(puzzleType, puzzleID, out var page) is not { } issue || !issue.HidePuzzle(puzzleType, puzzleID, page))
            return;
        PuzzleEvents.PuzzlesGone();
        Screens?.screen_HUB?.PuzzleHidden();
        Screens?.screen_HUB?.RecomputePage(issue, page);
        Screens?.screen_dailyPage?.RecomputePage(issue, page + 1);
        Screens?.HideGameIfActive(puzzleType, puzzleID);
    }

    public void Hidden_Snippet(int date)
    {
        var day = Statistics.ConvertCompressedDate(date);
        if (PuzzleDataManager.instance?.GetIssueContainingDate(day) is { } issue && issue.FindPage(day) is var page && issue.HideSnippet(page))
            Screens?.screen_dailyPage?.RecomputePage(issue, page + 1);
    }

    public void Hidden_Issue(int issueID)
    {
        if (PuzzleDataManager.instance?.GetIssueUsingDBID(issueID) is not { } issue)
            return;
        PuzzleDataManager.instance.RemoveIssue(issue);
        ManageIssues.instance?.HideIssue(issue);
        PuzzleEvents.PuzzlesGone();
        Screens?.screen_HUB?.HideIssue(issue);
        if (state is STATE.ShowingHUB or STATE.SwitchingToHUB)
            return;
        Screens?.notices?.Hide();
        Screens?.ReturnToHubIfIssueActive(issue);
    }

    /// <summary>Called when a screen has finished its transition.</summary>
    private void Stand(STATE here, PuzzleScreen? screen, string? screenName = null)
    {
        Enter(here, screenName);
        if (screen is not null)
            Layers.Show(LayerKind.Screen, screen, () => state == here, screen.GoBack);
    }

    private void Enter(STATE next, string? screenName = null)
    {
        state = next;
        if (screenName is not null)
            activeScreenName = screenName;
    }

    private void OpenQueuedPuzzle()
    {
        if (queuedPlay is not { } play || state == STATE.ShowingPuzzle || !Layers.PlayerIsFree)
            return;
        queuedPlay = null;
        Screens?.SelectPageAndPlayPuzzle(play.Issue, play.Page, play.Type, play.ID);
    }
}
