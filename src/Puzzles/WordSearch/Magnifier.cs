using System.Numerics;
using Gridwise.Puzzles.Letters;
using SkiaSharp;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>The magnifying glass above the player's finger, which shows the letter under it.</summary>
public sealed class Magnifier : Graphic
{
    public const float Radius = 86;
    public const float Above = 176;

    private const float Rim = 11;
    private const float Handle = 30;
    private const float HandleLength = 38;
    private const float LetterSize = 100;
    private const float MostTilt = 15;

    /// <summary>The fraction of the distance to the finger that it moves in a sixtieth of a second.</summary>
    private const float Follows = 0.8f;

    private Vector2 goal;
    private char letter;
    private float tilt;

    /// <summary>Shows the magnifier at a point of the canvas.</summary>
    public void Show(Vector2 place, char shown)
    {
        if (!Node.Active)
            Rect.WorldPosition = place;
        Node.Active = true;
        UpdatePosition(place);
        UpdateLetter(shown);
    }

    public void UpdatePosition(Vector2 place) => goal = place;

    public void UpdateLetter(char shown) => Set(ref letter, shown);

    public void Hide() => Node.Active = false;

    protected override void OnFrame()
    {
        if (goal != Rect.WorldPosition)
            Rect.WorldPosition =
                Vector2.Distance(goal, Rect.WorldPosition) < 0.5f
                    ? goal
                    : Vector2.Lerp(Rect.WorldPosition, goal, 1 - MathF.Pow(1 - Follows, 60 * Clock.FrameTime));
        // Tilt it towards the centre of the board. Near the top, show it below the finger.
        var page = Node.Parent!.Rect;
        var place = page.ToDrawing(Rect.WorldPosition);
        // The top is the lower edge of the header, or on the wide sheet, the edge of the window.
        var highest = WideSheet.IsShown ? page.ToDrawing(new(0, World.Height - World.View.Top)).Y + Radius : Theme.HeaderHeight;
        var lean = MostTilt * (2 * place.X / World.Width - 1);
        Rect.Rotation = place.Y < highest + Above ? 180 - lean : lean;
        Set(ref tilt, Rect.Rotation);
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var (canvas, middle) = (painter.Canvas, new SKPoint(size.Width / 2, Radius));
        var handle = painter.Stroke(Theme.DeepBlue, Handle);
        handle.StrokeCap = SKStrokeCap.Round;
        canvas.DrawLine(middle.X, 2 * Radius, middle.X, 2 * Radius + HandleLength - Handle / 2, handle);
        canvas.DrawCircle(middle, Radius - Rim / 2, painter.Fill(Color.White));
        canvas.DrawCircle(middle, Radius - Rim / 2, painter.Stroke(Theme.DeepBlue, Rim));
        canvas.Translate(middle.X, middle.Y);
        canvas.RotateDegrees(tilt);
        LetterPaint.Printed(painter, letter, default, LetterSize, Theme.Ink);
    }
}
