using System.Globalization;

namespace Gridwise.Engine.Testing;

/// <summary>The settings with which a driver starts its game.</summary>
public sealed class DriverOptions
{
    /// <summary>The data folder. If null, the driver creates a temporary one, and deletes it at the end.</summary>
    public string? DataFolder { get; init; }

    public string? AssetFolder { get; init; }

    /// <summary>Builds or loads the initial scenes.</summary>
    public Action<World>? Start { get; init; }

    public DateTime Date { get; init; } = new(2026, 10, 14, 9, 0, 0);

    public int Seed { get; init; } = 1;

    /// <summary>The size of the simulated window. "GRIDWISE_WINDOW=1280x720" changes it for all tests that don't set their own.</summary>
    public (int Width, int Height) Window { get; init; } = Usual;

    private static (int, int) Usual =>
        Environment.GetEnvironmentVariable("GRIDWISE_WINDOW")?.Split('x') is [var width, var height]
            ? (int.Parse(width, CultureInfo.InvariantCulture), int.Parse(height, CultureInfo.InvariantCulture))
            : ((int)World.Width, (int)World.Height);
}
