namespace Gridwise.Rules.PicCrossColor;

/// <summary>The mark in a cell of a line.</summary>
public enum @pixelstate
{
    blank = 0,
    crossed = 1,
    filled = 2,
}
