namespace Gridwise.Puzzles.OneClue;

/// <summary>The picture that is the puzzle's clue: a square, centred in its area, with a frame of the same shape.</summary>
public sealed class FramedPicture : Component, IColumnPart
{
    private const float FrameInColumn = 20;

    /// <summary>The largest side, as a fraction of the column's width.</summary>
    private const float Largest = 944 / WideDesk.ColumnWidth;

    /// <summary>The frame's background. Null in a miniature.</summary>
    public required Panel? Paper { get; init; }

    public required RawImage Image { get; init; }

    /// <summary>The width of the frame on the page.</summary>
    public required float Frame { get; init; }

    public bool IsRead => true;

    public bool Grows => true;

    /// <summary>Shows a picture, and sets its area on the page.</summary>
    public void Show(Texture? picture, float left, float top, float width, float height)
    {
        Image.Texture = picture;
        Node.Active = picture is not null;
        Rect.Place(left, top, width, height);
        LayOnPage();
    }

    public float LayIn(float width, float height)
    {
        var side = Math.Min(Largest * width, height);
        Lay(width, side, FrameInColumn);
        return side;
    }

    public void LayOnPage() => Lay(Rect.Width, Rect.Height, Frame);

    private void Lay(float width, float height, float frame)
    {
        var side = Math.Min(width, height);
        Paper?.Rect.Place((width - side) / 2, (height - side) / 2, side, side);
        Image.Rect.Place((width - side) / 2 + frame, (height - side) / 2 + frame, side - 2 * frame, side - 2 * frame);
    }
}
