namespace Gridwise.Rules.PictureCross;

/// <summary>One cell of a line, as the player has marked it. A mark that is made notes that the cell was altered.</summary>
public sealed class PCpixel(pixelstate ps)
{
    public pixelstate state = ps;

    /// <summary>The palette index of a filled cell, or ink.</summary>
    public byte color;

    public bool altered;

    public bool Crossed => state == pixelstate.crossed;

    public bool Filled => state == pixelstate.filled;

    public bool Blank => state == pixelstate.blank;

    public void Cross() => (state, color, altered) = (pixelstate.crossed, 0, true);

    public void Fill(byte color) => (state, this.color, altered) = (pixelstate.filled, color, true);

    public bool Altered => altered;

    public void ClearAltered() => altered = false;
}
