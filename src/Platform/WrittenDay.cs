using System.Text.Json;
using System.Text.Json.Serialization;

namespace Gridwise.Platform;

/// <summary>Reads a day in handwritten JSON as it is written. With a time zone after it, it would otherwise become the day before for some players.</summary>
public sealed class WrittenDay : JsonConverter<DateTime>
{
    /// <remarks>East of Greenwich, the default date has no <see cref="DateTimeOffset"/>, as it would begin before the year 1.</remarks>
    public override DateTime Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
        reader.TryGetDateTimeOffset(out var written) ? written.Date : reader.GetDateTime().Date;

    public override void Write(Utf8JsonWriter writer, DateTime value, JsonSerializerOptions options) => writer.WriteStringValue(value);
}
