namespace Gridwise.Player.Pages;

/// <summary>The part of a page's tile that the save and the content use. The screen derives from it.</summary>
public abstract class TileRecord : Component
{
    /// <summary>The kind of page that a puzzle was started from.</summary>
    public enum PuzType
    {
        Unknown = 0,
        Todays = 1,
        PreviousDays = 2,
        Special = 3,
    }

    /// <summary>The width and height of a tile, in cells.</summary>
    public enum GridSize
    {
        Width1Height1 = 11,
        Width1Height2 = 12,
        Width2Height1 = 21,
        Width2Height2 = 22,
    }
}
