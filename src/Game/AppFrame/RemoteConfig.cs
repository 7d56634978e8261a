using System.Text.Json;

namespace Gridwise.AppFrame;

/// <summary>Looks single entries up in the hosted configuration.</summary>
public static class RemoteConfig
{
    public static bool TryGetValue<T>(string name, out T? value)
    {
        value = default;
        if (AWSConfig.CurrentConfig?.TryGetValue(name, out var entry) != true) return false;
        try
        {
            value = entry.Deserialize<T>();
            return value is not null;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    public static bool TryGetInt(string name, out int value) => TryGetValue(name, out value);

    public static bool TryGetFloat(string name, out float value) => TryGetValue(name, out value);

    public static bool TryGetString(string name, out string? value) => TryGetValue(name, out value);

    public static bool TryGetBool(string name, out bool value) => TryGetValue(name, out value);
}
