namespace Gridwise.Engine;

/// <summary>The settings to create a world with. The defaults are suitable for tests.</summary>
public sealed class WorldOptions
{
    /// <summary>The folder with all of the player's data: preferences, saves and the working copy of the content.</summary>
    public required string DataFolder { get; init; }

    /// <summary>The folder with fonts, icons, sounds and texts.</summary>
    public string AssetFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "assets");

    /// <summary>The random generator for everything in this world that has no seed of its own.</summary>
    public Random Random { get; init; } = new(1);

    /// <summary>The local time at which the calendar starts. Null to use the computer's clock.</summary>
    public DateTime? Date { get; init; }

    /// <summary>Whether the world runs without a window. Time then only advances by calls, and no device is opened.</summary>
    public bool Headless { get; init; }
}
