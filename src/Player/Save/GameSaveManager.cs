using System.Globalization;
using System.Text;

namespace Gridwise.Player.Save;

/// <summary>The one owner of the player's saved state: what it is, and when it is written.</summary>
public sealed partial class GameSaveManager : Component
{
    public const int SaveSettingsVersion = 101;
    public const int default_coins = 600;
    public const int default_tokens = 100;
    public const int freeTokenDuration = 300;

    /// <summary>No change waits longer to be written, whatever the player does: in seconds.</summary>
    private const int LongestWait = 3;

    private static readonly LiveComponent<GameSaveManager> Live = new();
    private static readonly WorldLocal<SaveState> Memory = new(() => new SaveState());
    private static readonly CultureInfo DateCI = CultureInfo.InvariantCulture;

    private bool autoSavingEnabled;
    private bool savesNextFrame;
    private int waitedToSave, failedTries;

    public static GameSaveManager? instance => Live.Value;

    private static SaveState Now => Memory.Value;

    public static Statistics Stats => Now.Stats;
    public static Tasks tasks => Now.Tasks;
    public static Rewards rewards => Now.Rewards;
    public static bool LoadedSettings => Now.LoadedSettings;
    public static bool CloudSavingReady { get => Now.CloudSavingReady; set => Now.CloudSavingReady = value; }
    public static bool CloudSaveAvailable { get => Now.CloudSaveAvailable; set => Now.CloudSaveAvailable = value; }
    public static bool defaultSaveData { get => Now.DefaultSaveData; set => Now.DefaultSaveData = value; }
    public static bool Done_LocalLoad { get => Now.DoneLocalLoad; set => Now.DoneLocalLoad = value; }
    public static bool Done_CloudLoad { get => Now.DoneCloudLoad; set => Now.DoneCloudLoad = value; }

    /// <summary>There are changes to be written.</summary>
    public bool needsSaving { get; set; }

    /// <summary>Writing is suspended while it is open which of two saves is the player's.</summary>
    public bool SavingDisabled { get; set; }

    /// <summary>The date and time that all decisions about days go by.</summary>
    public static DateTime TimeNow() => World.Clock.Date;

    public static string TimeNow(string format) => TimeNow().ToString(format.Length == 0 ? "M/d/yyyy" : format, DateCI);

    public static int DateNow_Int => Statistics.GetCompressedDate(TimeNow());

    protected override void OnCreated()
    {
        if (instance is not null)
        {
            Node.Destroy();
            return;
        }
        Live.Value = this;
        CloudSavingReady = CloudSaveAvailable = false;
        Startup();
    }

    protected override void OnFocusChanged(bool focused)
    {
        if (!autoSavingEnabled) return;
        if (focused)
        {
            Share();
            // Look again a second later: what another computer has just saved may still be on its way.
            StartTimer(Share, 1, ShareEvery);
            return;
        }
        if (performSaveSettings()) Run(Tell());
        // Save once more: components that hear of the lost focus after this one may still change something.
        needsSaving = true;
    }

    protected override void OnPauseChanged(bool paused)
    {
        if (paused && autoSavingEnabled && (needsSaving || CloudSaveManager.LocalDirty)) performSaveSettings();
    }

    /// <summary>Closing the game writes whatever is left, also when it was never ready.</summary>
    protected override void OnQuit()
    {
        if (performSaveSettings()) CloudSaveManager.Sync();
    }

    /// <summary>Makes the places for the save ready; nothing is read or written yet.</summary>
    public void Startup_SaveSystem()
    {
        foreach (var type in Enum.GetValues<PuzzleType>())
        {
            var name = PuzzleDataManager.getTableName(type);
            if (name != "unknown" && !Now.PuzzleTables.ContainsKey(name)) Now.PuzzleTables[name] = new CloudPuzzleTable(type);
        }
        LoadLocalCurrency();
        OpenLegacyDatabase();
        UpdateCoinsTokens(false, false);
    }

    public void GetReady()
    {
        if (LoadedSettings) ValidateSettings();
    }

    public void ValidateSettings()
    {
        Stats.Recompute_PageIssueStats();
        if (Stats.validatePuzzlesCompleted()) needsSaving = true;
    }

    /// <summary>The start-up is over: from now on the save is written by itself.</summary>
    public void GameIsReady()
    {
        autoSavingEnabled = true;
        // The first write takes by far the longest, and nothing moves on the screen yet.
        performSaveSettings();
        // From now on other computers' values are merged into this save, and no longer replace it.
        defaultSaveData = false;
        StartTimer(UpdateTime, 0, 1);
        StartTimer(Share, 0, ShareEvery);
    }

    /// <summary>Writes the save now.</summary>
    public bool performSaveSettings() => CloudPerformSave();

    /// <summary>Asks for the save to be written soon.</summary>
    public bool SaveSettings()
    {
        needsSaving = true;
        return true;
    }

    /// <summary>Writes the save as soon as all that happens now has happened, so that it never holds one half of it: a price paid, and nothing for it.</summary>
    public void ForceSave()
    {
        needsSaving = true;
        if (savesNextFrame) return;
        savesNextFrame = true;
        World.Post(() =>
        {
            savesNextFrame = false;
            if (needsSaving) performSaveSettings();
        });
    }

    public void ClearSaveFlag() => needsSaving = false;

    /// <summary>Each second of play: time, boosts, free tokens, the game on screen, and the save.</summary>
    private void UpdateTime()
    {
        Stats.addTime(1);
        if (rewards.Process()) BoostEnded.Tell();
        if (Transactions.Record_NewDay(TimeNow()))
        {
            Transactions.TruncateHistory();
            SaveSettings();
        }
        SecondPassed.Tell();
        RefillTokens();
        LookAfterDisk();
        TellWhenQuiet();
        waitedToSave = needsSaving || CloudSaveManager.LocalDirty ? waitedToSave + 1 : 0;
        if (waitedToSave < LongestWait) return;
        waitedToSave = 0;
        performSaveSettings();
    }

    /// <summary>Tells the player when nothing can be written, as soon as a second try has failed too, and keeps trying.</summary>
    private void LookAfterDisk()
    {
        if (World.Preferences.Trouble is not { } trouble)
        {
            failedTries = 0;
            return;
        }
        World.Preferences.Save();
        if (++failedTries == 2) Message.Tell((DiskTrouble.Title(trouble), StringTable.Get("trouble_play", World.Options.DataFolder)));
    }

    /// <summary>Counts one kind's rewarded puzzles anew and lists them.</summary>
    public bool RecomputePuzzleStats(PuzzleType type, ref List<int> awarded)
    {
        if (FindTable(type) is not { } table) return false;
        var count = 0;
        foreach (var id in table.Records.Keys)
        {
            if (!table.GetCompletedAwarded(id, out _, out var given) || !given) continue;
            count++;
            awarded.Add(id);
        }
        if (Stats.SetPuzzlesCompleted(type, count)) SaveSettings();
        return true;
    }

    /// <summary>The puzzles know of more solved ones than the statistics do.</summary>
    public bool StatisticsAreBehind() => Now.PuzzleTables.Values.Sum(table => table.TotalCompleted()) > Stats.PuzzlesCompleted;

    public static string Encrypt(string toEncrypt) => ValueEncryption.Encrypt(Encoding.UTF8.GetBytes(toEncrypt));

    public static string Encrypt(byte[] toEncryptArray) => ValueEncryption.Encrypt(toEncryptArray);

    public static string Decrypt(string toDecrypt) => Encoding.UTF8.GetString(ValueEncryption.Decrypt(toDecrypt)).Replace("\0", "");

    /// <summary>The bytes with their padding, or null when the text is damaged.</summary>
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

    /// <summary>A deciphered text; a damaged one is logged, kept beside the save, and counts as missing.</summary>
    internal static string DecryptOrNothing(string text, string name)
    {
        if (text.Length == 0) return "";
        if (DecryptArray(text) is { } bytes) return Encoding.UTF8.GetString(bytes).Replace("\0", "");
        World.Log.Error($"The saved value {name} is damaged and counts as missing.");
        World.Preferences.SetString($"damaged.{name}", text);
        return "";
    }
}
