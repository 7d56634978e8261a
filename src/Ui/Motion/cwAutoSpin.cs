namespace Gridwise.Ui.Motion;

/// <summary>Rotates its object continuously.</summary>
public sealed class cwAutoSpin : Component
{
    /// <summary>In degrees per second, counter-clockwise.</summary>
    public float Speed { get; set; } = 360;

    protected override void OnFrame() => Rect.Rotation = (Rect.Rotation + Speed * Clock.FrameTime) % 360;
}
