using System.Globalization;
using System.Text.Json;

namespace Gridwise.Player.PlayerServices;

/// <summary>Logs events by topic, to help the help desk. The log is only ever sent together with a player's letter.</summary>
public sealed class HSX : Component
{
    public const string PrefsKey = "HSX";
    public const string LegacyPrefsKey = "HSAssistant";

    /// <summary>The standard topics. Any other name works, too.</summary>
    public const string AppEventsKey = "[Common] App";
    public const string MaxEventsRVKey = "[Common] Max RV";
    public const string MaxEventsInterstitialKey = "[Common] Max Interstitial";
    public const string MaxEventsBannerKey = "[Common] Max Banner";
    public const string TapjoyEventsKey = "[Common] Tapjoy";
    public const string TapResearchEventsKey = "[Common] TapResearch";
    public const string BalanceKey = "vc_balance";

    private const int MostLines = 100;
    private const int LongestLine = 300;

    private static readonly JsonSerializerOptions Form = new() { IncludeFields = true };

    private static readonly LiveComponent<HSX> Live = new();

    private SaveData saveData = new();
    private bool saveToPreferences;

    public static HSX? Instance => Live.Value;

    /// <summary>When the game was started.</summary>
    public DateTime Launched { get; private set; }

    /// <summary>All lines by topic, oldest first.</summary>
    public IReadOnlyDictionary<string, List<string>> Log => saveData.eventsDic;

    /// <summary>When each version of the game was last started.</summary>
    public IReadOnlyDictionary<string, string> Versions => saveData.versionsDic;

    public string FirstLaunched => saveData.appFirstLaunched;

    /// <summary>Formats a date for the log.</summary>
    public static string DateOf(DateTime date) => date.ToString("dd/MM/yyyy HH:mm:ss", CultureInfo.InvariantCulture);

    /// <summary>Adds a line, and drops the topic's oldest lines if there are too many.</summary>
    public void LogEvent(string key, string info, int maxNumEvents = MostLines)
    {
        if (saveData.player != CloudSaveManager.currentPlayerIdentifier)
        {
            // Another player's save is open now, and this log must not reveal what the previous player did.
            saveData.eventsDic.Clear();
            saveData.player = CloudSaveManager.currentPlayerIdentifier;
        }
        if (!saveData.eventsDic.TryGetValue(key, out var lines))
            saveData.eventsDic[key] = lines = [];
        lines.RemoveRange(0, Math.Clamp(lines.Count - maxNumEvents + 1, 0, lines.Count));
        lines.Add($"{DateOf(World.Clock.Date)} {(info.Length > LongestLine ? info[..LongestLine] : info)}");
        saveToPreferences = true;
    }

    /// <summary>Writes the log to the preferences if it has changed.</summary>
    public void Save()
    {
        if (!saveToPreferences)
            return;
        saveToPreferences = false;
        World.Preferences.SetString(PrefsKey, JsonSerializer.Serialize(saveData, Form));
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        Launched = World.Clock.Date;
        var legacy = World.Preferences.GetString(LegacyPrefsKey);
        saveData = Read(legacy.Length > 0 ? legacy : World.Preferences.GetString(PrefsKey)) ?? new SaveData { appFirstLaunched = DateOf(Launched) };
        World.Preferences.Delete(LegacyPrefsKey);
        saveData.launch++;
        saveData.versionsDic[App.version] = DateOf(Launched);
        LogEvent(AppEventsKey, $"{App.version} launched");
    }

    protected override void OnFocusChanged(bool focused) => LogEvent(AppEventsKey, focused ? "Got focus" : "Lost focus");

    private static SaveData? Read(string text)
    {
        try
        {
            return
                text.Length > 0
                && JsonSerializer.Deserialize<SaveData>(text, Form) is { eventsDic: { } events, versionsDic: not null } read
                && events.Values.All(static lines => lines?.Contains(null!) == false)
                ? read
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private sealed class SaveData
    {
        public int launch;
        public SortedDictionary<string, List<string>> eventsDic = new(StringComparer.Ordinal);
        public Dictionary<string, string> versionsDic = [];
        public string appFirstLaunched = "";
        public string player = SaveOwners.First;
    }
}
