namespace Gridwise.Ui.Motion;

/// <summary>Shakes an object softly a few times, so that the eye finds it. Then it has been seen, and lies still.</summary>
public sealed class EyeCatcher : Component
{
    private const int Shakes = 3;
    private const float Shake = 0.8f, Pause = 1.6f, Swings = 3;

    private float time;
    private int left;
    private bool moves;

    /// <summary>How far it turns, in degrees; wide things need less.</summary>
    public float Angle { get; set; } = 2.2f;

    public void Set(bool state)
    {
        StopTimer(Begin);
        Rect.Rotation = 0;
        (moves, left) = (false, Shakes);
        if (state) Begin();
    }

    protected override void OnFrame()
    {
        if (!moves) return;
        time += Clock.SmoothFrameTime;
        var share = Math.Min(1, time / Shake);
        Rect.Rotation = Angle * (1 - share) * MathF.Sin(share * Swings * MathF.Tau);
        moves = share < 1;
        if (!moves && --left > 0) CallLater(Begin, Pause);
    }

    private void Begin() => (time, moves) = (0, true);
}
