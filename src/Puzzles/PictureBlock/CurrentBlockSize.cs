using System.Numerics;

namespace Gridwise.Puzzles.PictureBlock;

/// <summary>Shows the size of the rectangle that is being drawn. It is above the finger, or if there is no room, below it.</summary>
public sealed class CurrentBlockSize : Component
{
    private const float Above = 250;
    private const float Below = 150;

    public required Text Number { get; init; }

    public required Tween Fade { get; init; }

    /// <summary>The object whose upper edge limits the position.</summary>
    public required Node Room { get; init; }

    /// <summary>Moves it to a finger, whose position is in canvas units.</summary>
    public void SetPosition(Vector2 pos)
    {
        var top = Room.Rect.ToCanvas(Room.Rect.LocalMax).Y;
        Rect.WorldPosition = pos + new Vector2(0, pos.Y + Above < top ? Above : -Below);
    }

    public void SetNumber(int number) => Number.Value = Numbers.Text(number);

    public void Display(bool show)
    {
        if (show)
            Node.Active = true;
        if (show)
            Fade.Open();
        else if (Node.Active)
            Fade.Close();
    }

    public void Hide()
    {
        Fade.Set(false);
        Node.Active = false;
    }
}
