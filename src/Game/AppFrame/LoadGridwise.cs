using System.Collections;
using System.Diagnostics;

namespace Gridwise.AppFrame;

/// <summary>Starts the game step by step, from the empty window to the first playable screen.</summary>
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

    /// <summary>In bytes. Computers with less memory keep fewer views loaded.</summary>
    private const long SmallMemory = 1L << 30;

    private const int FrameRateOfStart = 1000;

    /// <summary>How many seconds developers have to pause the start.</summary>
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

    /// <summary>Whether the game was played before on this computer.</summary>
    public static bool HasPreviouslyBooted => World.Preferences.GetInt(preferencesBootKey) == 1;

    /// <summary>Whether the start is paused by the developer panel.</summary>
    public bool Held { get; set; }

    /// <summary>Whether the splash shows each step of the start, with time to read it.</summary>
    public bool ShowBootLog { get; set; }

    /// <summary>The steps of the start with their times.</summary>
    public IReadOnlyList<(TimeSpan At, string Text)> BootLog => bootLog;

    /// <summary>Makes the next start count as the first one for the welcome.</summary>
    public static void ForgetFirstBoot() => World.Preferences.SetInt(preferencesBootKey, 0);

    /// <summary>Whether the start is complete.</summary>
    public static bool GamePlaying => State == STATE.Playing;

    public static bool GameConfigured => State > STATE.ConfiguringGridwise;

    /// <summary>Logs a step of the start with its time.</summary>
    public static void Log(string text)
    {
        if (Instance is not { } boot)
            return;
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

    /// <summary>Runs the start. If an essential step fails, it retries without a new hosted configuration, or else shows an error on the splash.</summary>
    private IEnumerator Start()
    {
        var splash = World.LoadScene("Boot").GetBelow<Boot>();
        yield return Run(Told(LoadEverything(splash), splash));
        if (!GamePlaying && AWSConfig.FallBack())
            World.BeginAnew();
        else if (!GamePlaying)
            splash?.Say(StringTable.Get("boot_failed"));
    }

    private IEnumerator Told(IEnumerator steps, Boot? splash)
    {
        const float timeToRead = 0.5f;
        for (var told = 0; steps.MoveNext(); )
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
        // Show the splash before doing anything slow.
        yield return Wait.EndOfFrame;

        if (World.Developer.Visible)
            yield return AwaitDeveloper(splash);
        LoadSettings(splash);
        // Ask the other computers now, so that they have usually answered by the time this one's save is read.
        CloudSaveManager.Initialize(false);
        // Keep about 30 views loaded, one for each kind of puzzle, but only if there is enough memory.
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
        // Until the game is ready, each frame follows the last one at once.
        World.Clock.TargetFrameRate = FrameRateOfStart;
        var screens = ScreenTransitions.instance!;
        World.Guard("Starting the notices", () => screens.notices?.StartUp());
        World.Guard("Readying the screens", screens.ReadyAllScreens);
        splash?.Say(StringTable.Get("boot_ready"));
        // All game screens start in this frame, before their first use.
        yield return null;
        screens.screen_dailyPage?.BuildPuzzleTextures();
        World.Guard("Finishing the home screen", () => screens.screen_HUB?.FinalizeSetup());
        World.Guard("Finishing the screens", screens.ReadyDone);
        World.Guard("Starting the events", PuzzleEvents.LoadFinished);
        World.Guard("Merging the events", GameSaveManager.MergeEventNews);

        State = STATE.GameHasLoaded;
        saves.GameIsReady();
        yield return Wait.Until(() => screens.screen_dailyPage?.HasFinishedBuildingPuzzleTextures() != false);
        World.Clock.TargetFrameRate = Settings.Game_FrameRate.Value;

        State = STATE.AnnouncingNewVersion;
        GameState.instance.AnnounceNewVersion();

        if (ShowTroubleWithSave() is { } trouble)
            yield return trouble.Closed;

        State = STATE.ShowingWelcome;
        if (GameState.instance.ShowWelcomeScreeen() is { } greeting)
            yield return greeting.Closed;

        State = STATE.Playing;
        AWSConfig.HasWorked();
        BeginPlaying(screens, splash);
        Log("LOADING COMPLETED");
        clock.Stop();
    }

    private void LoadSettings(Boot? splash)
    {
        CONFIGPU.DownloadSettings();
        if (CONFIGPU.GetTestName() is { } test)
            splash?.ShowUsingRemoteConfig(test);
        if (!Settings.Service_AWS.Value)
            return;
        AWSConfig.Load(App.version);
        GameConfigData.Instance.UpdateFromAWSConfig();
        Run(AWSConfig.GetAsync(App.version));
    }

    /// <summary>Tells the player if the save was lost, or if a new one was started beside that of a later version.</summary>
    private static Popup? ShowTroubleWithSave()
    {
        var popups = PopupController.Instance2;
        if (World.Preferences.Lost)
            return popups?.ShowMessage(StringTable.Get("trouble_lost"), StringTable.Get("trouble_lost.where", World.Options.DataFolder));
        if (CloudSaveManager.BeginsBesideLater)
            return popups?.ShowMessage(StringTable.Get("trouble_later"), StringTable.Get("trouble_later.stays"));
        return null;
    }

    private static void BeginPlaying(ScreenTransitions screens, Boot? splash)
    {
        if (PuzzleDataManager.instance!.RepairNotice is { } notice)
            MessageQueue.Enqueue(StringTable.Get("content_title"), notice);
        PromptForUpdate.Watch();
        // Players who haven't solved a puzzle yet, or not enough for the home screen, start on the first page of the introduction.
        var newcomer =
            (GameSaveManager.Stats.PuzzlesCompleted == 0 || screens.screen_HUB?.NeedToShowTutorial() == true) && ManageIssues.instance?.HasIntroduction == true;
        screens.StartGame(false, !newcomer, newcomer);
        splash?.Remove();
        RemotePuzzleContent_Manager.Commence();
        Firebase_AutoSetup.Commence();
        World.Guard("Readying the reminders", static () => NotificationManager.Instance.Initialize());
        World.Preferences.SetInt(preferencesBootKey, 1);
        World.Preferences.Save();
        Firebase_Crashlytics.ReportLastCrash();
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

    /// <summary>If the developer panel is open, the key D pauses the start at the splash, until the panel continues it.</summary>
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
