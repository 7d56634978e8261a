using System.Diagnostics;

namespace Gridwise.Rules.PictureCross;

/// <summary>One cell of a line, as the player has marked it. Writing a mark notes that the cell was altered.</summary>
public sealed class PCpixel(pixelstate ps)
{
    public pixelstate state = ps;

    /// <summary>The palette index of a filled cell, or ink.</summary>
    public byte color;

    /// <summary>The right state of the cell, if known: crossing a cell that should be filled is then logged.</summary>
    public pixelstate solution;

    public bool altered;

    public bool Crossed
    {
        get => state == pixelstate.crossed;
        set
        {
            state = pixelstate.crossed;
            color = 0;
            altered = true;
            if (solution == pixelstate.filled) Debug.Write("**** PIXEL ERROR\n");
        }
    }

    public bool Filled => state == pixelstate.filled;

    public bool Blank => state == pixelstate.blank;

    /// <summary>The colour; writing it fills the cell.</summary>
    public byte Color
    {
        get => color;
        set
        {
            color = value;
            state = pixelstate.filled;
            altered = true;
        }
    }

    public bool Altered => altered;

    public void ClearAltered() => altered = false;
}
