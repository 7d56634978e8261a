using System.Collections;
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Gridwise.AppFrame;

/// <summary>The hosted configuration: one document with an entry for each version of the game. It comes from a web address or from a file; a broken one leaves the last good one in force.</summary>
public static class AWSConfig
{
    /// <summary>The document beside the player's save, if there is one.</summary>
    public const string FileName = "google.json";

    /// <summary>What only whoever is sure to be the publisher may say: passwords go there.</summary>
    private const string Server = "server";

    /// <summary>What the game asks for by <see cref="Find"/>, and is no named value.</summary>
    public static IReadOnlyList<string> OwnNames { get; } = ["latest_version", "latest_version_page", "update_address", "review_address", "store_address", TapjoyController.DisableDailyName, "firebase", "tournament_key", Server];

    private const string LastGoodKey = "AWSConfig", PlainKey = "AWSConfig.Plain", AddressKey = "AWSConfig.Address";

    private const float TimeOut = 10;

    private static readonly WorldLocal<Dictionary<string, JsonElement>?> Current = new();

    /// <summary>The entry for this version, or null.</summary>
    public static IReadOnlyDictionary<string, JsonElement>? CurrentConfig => Current.Value;

    /// <summary>Where the document is hosted: "config/google.json" below this address. Empty for the file beside the save.</summary>
    public static string Address { get => World.Current.Preferences.GetString(AddressKey); set => World.Current.Preferences.SetString(AddressKey, value); }

    /// <summary>Reads the file, or what was good at an earlier start if it is broken. Where there is no file, the game's own values hold again.</summary>
    public static void Load(string version)
    {
        var world = World.Current;
        if (Address.Length > 0)
        {
            LoadLastGood(version);
            return;
        }
        var path = Path.Combine(world.Options.DataFolder, FileName);
        if (!File.Exists(path))
        {
            world.Preferences.Delete(LastGoodKey);
            return;
        }
        if (!LoadFromString(() => File.ReadAllText(path), version, false)) LoadLastGood(version);
    }

    /// <summary>Fetches the document if it is hosted. Nobody waits for it: its named values hold from the next start on.</summary>
    public static IEnumerator GetAsync(string version)
    {
        if (Address.Length == 0) yield break;
        var plain = Uri.TryCreate(Address, UriKind.Absolute, out var address) && address.Scheme == Uri.UriSchemeHttp && !address.IsLoopback;
        yield return Downloader.Download($"{Address.TrimEnd('/')}/config/{FileName}?ticks={DateTime.Now.Ticks}", result =>
        {
            if (result.Bytes is { } bytes) LoadFromString(() => Encoding.UTF8.GetString(bytes), version, plain);
            else World.Current.Log.Warn($"The hosted configuration didn't come; the last good one stays in force. {result.Message}");
        }, timeout: TimeOut);
    }

    public static void Forget() => World.Current.Preferences.Delete(LastGoodKey);

    /// <summary>A value under its hosted name, as a number, a text, a list or whatever is asked for; one of another kind counts as missing.</summary>
    public static T? Find<T>(string name)
    {
        if (CurrentConfig?.TryGetValue(name, out var entry) != true) return default;
        try
        {
            return entry.Deserialize<T>();
        }
        catch (JsonException)
        {
            World.Current.Log.Warn($"The hosted value {name} is no {typeof(T).Name}.");
            return default;
        }
    }

    private static void LoadLastGood(string version)
    {
        if (World.Current.Preferences.GetString(LastGoodKey) is { Length: > 0 } last) LoadFromString(() => last, version, World.Current.Preferences.GetInt(PlainKey) == 1);
    }

    /// <summary>Takes the entry of exactly this version, or else of the highest one below it.</summary>
    /// <param name="plain">It crossed a network where anybody could have changed it.</param>
    private static bool LoadFromString(Func<string> read, string version, bool plain)
    {
        try
        {
            var text = read();
            var document = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, JsonElement>>>(text) ?? [];
            var chosen = document.GetValueOrDefault(version)
                ?? document.Where(entry => Number(entry.Key) <= Number(version)).OrderBy(entry => Number(entry.Key)).LastOrDefault().Value;
            if (chosen is null) return false;
            if (plain && chosen.Remove(Server)) World.Current.Log.Warn("The hosted configuration names a server, but came unprotected: only one that comes by https may.");
            Current.Value = chosen;
            World.Current.Preferences.SetInt(PlainKey, plain ? 1 : 0);
            World.Current.Preferences.SetString(LastGoodKey, text);
            return true;
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            World.Current.Log.Warn($"The hosted configuration can't be read; the last good one stays in force. {JsonTrouble.Tell(exception)}");
            return false;
        }
    }

    /// <summary>A version by which entries are ordered; what is missing or no number counts as 0.</summary>
    private static Version Number(string version)
    {
        var parts = version.Split('.');
        return new Version(Part(0), Part(1), Part(2));

        int Part(int index) => index < parts.Length && int.TryParse(parts[index], NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;
    }
}
