using System.Collections;
using System.Globalization;
using System.Text.Json;
using Gridwise.Platform.Folder;

namespace Gridwise.Player.Configuration;

/// <summary>The hosted configuration: one JSON document with an entry for each version of the game, from a web address or a file beside the save.
/// A new document replaces the last good one only after the game has started with it.</summary>
public static class AWSConfig
{
    /// <summary>The document's file name, beside the player's save or on the server.</summary>
    public const string FileName = "google.json";

    private const string AddressKey = "AWSConfig.Address";
    private const string RefusedKey = "AWSConfig.Refused";
    private const string RefusedDayKey = "AWSConfig.Refused.Day";

    private const float TimeOut = 10;

    private static readonly StoredDocument LastGood = new("AWSConfig");
    private static readonly StoredDocument New = new("AWSConfig.New");

    private static readonly WorldLocal<Document?> Current = new();
    private static readonly WorldLocal<Document?> Used = new();

    /// <summary>The entry for this version, or null.</summary>
    public static IReadOnlyDictionary<string, JsonElement>? CurrentConfig => Current.Value?.Entry;

    /// <summary>Who may have written the document. It counts as secure unless it came over plain HTTP, where anybody could have changed it.</summary>
    public static By CameBy => Current.Value?.Plain == true ? By.Publisher : By.SurePublisher;

    /// <summary>The web address under which "config/google.json" is hosted: the player's own setting, or else the build's.
    /// Empty to use the file beside the save.</summary>
    public static string Address
    {
        get => World.Current.Preferences.GetString(AddressKey) is { Length: > 0 } own ? own : BuildSettings.HostedAddress;
        set => World.Current.Preferences.SetString(AddressKey, value);
    }

    /// <summary>Reads the latest document, or the last good one if that is broken. Without any, the game's defaults apply.</summary>
    public static void Load(string version)
    {
        var isHosted = Address.Length > 0;
        var path = Path.Combine(World.Current.Options.DataFolder, FileName);
        if (!isHosted && !(DeveloperLayer.Included && File.Exists(path)))
        {
            Forget();
            return;
        }
        Current.Value = Used.Value = (isHosted ? New.Read(version) : Read(() => File.ReadAllText(path), version, false)) ?? LastGood.Read(version);
    }

    /// <summary>Downloads the document if it is hosted. The start doesn't wait for it: prices apply from the next start on.</summary>
    public static IEnumerator GetAsync(string version)
    {
        if (Address.Length == 0)
            yield break;
        var plain = Uri.TryCreate(Address, UriKind.Absolute, out var address) && address.Scheme == Uri.UriSchemeHttp && !address.IsLoopback;
        yield return Downloader.Download(
            $"{Address.TrimEnd('/')}/config/{FileName}?ticks={DateTime.Now.Ticks}",
            result =>
            {
                if (result.Bytes is not { } bytes)
                    World.Current.Log.Warn($"The hosted configuration didn't come; the last good one stays in force. {result.Message}");
                else if (Read(() => SharedFile.ReadText(bytes), version, plain) is { } document)
                    Take(document);
            },
            timeout: TimeOut
        );
    }

    /// <summary>Reads a document without using it. The log says what games can't use.</summary>
    /// <returns>The entry for this version, or null.</returns>
    public static IReadOnlyDictionary<string, JsonElement>? Check(string text, string version)
    {
        if (Read(() => text, version, false) is not { } document)
            return null;
        foreach (var (name, value) in document.Entry)
            GameConfigData.Instance.Read(By.SurePublisher, name, value);
        return document.Entry;
    }

    /// <summary>Called when the game has started successfully: the document in use becomes the last good one.</summary>
    public static void HasWorked()
    {
        if (Used.Value is not { } document)
            return;
        LastGood.Keep(document);
        if (New.Text == document.Text)
            New.Keep(null);
    }

    /// <summary>Called when a start has failed. If the document was new, it is ignored until tomorrow, as the cause may have been something else,
    /// and the next start uses the last good one.</summary>
    /// <returns>True if it is worth trying to start again.</returns>
    public static bool FallBack()
    {
        if (Used.Value is not { } document || document.Text == LastGood.Text)
            return false;
        World.Current.Log.Error("The game can't start with the new hosted configuration. It is set aside until tomorrow, and the one before holds.");
        World.Current.Preferences.SetString(RefusedKey, document.Text);
        World.Current.Preferences.SetInt(RefusedDayKey, GameSaveManager.DateNow_Int);
        New.Keep(null);
        return true;
    }

    public static void Forget()
    {
        LastGood.Keep(null);
        New.Keep(null);
    }

    private static void Take(Document document)
    {
        New.Keep(document);
        var gone = CurrentConfig?.Keys.Where(name => !document.Entry.ContainsKey(name) && Settings.Find(name) is { HoldsAtOnce: true });
        GameConfigData.Instance.Forget(gone ?? []);
        Current.Value = document;
        GameConfigData.Instance.Apply(CameBy, document.Entry, atOnceOnly: true);
    }

    /// <summary>Parses the document and picks the entry for this version, or else for the highest version below it. Null if there is none.</summary>
    /// <param name="plain">True if it came over plain HTTP, where anybody could have changed it.</param>
    private static Document? Read(Func<string> read, string version, bool plain)
    {
        try
        {
            var text = read();
            if (text == World.Current.Preferences.GetString(RefusedKey) && World.Current.Preferences.GetInt(RefusedDayKey) == GameSaveManager.DateNow_Int)
                return null;
            var document = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, JsonElement>>>(text) ?? [];
            var chosen = document.GetValueOrDefault(version)
                ?? document.Where(entry => Number(entry.Key) <= Number(version)).OrderBy(entry => Number(entry.Key)).LastOrDefault().Value;
            if (chosen is not null)
                return new Document(text, plain, chosen);
            World.Current.Log.WarnOnce($"The hosted configuration has no entry for version {version}; the last good one stays in force.");
            return null;
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException or IOException or UnauthorizedAccessException)
        {
            World.Current.Log.Warn($"The hosted configuration can't be read; the last good one stays in force. {HandwrittenJson.Describe(exception)}");
            return null;
        }
    }

    /// <summary>Parses a version number for comparing. Missing parts, and all parts from the first that isn't a number, count as 0.</summary>
    private static Version Number(string version)
    {
        int[] parts =
        [
            .. version
                .Split('.')
                .TakeWhile(static part => int.TryParse(part, NumberStyles.None, CultureInfo.InvariantCulture, out _))
                .Select(static part => int.Parse(part, CultureInfo.InvariantCulture)),
            0,
            0,
            0,
        ];
        return new Version(parts[0], parts[1], parts[2]);
    }

    private sealed record Document(string Text, bool Plain, IReadOnlyDictionary<string, JsonElement> Entry);

    /// <summary>A document stored in the preferences.</summary>
    private sealed class StoredDocument(string key)
    {
        public string Text => World.Current.Preferences.GetString(key);

        public Document? Read(string version) =>
            Text is { Length: > 0 } text ? AWSConfig.Read(() => text, version, World.Current.Preferences.GetInt($"{key}.Plain") == 1) : null;

        public void Keep(Document? document)
        {
            var preferences = World.Current.Preferences;
            if (document is null)
            {
                preferences.Delete(key);
                return;
            }
            preferences.SetString(key, document.Text);
            preferences.SetInt($"{key}.Plain", document.Plain ? 1 : 0);
        }
    }
}
