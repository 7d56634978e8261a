using System.Text.Json;

namespace Gridwise.Platform;

/// <summary>Where a publisher sees how people play. Only who has agreed is ever spoken of.</summary>
public interface IMeasurements
{
    /// <summary>The same one may come twice; it counts once.</summary>
    Task Send(IReadOnlyList<Measurement> batch, CancellationToken end);

    /// <summary>Has all forgotten that this account has sent.</summary>
    Task Forget(CancellationToken end);
}

/// <summary>One thing that happened in a game.</summary>
/// <param name="Time">No two of a computer have the same.</param>
/// <param name="Parameters">Texts and numbers by name.</param>
public sealed record Measurement(DateTime Time, string Name, JsonElement Parameters)
{
    public const int MostAtOnce = 500;

    /// <summary>How many months the publisher keeps it.</summary>
    public const int Months = 13;
}
