using System.Globalization;
using System.Text.Json;

namespace Gridwise.Player.PlayerServices;

/// <summary>Notes what happens, by topic, for a player who writes to the help desk. It goes nowhere but along with a letter.</summary>
public sealed class HSX : Component
{
    public const string PrefsKey = "HSX", LegacyPrefsKey = "HSAssistant";

    /// <summary>The topics. Others can have their own.</summary>
    public const string AppEventsKey = "[Common] App", MaxEventsRVKey = "[Common] Max RV", MaxEventsInterstitialKey = "[Common] Max Interstitial",
        MaxEventsBannerKey = "[Common] Max Banner", TapjoyEventsKey = "[Common] Tapjoy", TapResearchEventsKey = "[Common] TapResearch", BalanceKey = "vc_balance";

    private const int MostLines = 100, LongestLine = 300;

    private static readonly JsonSerializerOptions Form = new() { IncludeFields = true };

    private static readonly LiveComponent<HSX> Live = new();

    private SaveData saveData = new();
    private bool saveToPreferences;

    public static HSX? Instance => Live.Value;

    /// <summary>When this run of the game began.</summary>
    public DateTime Launched { get; private set; }

    /// <summary>All lines, the oldest of each topic first.</summary>
    public IReadOnlyDictionary<string, List<string>> Log => saveData.eventsDic;

    /// <summary>When each version was started last.</summary>
    public IReadOnlyDictionary<string, string> Versions => saveData.versionsDic;

    public string FirstLaunched => saveData.appFirstLaunched;

    /// <summary>A date as the log writes it.</summary>
    public static string DateOf(DateTime date) => date.ToString("dd/MM/yyyy HH:mm:ss", CultureInfo.InvariantCulture);

    /// <summary>Adds a line, and drops the oldest ones of its topic.</summary>
    public void LogEvent(string key, string info, int maxNumEvents = MostLines)
    {
        if (saveData.player != CloudSaveManager.currentPlayerIdentifier)
        {
            // Another player's save is open now. His log must not tell what the one before him did.
            saveData.eventsDic.Clear();
            saveData.player = CloudSaveManager.currentPlayerIdentifier;
        }
        if (!saveData.eventsDic.TryGetValue(key, out var lines)) saveData.eventsDic[key] = lines = [];
        lines.RemoveRange(0, Math.Clamp(lines.Count - maxNumEvents + 1, 0, lines.Count));
        lines.Add($"{DateOf(World.Clock.Date)} {(info.Length > LongestLine ? info[..LongestLine] : info)}");
        saveToPreferences = true;
    }

    /// <summary>Hands the log to the save that is about to be written.</summary>
    public void Save()
    {
        if (!saveToPreferences) return;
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
            return text.Length > 0 && JsonSerializer.Deserialize<SaveData>(text, Form) is { eventsDic: { } events, versionsDic: not null } read && events.Values.All(static lines => lines?.Contains(null!) == false) ? read : null;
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
        public string appFirstLaunched = "", player = SaveOwners.First;
    }
}
