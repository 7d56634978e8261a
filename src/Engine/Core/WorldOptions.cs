namespace Gridwise.Engine;

/// <summary>What a world is made with; all of it has a default that serves a test.</summary>
public sealed class WorldOptions
{
    /// <summary>The folder that holds everything the player would miss: preferences, saves, the content's working copy.</summary>
    public required string DataFolder { get; init; }

    /// <summary>The folder with fonts, icons, sounds and texts.</summary>
    public string AssetFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "assets");

    /// <summary>The random generator all of this world's unseeded choices come from.</summary>
    public Random Random { get; init; } = new(1);

    /// <summary>The local time the calendar starts at; null follows the computer's clock.</summary>
    public DateTime? Date { get; init; }

    /// <summary>True when nobody looks: time moves only as far as it is stepped, and no device is opened.</summary>
    public bool Headless { get; init; }
}
