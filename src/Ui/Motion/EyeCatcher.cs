namespace Gridwise.Ui.Motion;

/// <summary>Attracts attention to an object by shaking it gently a few times.</summary>
public sealed class EyeCatcher : Component
{
    private const int Shakes = 3;
    private const float Shake = 0.8f;
    private const float Swings = 3;

    private float time;
    private int left;
    private bool moves;

    /// <summary>The angle of the shaking in degrees. Wide objects need less.</summary>
    public float Angle { get; set; } = 2.2f;

    /// <summary>The seconds between two shakes.</summary>
    public float Pause { get; set; } = 1.6f;

    /// <param name="delay">The seconds until the first shake.</param>
    public void Set(bool state, float delay = 0)
    {
        StopTimer(Begin);
        Rect.Rotation = 0;
        (moves, left) = (false, Shakes);
        if (state && delay > 0)
            CallLater(Begin, delay);
        else if (state)
            Begin();
    }

    protected override void OnFrame()
    {
        if (!moves)
            return;
        time += Clock.SmoothFrameTime;
        var share = Math.Min(1, time / Shake);
        Rect.Rotation = Angle * (1 - share) * MathF.Sin(share * Swings * MathF.Tau);
        moves = share < 1;
        if (!moves && --left > 0)
            CallLater(Begin, Pause);
    }

    private void Begin() => (time, moves) = (0, true);
}
