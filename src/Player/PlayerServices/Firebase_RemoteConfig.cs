using System.Text.Json;

namespace Gridwise.Player.PlayerServices;

/// <summary>Applies prices and other settings from the publisher's list "Values": at the start, and whenever the window gets the focus after half an hour or
/// more.</summary>
public sealed class Firebase_RemoteConfig : Component
{
    public const string List = "Values";

    private const string dictionary_KeyName = "ABTestName";
    private const string playerPrefs_KeyName = "_Firebase_RemoteConfig_ABTestName";

    /// <summary>Seconds between attempts until the first answer arrives.</summary>
    private const float RetryDelay = 30;

    private static readonly TimeSpan FetchInterval = TimeSpan.FromMinutes(30);

    private static readonly LiveComponent<Firebase_RemoteConfig> Live = new();

    /// <summary>The names of the settings in the last list.</summary>
    private IReadOnlyCollection<string> named = [];
    private DateTime lastFetchTime;
    private bool initialized;
    private bool fetching;

    public static Firebase_RemoteConfig? Instance => Live.Value;

    public static bool Initialized => Instance?.initialized == true;

    public static bool Fetching => Instance?.fetching == true;

    /// <summary>The A/B test that this player takes part in, or null.</summary>
    public static string? ABTestName
    {
        get => World.Preferences.GetString(playerPrefs_KeyName) is { Length: > 0 } name ? name : null;
        private set
        {
            if (value is null)
                World.Preferences.Delete(playerPrefs_KeyName);
            else
                World.Preferences.SetString(playerPrefs_KeyName, value);
        }
    }

    public static bool InABTest => ABTestName is not null;

    public void Initialize()
    {
        initialized = true;
        StartTimer(FetchFirst, 0, RetryDelay);
    }

    protected override void OnCreated() => Live.Value = this;

    protected override void OnFocusChanged(bool focused)
    {
        if (focused)
            FetchData().Unattended();
    }

    private void FetchFirst()
    {
        if (lastFetchTime == default)
            FetchData().Unattended();
        else
            StopTimer(FetchFirst);
    }

    /// <summary>Fetches the list and applies it. After a failure, the next occasion tries again.</summary>
    private async Task FetchData()
    {
        var now = GameSaveManager.TimeNow();
        if (!initialized || fetching || (now - lastFetchTime).Duration() <= FetchInterval || Firebase_Database.Instance is not { } lists)
            return;
        fetching = true;
        var documents = await lists.Publisher.News(List, World.Outside);
        fetching = false;
        if (documents is not null || lists.Publisher.HasAnswered)
            lastFetchTime = now;
        if (documents is null)
            return;
        GameConfigData.Instance.Withdraw([.. named.Except(documents.Keys)]);
        named = [.. documents.Keys];
        foreach (var (name, text) in documents)
            if (name != dictionary_KeyName && Read(name, text) is { } value)
                GameConfigData.Instance.Set(name, value);
        if (documents.TryGetValue(dictionary_KeyName, out var test))
            ABTest_DataUpdated(test);
    }

    /// <summary>Checks a list of values without applying it, and logs what is wrong.</summary>
    public static void Check(IReadOnlyDictionary<string, string> documents)
    {
        foreach (var (name, text) in documents)
            if (Read(name, text) is { } value && name != dictionary_KeyName)
                GameConfigData.Instance.Read(By.SurePublisher, name, value);
    }

    private static void ABTest_DataUpdated(string text)
    {
        var name = Read(dictionary_KeyName, text) is { ValueKind: JsonValueKind.String } value && value.GetString() is { Length: > 0 } given ? given : null;
        if (name == ABTestName)
            return;
        ABTestName = name;
        Analytics.Record_ABTest(name ?? "");
    }

    private static JsonElement? Read(string name, string text)
    {
        if (name == Settings.Server.Name)
        {
            World.Log.WarnOnce($"The value {List}/{name} comes too late, as games ask the server for these lists. It belongs in {AWSConfig.FileName}.");
            return null;
        }
        try
        {
            return JsonSerializer.Deserialize<JsonElement>(text);
        }
        catch (JsonException problem)
        {
            World.Log.WarnOnce($"The value {List}/{name} can't be read. {HandwrittenJson.Describe(problem)}");
            return null;
        }
    }
}
