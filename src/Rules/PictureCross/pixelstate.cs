namespace Gridwise.Rules.PictureCross;

/// <summary>The visible state of a cell. The numbers are stored in saves.</summary>
public enum @pixelstate
{
    blank = 0,
    crossed = 1,
    filled = 2,

    /// <summary>Shown in the colour of the finished picture.</summary>
    colored = 3,
}
