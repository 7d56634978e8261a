namespace Gridwise.Puzzles.Desk;

/// <summary>A small picture on the page that is shown larger in the column of the wide sheet.</summary>
public sealed class EnlargedPicture : Component, IColumnPart
{
    private float side;

    /// <summary>The picture's size in the column.</summary>
    public required float Side { get; init; }

    /// <summary>The space above the picture in the column.</summary>
    public float Above { get; init; }

    /// <summary>The picture. On the page, it has the same size as this object.</summary>
    public required Node Picture { get; init; }

    public bool IsRead => true;

    /// <summary>Raised when the picture's place or size has changed.</summary>
    public event Action? PlaceChanged;

    /// <summary>Creates a place for a square picture.</summary>
    public static EnlargedPicture Build(WideDesk desk, string name, float left, float top, float side, float sideInColumn, float above = 0)
    {
        var place = Node.At(name, desk.Column, left, top, side, side);
        return place.Add(
            new EnlargedPicture
            {
                side = side,
                Side = sideInColumn,
                Above = above,
                Picture = Node.At("Picture", place, 0, 0, side, side),
            }
        );
    }

    public float LayIn(float width, float height)
    {
        var share = Math.Min(Side, height - Above) / side;
        Lay.Scaled(Picture.Rect, (width - side * share) / 2, Above, side, side, share);
        PlaceChanged?.Invoke();
        return Above + side * share;
    }

    public void LayOnPage()
    {
        Lay.Scaled(Picture.Rect, 0, 0, side, side, 1);
        PlaceChanged?.Invoke();
    }
}
