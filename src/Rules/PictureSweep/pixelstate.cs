namespace Gridwise.Rules.PictureSweep;

/// <summary>The visible state of a cell. The numbers are stored in saves.</summary>
public enum @pixelstate
{
    blank = 0,
    crossed = 1,
    filled = 2,

    /// <summary>Shown in the colour of the finished picture; never saved.</summary>
    colored = 3,

    /// <summary>Crossed permanently, because it was revealed, bought or confirmed.</summary>
    permcrossed = 4,

    /// <summary>Filled permanently.</summary>
    permfilled = 5,
}
