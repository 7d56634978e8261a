namespace Gridwise.Puzzles.OneClue;

/// <summary>The picture that is the clue, square in a frame of its own size, in the middle of its place.</summary>
public sealed class FramedPicture : Component, IColumnPart
{
    private const float LargestInColumn = 944, FrameInColumn = 20;

    /// <summary>Paper below the picture; on a tile there is none.</summary>
    public required Panel? Paper { get; init; }

    public required RawImage Image { get; init; }

    /// <summary>Between the paper's edge and the picture, on the page.</summary>
    public required float Frame { get; init; }

    public bool IsRead => true;

    /// <summary>Gives the picture its place on the page.</summary>
    public void Show(Texture? picture, float left, float top, float width, float height)
    {
        Image.Texture = picture;
        Node.Active = picture is not null;
        Rect.Place(left, top, width, height);
        LayOnPage();
    }

    public float LayIn(float width, float height)
    {
        var side = Math.Min(LargestInColumn, height);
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
