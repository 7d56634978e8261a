using System.Globalization;
using System.Text.Json;

namespace Gridwise.Player.Save;

/// <summary>Reads and writes single values of the save: this computer's own, or those of another computer.</summary>
public sealed partial class CloudSaveManager
{
    public static string makeKey(string keyName) => $"{Place}.{keyName}";

    /// <summary>This computer's value, or that of the <see cref="Other"/> one if "local" is false. Empty if there is none.</summary>
    public static string GetString(string keyName, bool local) => local ? Mirror.GetString(makeKey(keyName)) : Other?.Get(keyName) ?? "";

    public static int GetInt(string keyName, bool local) => (int)GetLong(keyName, local);

    public static long GetLong(string keyName, bool local) =>
        long.TryParse(GetString(keyName, local), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0;

    public static double GetDouble(string keyName, bool local) =>
        double.TryParse(GetString(keyName, local), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : 0;

    public static bool GetBool(string keyName, bool local) => GetLong(keyName, local) == 1;

    public static List<string> GetList_S(string keyName, bool local) => [.. (Read<List<string?>>(keyName, local) ?? []).OfType<string>()];

    public static Dictionary<int, string> GetDictionary_IS(string keyName, bool local) =>
        (Read<Dictionary<int, string?>>(keyName, local) ?? [])
            .Where(static entry => entry.Value is not null)
            .ToDictionary(static entry => entry.Key, static entry => entry.Value!);

    public static void Set(string keyName, string value)
    {
        SetLocal(keyName, value);
        Now.Values.Set(keyName, value);
    }

    public static void Set(string keyName, long value) => Set(keyName, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string keyName, double value) => Set(keyName, value.ToString("R", CultureInfo.InvariantCulture));

    public static void Set(string keyName, bool value) => Set(keyName, value ? 1L : 0L);

    public static void Set(string keyName, IReadOnlyList<string> values) => Set(keyName, JsonSerializer.Serialize(values));

    public static void Set(string keyName, IReadOnlyList<int> values) => Set(keyName, JsonSerializer.Serialize(values));

    public static void Set(string keyName, Dictionary<int, string> values) => Set(keyName, JsonSerializer.Serialize(values));

    public static void SetLocal(string keyName, string value)
    {
        Mirror.SetString(makeKey(keyName), value);
        LocalDirty = true;
    }

    public static void SetLocal(string keyName, Dictionary<int, string> values) => SetLocal(keyName, JsonSerializer.Serialize(values));

    public static void Remove(string keyName)
    {
        Mirror.Delete(makeKey(keyName));
        Now.Values.Remove(keyName);
        LocalDirty = true;
    }

    private static T? Read<T>(string keyName, bool local)
        where T : class => Parse<T>(keyName, GetString(keyName, local));

    /// <summary>Parses a stored value. If it is invalid, it is logged, backed up beside the save, and null is returned.</summary>
    internal static T? Parse<T>(string keyName, string text)
        where T : class
    {
        if (text.Length == 0)
            return null;
        try
        {
            return JsonSerializer.Deserialize<T>(text);
        }
        catch (JsonException exception)
        {
            World.Log.Error($"The saved value {keyName} can't be read and counts as missing", exception);
            Mirror.SetString(makeKey(keyName) + ".unreadable", text);
            return null;
        }
    }
}
