using System.Collections;
using System.Diagnostics;

namespace Gridwise.AppFrame;

/// <summary>Brings the game from an empty window to the first screen a player can touch, one step after the other.</summary>
public sealed class LoadGridwise : Component
{
    public enum STATE
    {
        Commencing = 0,
        Booting = 1,
        LoadingPuzzleDataScene = 2,
        LoadingAwaitingCloudServices = 3,
        LoadingServices = 4,
        LoadingGridwise = 5,
        LoadingPuzzleData = 6,
        LoadingGames = 7,
        InitializingCloud = 8,
        ResolvingCloudConflicts = 9,
        LoadingGameData = 10,
        ConfiguringGridwise = 11,
        GameHasLoaded = 12,
        AnnouncingNewVersion = 13,
        ShowingWelcome = 14,
        Playing = 15,
        SwitchingUser = 16,
        SwitchingUserFirestore = 17,
        RestoringFromCloud = 18,
        HandlingCloudSyncFailInGame = 19,
        WaitingForFirebaseAuth = 20,
        WaitingForFirestore = 21,
    }

    private const string preferencesBootKey = "QVXL.HasPreviouslyBooted";

    private static readonly LiveComponent<LoadGridwise> Live = new();

    private readonly Stopwatch clock = Stopwatch.StartNew();
    private STATE state;

    public static LoadGridwise? Instance => Live.Value;

    public static STATE State
    {
        get => Instance?.state ?? STATE.Commencing;
        private set
        {
            Instance!.state = value;
            Log($"STATE is {value}");
        }
    }

    /// <summary>The game was played before on this computer.</summary>
    public static bool HasPreviouslyBooted => World.Preferences.GetInt(preferencesBootKey) == 1;

    /// <summary>The player can play.</summary>
    public static bool GamePlaying => State == STATE.Playing;

    public static bool GameConfigured => State > STATE.ConfiguringGridwise;

    /// <summary>Notes a step of the start-up with its time.</summary>
    public static void Log(string text) => World.Log.Info($"BOOTLOG_{Instance?.clock.ElapsedMilliseconds ?? 0}: {text}");

    protected override void OnCreated()
    {
        if (Instance is not null)
        {
            Node.Destroy();
            return;
        }
        Live.Value = this;
    }

    protected override void OnStarted() => Run(Start());

    /// <summary>If a step fails that nothing can do without, the splash says so instead of standing there for ever.</summary>
    private IEnumerator Start()
    {
        var splash = World.LoadScene("Boot").GetBelow<Boot>();
        yield return Run(LoadEverything(splash));
        if (!GamePlaying) splash?.Say(StringTable.Get("boot_failed"));
    }

    private IEnumerator LoadEverything(Boot? splash)
    {
        State = STATE.Booting;
        // The splash is on screen before anything that takes time.
        yield return Wait.EndOfFrame;

        CONFIGPU.DownloadSettings();
        AWSConfig.Load(App.version);
        GameConfigData.Instance.UpdateFromAWSConfig();

        State = STATE.LoadingPuzzleDataScene;
        World.LoadScene("Puzzle Data");
        GameState.instance!.Booting();
        splash?.Say(StringTable.Get("boot_pages"));
        yield return null;
        State = STATE.LoadingPuzzleData;
        PuzzleDataManager.instance!.LoadData();

        State = STATE.LoadingServices;
        World.LoadScene("Services");

        State = STATE.InitializingCloud;
        var saves = GameSaveManager.instance!;
        saves.Startup_SaveSystem();
        saves.InitializeCloudSaves();
        saves.DoInitialLocalLoad();
        World.Guard("Bringing in the issues of other computers", PuzzleDataManager.instance.ShareBegunIssues);
        saves.LoadFromCloud();
        Log("Loaded the player's save");

        State = STATE.LoadingGridwise;
        splash?.Say(StringTable.Get("boot_magazine"));
        yield return null;
        World.LoadScene("HUB");
        splash?.StandBelow(PopupController.Instance2?.Node);
        State = STATE.LoadingGames;
        splash?.Say(StringTable.Get("boot_games"));
        yield return null;
        var games = World.LoadScene("Puzzles");
        games.SetParent(ScreenTransitions.instance!.gamesLayer);
        games.Rect.Fill();
        GameState.instance.ShowingBoot();
        yield return null;

        var screens = ScreenTransitions.instance!;
        if (saves.AwaitsChoice) yield return CloudDataFailedAutoMerge.Ask(saves);
        Music.OnMusicVolumeChanged(GameSaveManager.MusicVolume);
        Sfx.OnVolumeChanged(GameSaveManager.SFXVolume);
        World.Guard("Starting the notices", () => screens.notices?.StartUp());
        if (PuzzleDataManager.instance.Issues.Count > 0 && saves.StatisticsAreBehind()) PuzzleDataManager.instance.RecomputeAllPuzzleStats();
        else PuzzleDataManager.instance.BookCompletePages();
        Tutorial.Configure();
        World.Guard("Choosing the first page", () => ManageIssues.instance?.Decide());

        State = STATE.ConfiguringGridwise;
        saves.GetReady();
        World.Guard("Readying the screens", screens.ReadyAllScreens);
        splash?.Say(StringTable.Get("boot_ready"));
        // Every game screen starts in this frame, before its first use.
        yield return null;
        screens.screen_dailyPage?.BuildPuzzleTextures();
        World.Guard("Finishing the home screen", () => screens.screen_HUB?.FinalizeSetup());
        World.Guard("Finishing the screens", screens.ReadyDone);
        PuzzleEvents.LoadFinished();
        GameSaveManager.MergeEventNews();

        State = STATE.GameHasLoaded;
        saves.GameIsReady();
        yield return Wait.Until(() => screens.screen_dailyPage?.HasFinishedBuildingPuzzleTextures() != false);
        World.Clock.TargetFrameRate = Math.Clamp(CONFIGPU.GetInt("Game_FrameRate", 60), 10, 240);

        State = STATE.AnnouncingNewVersion;
        GameState.instance.AnnounceNewVersion();
        yield return Wait.Until(() => GameState.instance.VersionAnnounced);

        if (World.Preferences.Lost && PopupController.Instance2 is { } popups)
        {
            popups.ShowMessage(StringTable.Get("trouble_lost"), StringTable.Get("trouble_lost.where", World.Options.DataFolder));
            yield return Wait.While(popups.IsVisible);
        }

        State = STATE.ShowingWelcome;
        GameState.instance.ShowWelcomeScreeen();
        yield return Wait.Until(() => GameState.instance.WelcomeDone);

        State = STATE.Playing;
        // A player who has solved nothing yet, or not enough for the home screen, begins on the introduction's first page.
        var newcomer = (GameSaveManager.Stats.PuzzlesCompleted == 0 || screens.screen_HUB?.NeedToShowTutorial() == true) && ManageIssues.instance?.HasIntroduction == true;
        screens.StartGame(false, !newcomer, newcomer);
        splash?.Remove();
        screens.notices?.ShowPendingAnnouncment();
        if (PuzzleDataManager.instance.RepairNotice is { } notice) PopupController.Instance?.ShowMessage(StringTable.Get("content_title"), notice);
        RemotePuzzleContent_Manager.Commence();
        World.Preferences.SetInt(preferencesBootKey, 1);
        World.Preferences.Save();
        Log("LOADING COMPLETED");
    }
}
