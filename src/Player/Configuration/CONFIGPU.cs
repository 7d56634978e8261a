using System.Text.Json;

namespace Gridwise.Player.Configuration;

/// <summary>A tester's switches, from a file beside the save or from the publisher: they turn off parts of the game or change its frame rate.
/// Code reads them through <see cref="Settings"/>; reading by name is for callers that only have the name.</summary>
public static class CONFIGPU
{
    /// <summary>The publisher's list of switches, with one document for each computer, named after it.</summary>
    public const string HostedList = "switches";

    private const string FileName = "switches.json";
    private const string AllowedKey = "remoteconfig.user";
    private const string HostedKey = "remoteconfig.hosted";

    private static readonly WorldLocal<string?> Test = new(() => null);

    /// <summary>Whether the tester's switches are used. Applies from the next start on.</summary>
    public static bool Allowed
    {
        get => World.Current.Preferences.GetInt(AllowedKey, 1) != 0;
        set => World.Current.Preferences.SetInt(AllowedKey, value ? 1 : 0);
    }

    /// <summary>The name of the test that is running: "" if it has no name, null if there is no test.</summary>
    public static string? GetTestName() => Test.Value;

    /// <summary>Stores the publisher's switches for this computer. They apply from the next start on.</summary>
    public static void TakeHosted(IReadOnlyDictionary<string, string> documents)
    {
        if (documents.GetValueOrDefault(CloudSaveManager.ComputerName) is { } switches)
            World.Current.Preferences.SetString(HostedKey, switches);
        else
            World.Current.Preferences.Delete(HostedKey);
    }

    /// <summary>Checks switches that the publisher has written for a tester, and logs what is wrong.</summary>
    public static void Check(string name, string text)
    {
        var read = HandwrittenJson.Read<Record>(text, out var fault);
        if (fault.Length > 0)
            World.Current.Log.WarnOnce($"The switches {name} {(read is null ? "are left out" : "have a mistake")}. {fault}");
        foreach (var (setting, value) in read?.Settings ?? [])
            GameConfigData.Instance.Read(By.Tester, setting, value);
    }

    /// <summary>Applies the switches in the tester's file, or else the last ones from the publisher.</summary>
    public static void DownloadSettings()
    {
        if (!Allowed)
            return;
        var path = Path.Combine(World.Current.Options.DataFolder, FileName);
        try
        {
            var text = DeveloperLayer.Included && File.Exists(path) ? File.ReadAllText(path) : World.Current.Preferences.GetString(HostedKey);
            if (text.Length == 0 || JsonSerializer.Deserialize<Record>(text) is not { Enabled: true, Settings: { } settings } test)
                return;
            GameConfigData.Instance.Apply(By.Tester, settings);
            Test.Value = test.TestName ?? "";
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException or IOException or UnauthorizedAccessException)
        {
            World.Current.Log.Warn($"A tester's switches can't be read and are left out. {HandwrittenJson.Describe(exception)}");
        }
    }

    /// <summary>Sets a switch until the game is closed.</summary>
    public static void SetSetting(string name, bool value) => GameConfigData.Instance.Apply(By.Tester, [new(name, JsonSerializer.SerializeToElement(value))]);

    public static bool GetBool(string name, bool otherwise) => GameConfigData.Instance.Get(name, otherwise);

    public static int GetInt(string name, int otherwise) => GameConfigData.Instance.Get(name, otherwise);

    private sealed record Record(bool Enabled, string? TestName, Dictionary<string, JsonElement>? Settings);
}
