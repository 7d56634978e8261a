using System.Diagnostics;

namespace Gridwise.Rules.PictureCross;

/// <summary>A cell of a line as the player has marked it. Changing the mark sets <see cref="altered"/>.</summary>
public sealed class PCpixel(pixelstate ps)
{
    public pixelstate state = ps;

    /// <summary>The palette index of a filled cell, or ink.</summary>
    public byte color;

    /// <summary>The cell's solution, if known. Crossing a cell that should be filled is then logged.</summary>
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
            if (solution == pixelstate.filled)
                Debug.Write("**** PIXEL ERROR\n");
        }
    }

    public bool Filled => state == pixelstate.filled;

    public bool Blank => state == pixelstate.blank;

    /// <summary>The colour. Setting it fills the cell.</summary>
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
