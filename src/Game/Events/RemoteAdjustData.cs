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
    public static RemoteAdjustData? Read(string json)
    {
        try
        {
            var read = JsonSerializer.Deserialize<RemoteAdjustData>(json);
            return read is { EventDisabled: true } or { Start.Year: > 2000 and < 9000, Duration: > 0 and < 1000 } ? read with { Start = read.Start.Date } : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public string Write() => JsonSerializer.Serialize(this);
}
