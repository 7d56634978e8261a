using System.Text;
using System.Text.Json;

namespace Gridwise.Player.Configuration;

/// <summary>Parses the JSON header of a packed file: its length, version and MD5 checksum. No file is packed yet.</summary>
public static class ZipJson
{
    /// <summary>Null if the header is invalid.</summary>
    public static JsonObject? DeserializeBytes(byte[] bytes) => DeserializeJson(Encoding.ASCII.GetString(bytes));

    public static JsonObject? DeserializeJson(string json)
    {
        try
        {
            return JsonSerializer.Deserialize<JsonObject>(json);
        }
        catch (JsonException exception)
        {
            World.Current.Log.Warn($"The note on a packed file can't be read. {HandwrittenJson.Describe(exception)}");
            return null;
        }
    }

    public sealed record JsonObject(int length, int version, string? md5)
    {
        public override string ToString() => $"[ZipJson.JsonObject] length={length} version={version} md5={md5}";
    }
}
