using System.Text.Json;
using System.Text.Json.Serialization;

namespace Gridwise.Player.NoticeCentre;

public abstract partial class NoticeRecord
{
    /// <summary>A notice's text, appearance and audience. The properties have the same names as in its JSON.</summary>
    public sealed class Config
    {
        private static readonly JsonSerializerOptions Format = new() { Converters = { new ByteList() } };

        public int ID { get; set; }
        public string? Name { get; set; }

        /// <summary>0 or 1 for a draft, 2 if published, 3 for testers.</summary>
        public int PublishStatus { get; set; } = 1;
        public Container? container { get; set; }
        public Title? title { get; set; }
        public Content? content { get; set; }
        public Control? control { get; set; }

        [JsonIgnore]
        public bool IsTest => PublishStatus == 3;

        /// <summary>Whether it has everything that is needed to lay out its card.</summary>
        [JsonIgnore]
        public bool HasForm =>
            container is not null
            && title?.FontSize is not { Length: 0 }
            && content?.FontSize is not { Length: 0 }
            && content?.button?.FontSize is not { Length: 0 };

        /// <summary>Parses a notice. Throws a <see cref="JsonException"/> if it is invalid.</summary>
        public static Config Read(string json) => JsonSerializer.Deserialize<Config>(json, Format) ?? throw new JsonException("It is empty.");

        /// <param name="fault">What is wrong with the notice, or empty.</param>
        public static Config? Read(string json, out string fault)
        {
            try
            {
                return HandwrittenJson.Read<Config>(json, out fault, Format);
            }
            catch (FormatException exception)
            {
                fault = exception.Message;
                return null;
            }
        }

        public string Write() => JsonSerializer.Serialize(this, Format);
    }

    public sealed class Container
    {
        public int Height { get; set; }
        public byte[]? Color { get; set; }
        public bool TimeStamp { get; set; }
        public byte[]? ColorTimeStamp { get; set; }
        public Sign? icon { get; set; }
    }

    /// <summary>The icon at the right.</summary>
    public sealed class Sign
    {
        public int Type { get; set; }
        public byte[]? Color { get; set; }

        /// <summary>The distance to the right and upwards from the corner of its column.</summary>
        public int[]? Offset { get; set; }
        public int[]? Size { get; set; }
    }

    public sealed class Title
    {
        public string? Message { get; set; }
        public int[]? FontSize { get; set; }
        public byte[]? Color { get; set; }
        public byte[]? ColorMessage { get; set; }
        public byte[]? TrashColor { get; set; }
    }

    public sealed class Content
    {
        public string? Description { get; set; }
        public int[]? FontSize { get; set; }
        public byte[]? DescriptionColor { get; set; }
        public int LineSpacing { get; set; }
        public Press? button { get; set; }

        /// <summary>A less prominent button below the other one.</summary>
        public Press? link { get; set; }
    }

    public sealed class Press
    {
        public byte[]? Color { get; set; }
        public string? Message { get; set; }
        public int[]? FontSize { get; set; }
        public byte[]? ColorMessage { get; set; }

        /// <summary>Commands such as "[key:value,key:value]", or the name of a screen.</summary>
        public string? Action { get; set; }

        /// <summary>The contents of the gift that it opens. They are included because some of the player's computers can't request them from the
        /// server.</summary>
        public string? Gift { get; set; }
    }

    public sealed class Control
    {
        public string? gameVersion { get; set; }
        public bool announce { get; set; }
        public bool allowDelete { get; set; }
        public int? signedInType { get; set; }
        public DateTime? StartTime
        {
            get;
            set => field = Here(value);
        }
        public DateTime? EndTime
        {
            get;
            set => field = Here(value);
        }
        public int? UpdateEveryInSeconds { get; set; }
        public string? customLogicType { get; set; }
        public string? customLogic { get; set; }
        public List<string>? locations { get; set; }

        /// <summary>The clock knows no time zones, so a time with a "Z" becomes the player's own.</summary>
        private static DateTime? Here(DateTime? time) => time is { Kind: DateTimeKind.Utc } utc ? utc.ToLocalTime() : time;
    }

    /// <summary>Reads colours as a list of numbers from 0 to 255 or as Base64, and writes them as Base64.</summary>
    private sealed class ByteList : JsonConverter<byte[]>
    {
        public override byte[] Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType == JsonTokenType.String)
                return reader.GetBytesFromBase64();
            if (reader.TokenType != JsonTokenType.StartArray)
                throw new JsonException("A colour is a list or a text.");
            var bytes = new List<byte>();
            while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                bytes.Add(reader.GetByte());
            return [.. bytes];
        }

        public override void Write(Utf8JsonWriter writer, byte[] value, JsonSerializerOptions options) => writer.WriteBase64StringValue(value);
    }
}
