namespace Gridwise.Player.Pages;

/// <summary>What is known of a tile without its looks.</summary>
public abstract class TileRecord : Component
{
    /// <summary>What kind of page a puzzle was started from.</summary>
    public enum PuzType
    {
        Unknown = 0,
        Todays = 1,
        PreviousDays = 2,
        Special = 3,
    }

    /// <summary>Width and height of a tile in cells of the page.</summary>
    public enum GridSize
    {
        Width1Height1 = 11,
        Width1Height2 = 12,
        Width2Height1 = 21,
        Width2Height2 = 22,
    }
}
