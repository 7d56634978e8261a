using System.Numerics;

namespace Gridwise.Games.Framework;

/// <summary>A puzzle tile on the daily page.</summary>
public sealed class Puzzle_Panel : Component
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

    public PuzzleType PuzzleType { get; set; }

    public int PuzzleID { get; set; }

    public GridSize Size { get; set; } = GridSize.Width1Height1;

    /// <summary>The share of the texture that the miniature covers, from its top left corner.</summary>
    public Vector2 ImageArea { get; set; } = Vector2.One;

    /// <summary>The miniature has been drawn.</summary>
    public void DynamicImageUpdated() { }

    /// <summary>There is nothing to draw: the tile shows its kind's icon.</summary>
    public void DynamicImageFailed() { }
}
