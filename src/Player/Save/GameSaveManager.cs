using System.Globalization;
using System.Text;

namespace Gridwise.Player.Save;

/// <summary>Owns the player's save, and decides when it is written.</summary>
public sealed partial class GameSaveManager : Component
{
    public const int SaveSettingsVersion = 101;
    public const int default_coins = 600;
    public const int default_tokens = 100;
    public const int freeTokenDuration = 300;

    /// <summary>The longest time in seconds until a change is written.</summary>
    private const int LongestWait = 3;

    /// <summary>The longest time in seconds until a computer that has slept knows what was played on others.</summary>
    private const int LongestDelay = 300;

    private static readonly LiveComponent<GameSaveManager> Live = new();
    private static readonly WorldLocal<SaveState> Memory = new(() => new SaveState());
    private static readonly CultureInfo DateCI = CultureInfo.InvariantCulture;

    private bool autoSavingEnabled;
    private bool savesNextFrame;
    private int waitedToSave;
    private int failedTries;
    private int secondsAwake;
    private DateTime lastSecond;

    public static GameSaveManager? instance => Live.Value;

    private static SaveState Now => Memory.Value;

    public static Statistics Stats => Now.Stats;
    public static Tasks tasks => Now.Tasks;
    public static Rewards rewards => Now.Rewards;
    public static bool LoadedSettings => Now.LoadedSettings;
    public static bool CloudSavingReady
    {
        get => Now.CloudSavingReady;
        set => Now.CloudSavingReady = value;
    }
    public static bool CloudSaveAvailable
    {
        get => Now.CloudSaveAvailable;
        set => Now.CloudSaveAvailable = value;
    }
    public static bool defaultSaveData
    {
        get => Now.DefaultSaveData;
        set => Now.DefaultSaveData = value;
    }
    public static bool Done_LocalLoad
    {
        get => Now.DoneLocalLoad;
        set => Now.DoneLocalLoad = value;
    }
    public static bool Done_CloudLoad
    {
        get => Now.DoneCloudLoad;
        set => Now.DoneCloudLoad = value;
    }

    /// <summary>Whether there are unsaved changes.</summary>
    public bool needsSaving { get; set; }

    /// <summary>Whether saving is suspended, for example until the player has chosen one of two saves.</summary>
    public bool SavingDisabled { get; set; }

    /// <summary>The date and time used for everything that depends on the day.</summary>
    public static DateTime TimeNow() => World.Clock.Date;

    public static string TimeNow(string format) => TimeNow().ToString(format.Length == 0 ? "M/d/yyyy" : format, DateCI);

    public static int DateNow_Int => Statistics.GetCompressedDate(TimeNow());

    /// <summary>Whether the game was just started, or the computer has just woken. Moves from other computers may still be on their way then.</summary>
    internal static bool AwaitsMoves => instance?.secondsAwake < LongestDelay;

    protected override void OnCreated()
    {
        if (instance is not null)
        {
            Node.Destroy();
            return;
        }
        Live.Value = this;
        foreach (var setting in new[] { Settings.StartCoins, Settings.StartTokens })
            GameConfigData.Instance.RegisterHandler<int>(setting.Name, (_, _) => TakeStartBalances());
        CloudSavingReady = CloudSaveAvailable = false;
        Startup();
    }

    protected override void OnFocusChanged(bool focused)
    {
        if (!autoSavingEnabled)
            return;
        if (focused)
        {
            Share();
            // Check again a second later, as another computer's latest changes may still be on their way.
            StartTimer(Share, 1, ShareEvery);
            // A laptop is only online some seconds after it was opened. Until then, the player goes on with an old board.
            CallLater(ShareIfCutOff, 5);
            return;
        }
        if (performSaveSettings())
            Run(Tell());
        // Save again, as components that are notified after this one may still change something.
        needsSaving = true;
    }

    protected override void OnPauseChanged(bool paused)
    {
        if (!paused || !autoSavingEnabled || !needsSaving && !CloudSaveManager.LocalDirty || !performSaveSettings())
            return;
        // A minimized game runs no frames, so the other computers would only get these changes when the player returns.
        if (!World.QuitRequested)
            Run(Tell());
    }

    /// <summary>Saves whatever is left on closing, even if the start wasn't completed.</summary>
    protected override void OnQuit()
    {
        if (performSaveSettings())
            CloudSaveManager.Sync();
    }

    /// <summary>Prepares the save's tables. Doesn't read or write the save yet.</summary>
    public void Startup_SaveSystem()
    {
        foreach (var type in Enum.GetValues<PuzzleType>())
        {
            var name = PuzzleDataManager.getTableName(type);
            if (name != "unknown" && !Now.PuzzleTables.ContainsKey(name))
                Now.PuzzleTables[name] = new CloudPuzzleTable(type);
        }
        LoadLocalCurrency();
        OpenLegacyDatabase();
        UpdateCoinsTokens(false, false);
    }

    public void GetReady()
    {
        if (LoadedSettings)
            ValidateSettings();
    }

    public void ValidateSettings()
    {
        Stats.Recompute_PageIssueStats();
        if (Stats.validatePuzzlesCompleted())
            needsSaving = true;
    }

    /// <summary>Called at the end of the start. From now on, the save is written automatically.</summary>
    public void GameIsReady()
    {
        autoSavingEnabled = true;
        TakeStartBalances();
        // The first write is by far the slowest, so do it while nothing moves on screen.
        performSaveSettings();
        // From now on, other computers' values are merged into this save instead of replacing it.
        defaultSaveData = false;
        StartTimer(UpdateTime, 0, 1);
        StartTimer(Share, 0, ShareEvery);
    }

    /// <summary>Writes the save now.</summary>
    public bool performSaveSettings() => CloudPerformSave();

    /// <summary>Requests that the save is written soon.</summary>
    public bool SaveSettings()
    {
        needsSaving = true;
        return true;
    }

    /// <summary>Writes the save after the current frame's changes, so that it never contains half of them, such as a price paid for nothing.</summary>
    public void ForceSave()
    {
        needsSaving = true;
        if (savesNextFrame)
            return;
        savesNextFrame = true;
        World.Post(() =>
        {
            savesNextFrame = false;
            if (needsSaving)
                performSaveSettings();
        });
    }

    public void ClearSaveFlag() => needsSaving = false;

    /// <summary>Called each second of play. Updates the time played, boosts and free tokens, and writes the save if needed.</summary>
    private void UpdateTime()
    {
        // Nothing runs while the computer sleeps or the window is minimized.
        secondsAwake = TimeNow() - lastSecond < TimeSpan.FromMinutes(1) ? secondsAwake + 1 : 0;
        lastSecond = TimeNow();
        Stats.addTime(1);
        if (rewards.Process())
            BoostEnded.Raise();
        if (Transactions.Record_NewDay(TimeNow()))
        {
            Transactions.TruncateHistory();
            SaveSettings();
        }
        SecondPassed.Raise();
        RefillTokens();
        LookAfterDisk();
        TellWhenQuiet();
        waitedToSave = needsSaving || CloudSaveManager.LocalDirty ? waitedToSave + 1 : 0;
        if (waitedToSave < LongestWait)
            return;
        waitedToSave = 0;
        performSaveSettings();
    }

    /// <summary>Retries after a failed write. Tells the player after the second failure.</summary>
    private void LookAfterDisk()
    {
        if (World.Preferences.Trouble is not { } trouble)
        {
            failedTries = 0;
            return;
        }
        World.Preferences.Save();
        if (++failedTries == 2)
            Message.Raise((DiskTrouble.Title(trouble), StringTable.Get("trouble_play", World.Options.DataFolder)));
    }

    /// <summary>Recounts the rewarded puzzles of a kind, and lists them.</summary>
    public bool RecomputePuzzleStats(PuzzleType type, ref List<int> awarded)
    {
        if (FindTable(type) is not { } table)
            return false;
        var count = 0;
        foreach (var id in table.Records.Keys)
        {
            if (!table.GetCompletedAwarded(id, out _, out var given) || !given)
                continue;
            count++;
            awarded.Add(id);
        }
        if (Stats.SetPuzzlesCompleted(type, count))
            SaveSettings();
        return true;
    }

    /// <summary>Whether there are more solved puzzles than the statistics count.</summary>
    public bool StatisticsAreBehind() => Now.PuzzleTables.Values.Sum(table => table.TotalCompleted()) > Stats.PuzzlesCompleted;

    public static string Encrypt(string toEncrypt) => ValueEncryption.Encrypt(Encoding.UTF8.GetBytes(toEncrypt));

    public static string Encrypt(byte[] toEncryptArray) => ValueEncryption.Encrypt(toEncryptArray);

    public static string Decrypt(string toDecrypt) => Encoding.UTF8.GetString(ValueEncryption.Decrypt(toDecrypt)).Replace("\0", "");

    /// <summary>Decrypts to bytes, including their padding; null if the text is damaged.</summary>
    public static byte[]? DecryptArray(string toDecrypt)
    {
        try
        {
            return ValueEncryption.Decrypt(toDecrypt);
        }
        catch (Exception exception) when (exception is FormatException or System.Security.Cryptography.CryptographicException or ArgumentException)
        {
            return null;
        }
    }

    /// <summary>Decrypts a text. If it is damaged, it is logged, backed up beside the save, and "" is returned.</summary>
    internal static string DecryptOrNothing(string text, string name)
    {
        if (text.Length == 0)
            return "";
        if (DecryptArray(text) is { } bytes)
            return Encoding.UTF8.GetString(bytes).Replace("\0", "");
        World.Log.Error($"The saved value {name} is damaged and counts as missing.");
        World.Preferences.SetString($"damaged.{name}", text);
        return "";
    }
}
