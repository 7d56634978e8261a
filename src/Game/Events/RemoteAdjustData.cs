using System.Text.Json;
using System.Text.Json.Serialization;
using Gridwise.Platform;

namespace Gridwise.Events;

/// <summary>The publisher's change to an event that is already printed: new dates, or its cancellation.</summary>
public sealed record RemoteAdjustData
{
    /// <summary>0: not applied; 1: applied on test computers; otherwise: applied on all.</summary>
    public int Published { get; init; }

    public bool EventDisabled { get; init; }

    /// <summary>The new first day.</summary>
    [JsonConverter(typeof(WrittenDay))]
    public DateTime Start { get; init; }

    /// <summary>The new duration in days.</summary>
    public int Duration { get; init; }

    /// <summary>Returns null if the text isn't a valid change.</summary>
    /// <param name="fault">Why it is invalid, or what else is wrong with it.</param>
    public static RemoteAdjustData? Read(string json, out string fault)
    {
        var read = HandwrittenJson.Read<RemoteAdjustData>(json, out fault);
        if (read is null or { EventDisabled: true } or { Start.Year: > 2000 and < 9000, Duration: > 0 and < 1000 })
            return read;
        if (fault.Length == 0)
            fault = "It needs a Start and a Duration, or EventDisabled.";
        return null;
    }

    public string Write() => JsonSerializer.Serialize(this);
}
