namespace Gridwise.Puzzles.Pictures;

/// <summary>Makes a number flash twice, to show where a stroke could start.</summary>
public struct Beacon
{
    private const float Seconds = 0.9f;

    private Glide time;

    /// <summary>The brightness from 0 to 1.</summary>
    public readonly float Strength => time.Moving ? MathF.Abs(MathF.Sin(2 * MathF.PI * time.Value)) : 0;

    /// <summary>The scale of the number while it flashes.</summary>
    public readonly float Scale => 1 + 0.4f * Strength;

    public void Light()
    {
        time.Set(0);
        time.To(1, Seconds);
    }

    public bool Step(float frameTime) => time.Step(frameTime);

    /// <summary>Paints the frame around the cell.</summary>
    public readonly void Paint(Painter painter, SkiaSharp.SKRect cell)
    {
        if (Strength > 0)
            painter.Canvas.DrawRect(cell, painter.Stroke(Theme.Chosen.Fade(Strength), 12));
    }
}
