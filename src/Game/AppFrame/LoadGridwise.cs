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
    }

    private const string preferencesBootKey = "QVXL.HasPreviouslyBooted";

    /// <summary>In bytes.</summary>
    private const long SmallMemory = 1L << 30;

    /// <summary>Seconds in which those who build the game can stop its start.</summary>
    private const float DeveloperTime = 1.5f;

    private static readonly LiveComponent<LoadGridwise> Live = new();

    private readonly Stopwatch clock = Stopwatch.StartNew();
    private readonly List<(TimeSpan At, string Text)> bootLog = [];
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

    /// <summary>The start waits for the developer panel.</summary>
    public bool Held { get; set; }

    /// <summary>The splash tells each step, and gives time to read it.</summary>
    public bool ShowBootLog { get; set; }

    /// <summary>The steps of the start, each with its time.</summary>
    public IReadOnlyList<(TimeSpan At, string Text)> BootLog => bootLog;

    /// <summary>Makes the next start the first one, as far as the greeting goes.</summary>
    public static void ForgetFirstBoot() => World.Preferences.SetInt(preferencesBootKey, 0);

    /// <summary>The player can play.</summary>
    public static bool GamePlaying => State == STATE.Playing;

    public static bool GameConfigured => State > STATE.ConfiguringGridwise;

    /// <summary>Notes a step of the start-up with its time.</summary>
    public static void Log(string text)
    {
        if (Instance is not { } boot) return;
        boot.bootLog.Add((boot.clock.Elapsed, text));
        World.Log.Info($"BOOTLOG_{boot.clock.ElapsedMilliseconds}: {text}");
        Firebase_Crashlytics.SetCustomKey("LAST_BOOTLOG", text);
    }

    protected override void OnCreated()
    {
        if (Instance is not null)
        {
            Node.Destroy();
            return;
        }
        Live.Value = this;
        DeveloperPages.Register(this);
        PuzzleDataManager.LoadStep.Listen(this, Log);
        var log = World.Log;
        Task.Run(() => log.Info(ComputerClock.Describe()));
    }

    protected override void OnStarted() => Run(Start());

    /// <summary>If a step fails that nothing can do without, the splash says so instead of standing there for ever.</summary>
    private IEnumerator Start()
    {
        var splash = World.LoadScene("Boot").GetBelow<Boot>();
        yield return Run(Told(LoadEverything(splash), splash));
        if (!GamePlaying && AWSConfig.SetAside()) World.BeginAnew();
        else if (!GamePlaying) splash?.Say(StringTable.Get("boot_failed"));
    }

    private IEnumerator Told(IEnumerator steps, Boot? splash)
    {
        const float timeToRead = 0.5f;
        for (var told = 0; steps.MoveNext();)
        {
            yield return steps.Current;
            for (; ShowBootLog && told < bootLog.Count; told++)
            {
                splash?.Say(bootLog[told].Text);
                yield return Wait.Seconds(timeToRead);
            }
        }
    }

    private IEnumerator LoadEverything(Boot? splash)
    {
        State = STATE.Booting;
        // The splash is on screen before anything that takes time.
        yield return Wait.EndOfFrame;

        if (World.Developer.Visible) yield return AwaitDeveloper(splash);
        CONFIGPU.DownloadSettings();
        if (CONFIGPU.GetTestName() is { } test) splash?.ShowUsingRemoteConfig(test);
        if (Settings.Service_AWS.Value)
        {
            AWSConfig.Load(App.version);
            GameConfigData.Instance.UpdateFromAWSConfig();
            Run(AWSConfig.GetAsync(App.version));
        }
        // The other computers are asked now, and mostly have answered by the time this one's save is read.
        CloudSaveManager.Initialize(false);
        // Some 30 views, one for each kind, are kept ready only where there is room for them.
        PuzzleRenderer.CleanupViews = GC.GetGCMemoryInfo().TotalAvailableMemoryBytes <= SmallMemory;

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
        yield return saves.OpenSave(LoadScreens(splash));

        State = STATE.ConfiguringGridwise;
        var screens = ScreenTransitions.instance!;
        World.Guard("Starting the notices", () => screens.notices?.StartUp());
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
        World.Clock.TargetFrameRate = Settings.Game_FrameRate.Value;

        State = STATE.AnnouncingNewVersion;
        GameState.instance.AnnounceNewVersion();

        if (PopupController.Instance2 is { } popups)
        {
            if (World.Preferences.Lost) yield return popups.ShowMessage(StringTable.Get("trouble_lost"), StringTable.Get("trouble_lost.where", World.Options.DataFolder)).Closed;
            else if (CloudSaveManager.BeginsBesideLater) yield return popups.ShowMessage(StringTable.Get("trouble_later"), StringTable.Get("trouble_later.stays")).Closed;
        }

        State = STATE.ShowingWelcome;
        if (GameState.instance.ShowWelcomeScreeen() is { } greeting) yield return greeting.Closed;

        State = STATE.Playing;
        AWSConfig.HasWorked();
        if (PuzzleDataManager.instance.RepairNotice is { } notice) WaitingLine.Tell(StringTable.Get("content_title"), notice);
        PromptForUpdate.Watch();
        // A player who has solved nothing yet, or not enough for the home screen, begins on the introduction's first page.
        var newcomer = (GameSaveManager.Stats.PuzzlesCompleted == 0 || screens.screen_HUB?.NeedToShowTutorial() == true) && ManageIssues.instance?.HasIntroduction == true;
        screens.StartGame(false, !newcomer, newcomer);
        splash?.Remove();
        RemotePuzzleContent_Manager.Commence();
        Firebase_AutoSetup.Commence();
        World.Guard("Readying the reminders", static () => NotificationManager.Instance.Initialize());
        World.Preferences.SetInt(preferencesBootKey, 1);
        World.Preferences.Save();
        Firebase_Crashlytics.LookBack();
        Log("LOADING COMPLETED");
        clock.Stop();
    }

    private IEnumerator LoadScreens(Boot? splash)
    {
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
        GameState.instance!.ShowingBoot();
        yield return null;
    }

    /// <summary>With the developer panel open, the key D holds the start at the splash, until the panel lets it go on.</summary>
    private IEnumerator AwaitDeveloper(Boot? splash)
    {
        splash?.Say("D: stop here");
        for (var left = DeveloperTime; left > 0 && !Held; left -= Clock.UnscaledFrameTime)
        {
            Held = World.Input.WasPressed(Key.D);
            yield return null;
        }
        yield return Wait.While(() => Held);
    }
}
