using System.Numerics;

namespace Gridwise.Puzzles.PicturePath;

/// <summary>The pen that draws a path for the paid helper.</summary>
public sealed class PathPen : Component
{
    /// <summary>The seconds for which the pen stays at the end of a path.</summary>
    private const float Stays = 0.1f;

    public required Icon Sign { get; init; }

    public required Tween Fade { get; init; }

    public void Show(Color color)
    {
        StopTimer(Fade.Close);
        Sign.Color = color;
        Node.Active = true;
        Fade.Open();
    }

    /// <summary>Places the pen's tip between two points of the canvas.</summary>
    public void Fly(Vector2 from, Vector2 to, float share) => Rect.WorldPosition = Vector2.Lerp(from, to, share);

    public void Hide() => CallLater(Fade.Close, Stays);

    /// <summary>Hides it at once, as the board has changed.</summary>
    public void Vanish()
    {
        StopTimer(Fade.Close);
        Fade.Set(false);
        Node.Active = false;
    }
}
