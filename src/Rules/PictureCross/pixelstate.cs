namespace Gridwise.Rules.PictureCross;

/// <summary>What the player sees in a cell of a picture-cross board. The numbers stand in saves.</summary>
public enum @pixelstate
{
    blank = 0,
    crossed = 1,
    filled = 2,

    /// <summary>The cell shows its colour of the finished picture.</summary>
    colored = 3,
}
