using System.Text.Json;

namespace Gridwise.Events;

/// <summary>A change to an event after its content was printed: other dates, or an end.</summary>
public sealed record RemoteAdjustData
{
    /// <summary>0 for not in force, 1 for computers that test, anything else for all.</summary>
    public int Published { get; init; }

    public bool EventDisabled { get; init; }

    /// <summary>The first day.</summary>
    public DateTime Start { get; init; }

    /// <summary>In days.</summary>
    public int Duration { get; init; }

    /// <summary>Null when the text is no adjustment that makes sense.</summary>
    /// <param name="fault">Why there is none, or what else is wrong with it.</param>
    public static RemoteAdjustData? Read(string json, out string fault)
    {
        var read = JsonTrouble.Read<RemoteAdjustData>(json, out fault);
        if (read is null or { EventDisabled: true } or { Start.Year: > 2000 and < 9000, Duration: > 0 and < 1000 }) return read is null ? null : read with { Start = read.Start.Date };
        if (fault.Length == 0) fault = "It needs a Start and a Duration, or EventDisabled.";
        return null;
    }

    public string Write() => JsonSerializer.Serialize(this);
}
