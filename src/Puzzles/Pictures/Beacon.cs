namespace Gridwise.Puzzles.Pictures;

/// <summary>A number that draws the player's eye to where a stroke could begin: twice, and then no more.</summary>
public struct Beacon
{
    private const float Seconds = 0.9f;

    private Glide time;

    /// <summary>How strongly it calls, 0 to 1.</summary>
    public readonly float Strength => time.Moving ? MathF.Abs(MathF.Sin(2 * MathF.PI * time.Value)) : 0;

    /// <summary>How much larger the number is written meanwhile.</summary>
    public readonly float Scale => 1 + 0.4f * Strength;

    public void Light()
    {
        time.Set(0);
        time.To(1, Seconds);
    }

    public bool Step(float frameTime) => time.Step(frameTime);

    /// <summary>Frames its cell.</summary>
    public readonly void Paint(Painter painter, SkiaSharp.SKRect cell)
    {
        if (Strength > 0) painter.Canvas.DrawRect(cell, painter.Stroke(Theme.Chosen.Fade(Strength), 12));
    }
}
