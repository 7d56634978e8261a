using System.Numerics;

namespace Gridwise.Puzzles.PictureBlock;

/// <summary>Tells the size of the rectangle in the player's hand, above the finger or, where there is no room, below it.</summary>
public sealed class CurrentBlockSize : Component
{
    private const float Above = 250, Below = 150;

    public required Text Number { get; init; }

    public required Tween Fade { get; init; }

    /// <summary>Where it may stand.</summary>
    public required Node Room { get; init; }

    /// <summary>Goes with a finger, whose place is in canvas units.</summary>
    public void SetPosition(Vector2 pos)
    {
        var top = Room.Rect.ToCanvas(Room.Rect.LocalMax).Y;
        Rect.WorldPosition = pos + new Vector2(0, pos.Y + Above < top ? Above : -Below);
    }

    public void SetNumber(int number) => Number.Value = Numbers.Text(number);

    public void Display(bool show)
    {
        if (show) Node.Active = true;
        if (show) Fade.Open();
        else if (Node.Active) Fade.Close();
    }

    public void Hide()
    {
        Fade.Set(false);
        Node.Active = false;
    }
}
