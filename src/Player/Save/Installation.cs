using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;

namespace Gridwise.Player.Save;

/// <summary>Information about this computer for the help desk, stored in the player's account: when the game was installed,
/// and whether it shares its save.</summary>
internal static class Installation
{
    private static readonly WorldLocal<JsonObject> Now = new(Start);

    /// <summary>Adds the information to the save.</summary>
    public static void Save()
    {
        var now = Now.Value;
        (now["Device"]!["DeviceID"], now["Loading"]) = (CloudSaveManager.ComputerName, Firebase_FireStoreV2.IsLoadingEnabled);
        CloudSaveManager.Set(SaveKeys.Installation, now.ToJsonString());
    }

    /// <param name="saved">When the save was written.</param>
    /// <param name="known">The stored information; null in a save of an earlier version.</param>
    public static JsonObject Describe(string saved, string? known)
    {
        var data = known is null ? [] : JsonNode.Parse(known)!.AsObject();
        data["LastSaved"] = DateTime.ParseExact(saved, GameSaveManager.LastRunForm, CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal);
        var device = (data["Device"] ??= new JsonObject()).AsObject();
        device["Bundle"] = "gridwise";
        device["DeviceModel"] = $"{RuntimeInformation.OSArchitecture}, {Environment.ProcessorCount} cores";
        device["DeviceName"] = Environment.MachineName;
        device["OperatingSystem"] = RuntimeInformation.OSDescription;
        device["Version"] = App.version;
        return data;
    }

    /// <summary>Counts this start, and creates the record at the first one.</summary>
    private static JsonObject Start()
    {
        var data = CloudSaveManager.GetString(SaveKeys.Installation, true) is { Length: > 0 } before ? JsonNode.Parse(before)!.AsObject() : [];
        var now = GameSaveManager.TimeNow();
        data["BootCount"] = ((int?)data["BootCount"] ?? 0) + 1;
        data["FirstLaunched"] ??= now;
        data["LastLaunched"] = now;
        data["AppVersion"] ??= App.version;
        data["Device"] = new JsonObject { ["SysLanguage"] = Localisation.LanguageOfSystem };
        return data;
    }
}
