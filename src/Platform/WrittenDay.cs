using System.Text.Json;
using System.Text.Json.Serialization;

namespace Gridwise.Platform;

/// <summary>Reads a day in handwritten JSON as it is written. With a time zone after it, it would otherwise become the day before for some players.</summary>
public sealed class WrittenDay : JsonConverter<DateTime>
{
    public override DateTime Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) => reader.GetDateTimeOffset().Date;

    public override void Write(Utf8JsonWriter writer, DateTime value, JsonSerializerOptions options) => writer.WriteStringValue(value);
}
