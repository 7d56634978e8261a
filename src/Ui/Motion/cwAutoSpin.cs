namespace Gridwise.Ui.Motion;

/// <summary>Turns its object round and round.</summary>
public sealed class cwAutoSpin : Component
{
    /// <summary>Degrees a second, counter-clockwise.</summary>
    public float Speed { get; set; } = 360;

    protected override void OnFrame() => Rect.Rotation = (Rect.Rotation + Speed * Clock.FrameTime) % 360;
}
