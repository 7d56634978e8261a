namespace Gridwise.Rules.PictureSweep;

/// <summary>What a square of picture sweep shows. The numbers stand in saves.</summary>
public enum @pixelstate
{
    blank = 0,
    crossed = 1,
    filled = 2,

    /// <summary>As in the finished picture; never saved.</summary>
    colored = 3,

    /// <summary>Crossed for good: revealed, bought or confirmed.</summary>
    permcrossed = 4,

    /// <summary>Filled for good.</summary>
    permfilled = 5,
}
