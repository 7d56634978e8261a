using System.Buffers;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Gridwise.PlayerServices;

/// <summary>Writes something that happened as a line of JSON, in the form in which it is sent.</summary>
internal static class AnalyticsEventLogger
{
    private static readonly JsonWriterOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <param name="parameters">Texts, numbers, yes or no, and null for a text that isn't there.</param>
    public static ReadOnlyMemory<byte> Write(DateTime time, string name, ReadOnlySpan<(string Name, object? Value)> parameters)
    {
        var line = new ArrayBufferWriter<byte>(256);
        using (var writer = new Utf8JsonWriter(line, Plain))
        {
            writer.WriteStartObject();
            writer.WriteString("time", time);
            writer.WriteString("name", name);
            writer.WriteStartObject("parameters");
            foreach (var (key, value) in parameters) Write(writer, key, value);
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
            case null: writer.WriteNull(key); break;
            case bool yes: writer.WriteBoolean(key, yes); break;
            case int number: writer.WriteNumber(key, number); break;
            case long number: writer.WriteNumber(key, number); break;
            case float real: writer.WriteNumber(key, float.IsFinite(real) ? real : 0); break;
            case double real: writer.WriteNumber(key, double.IsFinite(real) ? real : 0); break;
            default: writer.WriteString(key, value.ToString()); break;
        }
    }
}
