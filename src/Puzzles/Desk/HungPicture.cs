namespace Gridwise.Puzzles.Desk;

/// <summary>A small picture on the page that hangs large in the column.</summary>
public sealed class HungPicture : Component, IColumnPart
{
    private float side;

    /// <summary>How large it is in the column.</summary>
    public required float Side { get; init; }

    /// <summary>How far below the head it hangs there.</summary>
    public float Above { get; init; }

    /// <summary>What hangs: as large as the object itself is on the page.</summary>
    public required Node Picture { get; init; }

    public bool IsRead => true;

    /// <summary>It hangs elsewhere, in another size.</summary>
    public event Action? Hung;

    /// <summary>A place on the page for a square picture.</summary>
    public static HungPicture Build(WideDesk desk, string name, float left, float top, float side, float sideInColumn, float above = 0)
    {
        var place = Node.At(name, desk.Column, left, top, side, side);
        return place.Add(new HungPicture { side = side, Side = sideInColumn, Above = above, Picture = Node.At("Picture", place, 0, 0, side, side) });
    }

    public float LayIn(float width, float height)
    {
        var share = Math.Min(Side, height - Above) / side;
        Lay.Scaled(Picture.Rect, (width - side * share) / 2, Above, side, side, share);
        Hung?.Invoke();
        return Above + side * share;
    }

    public void LayOnPage()
    {
        Lay.Scaled(Picture.Rect, 0, 0, side, side, 1);
        Hung?.Invoke();
    }
}
