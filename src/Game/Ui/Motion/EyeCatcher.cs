namespace Gridwise.Ui.Motion;

/// <summary>Shakes an object softly now and then, so that the eye finds it.</summary>
public sealed class EyeCatcher : Component
{
    private const float Shake = 0.8f, Pause = 1.6f, Swings = 3;

    private float time;
    private bool on;

    /// <summary>How far it turns, in degrees; wide things need less.</summary>
    public float Angle { get; set; } = 2.2f;

    public void Set(bool state)
    {
        on = state;
        time = 0;
        if (!state) Rect.Rotation = 0;
    }

    protected override void OnFrame()
    {
        if (!on) return;
        World.Stir();
        time = (time + Clock.SmoothFrameTime) % (Shake + Pause);
        var share = Math.Min(1, time / Shake);
        Rect.Rotation = Angle * (1 - share) * MathF.Sin(share * Swings * MathF.Tau);
    }
}
