namespace Gridwise.Rules.PicCross;

/// <summary>One cell of a line, as the player has marked it. Writing a mark notes that the cell was altered.</summary>
public sealed class PCpixel(pixelstate ps)
{
    public pixelstate state = ps;
    public bool altered;

    public bool Crossed
    {
        get => state == pixelstate.crossed;
        set => Mark(pixelstate.crossed);
    }

    public bool Filled
    {
        get => state == pixelstate.filled;
        set => Mark(pixelstate.filled);
    }

    public bool Blank => state == pixelstate.blank;

    public bool Altered => altered;

    public void ClearAltered() => altered = false;

    private void Mark(pixelstate mark)
    {
        state = mark;
        altered = true;
    }
}
