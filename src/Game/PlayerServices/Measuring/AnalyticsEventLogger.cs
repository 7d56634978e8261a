using System.Buffers;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Gridwise.PlayerServices;

/// <summary>Formats an event as a line of JSON, as it is sent to the server.</summary>
internal static class AnalyticsEventLogger
{
    private static readonly JsonWriterOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <param name="parameters">Values can be strings, numbers, booleans or null.</param>
    public static ReadOnlyMemory<byte> Write(DateTime time, string name, ReadOnlySpan<(string Name, object? Value)> parameters)
    {
        var line = new ArrayBufferWriter<byte>(256);
        using (var writer = new Utf8JsonWriter(line, Plain))
        {
            writer.WriteStartObject();
            writer.WriteString("time", time);
            writer.WriteString("name", name);
            writer.WriteStartObject("parameters");
            foreach (var (key, value) in parameters)
                Write(writer, key, value);
            writer.WriteEndObject();
            writer.WriteEndObject();
        }
        line.Write("\n"u8);
        return line.WrittenMemory;
    }

    private static void Write(Utf8JsonWriter writer, string key, object? value)
    {
        switch (value)
        {
            case null:
                writer.WriteNull(key);
                break;
            case bool yes:
                writer.WriteBoolean(key, yes);
                break;
            case int number:
                writer.WriteNumber(key, number);
                break;
            case long number:
                writer.WriteNumber(key, number);
                break;
            case float real:
                writer.WriteNumber(key, float.IsFinite(real) ? real : 0);
                break;
            case double real:
                writer.WriteNumber(key, double.IsFinite(real) ? real : 0);
                break;
            default:
                writer.WriteString(key, value.ToString());
                break;
        }
    }
}
