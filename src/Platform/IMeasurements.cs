using System.Text.Json;

namespace Gridwise.Platform;

/// <summary>Receives analytics events for the publisher. Only used with the player's consent.</summary>
public interface IMeasurements
{
    /// <summary>Sends events. Idempotent: an event that is sent twice counts once.</summary>
    Task Send(IReadOnlyList<Measurement> batch, CancellationToken end);

    /// <summary>Deletes everything that this account has sent.</summary>
    Task Forget(CancellationToken end);
}

/// <summary>An analytics event.</summary>
/// <param name="Time">Unique among the events of a computer.</param>
/// <param name="Parameters">Strings and numbers by name.</param>
public sealed record Measurement(DateTime Time, string Name, JsonElement Parameters)
{
    public const int MostAtOnce = 500;

    /// <summary>How many months the publisher keeps events.</summary>
    public const int Months = 13;
}
