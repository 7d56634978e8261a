using System.Globalization;

namespace Gridwise.Engine.Testing;

/// <summary>What a driver starts its game with, each time.</summary>
public sealed class DriverOptions
{
    /// <summary>Null makes a folder of its own, that is removed with the driver.</summary>
    public string? DataFolder { get; init; }

    public string? AssetFolder { get; init; }

    /// <summary>Builds or loads the scenes.</summary>
    public Action<World>? Start { get; init; }

    public DateTime Date { get; init; } = new(2026, 10, 14, 9, 0, 0);

    public int Seed { get; init; } = 1;

    /// <summary>The size of the window that nobody sees. "GRIDWISE_WINDOW=1280x720" gives another one to all tests that don't choose theirs.</summary>
    public (int Width, int Height) Window { get; init; } = Usual;

    private static (int, int) Usual =>
        Environment.GetEnvironmentVariable("GRIDWISE_WINDOW")?.Split('x') is [var width, var height]
            ? (int.Parse(width, CultureInfo.InvariantCulture), int.Parse(height, CultureInfo.InvariantCulture))
            : ((int)World.Width, (int)World.Height);
}
