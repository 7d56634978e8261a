using System.Text.Json;
using System.Text.Json.Serialization;

namespace Gridwise.Platform;

/// <summary>Writes a string in segments, to save memory. Written in one piece, a text full of quotation marks needs a buffer of twelve times its length,
/// which is never released.</summary>
public sealed class LongText : JsonConverter<string>
{
    private const int Piece = 1 << 12;

    public override string? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.GetString();

    public override void Write(Utf8JsonWriter writer, string value, JsonSerializerOptions options)
    {
        var left = value.AsSpan();
        for (; left.Length > Piece; left = left[Piece..])
            writer.WriteStringValueSegment(left[..Piece], false);
        writer.WriteStringValueSegment(left, true);
    }
}
