using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Repeatedly enlarges and fades its object, like a ripple. When it is turned off, the last ripple is completed.</summary>
public sealed class cwAutoRadiate : Component
{
    private float time;
    private bool active;

    public Curve Flow { get; set; } = Curve.Smooth;
    public float StartDelay { get; set; }
    public float Duration { get; set; } = 1;
    public bool AutoLoop { get; set; } = true;
    public Color startColor { get; set; } = Color.White;
    public Color endColor { get; set; } = Color.White.Fade(0);
    public float startScale { get; set; } = 1;
    public float endScale { get; set; } = 1.4f;

    public void Pulse(bool on)
    {
        if (on)
        {
            time = -StartDelay;
            Node.Active = true;
        }
        active = on;
    }

    protected override void OnFrame()
    {
        if (!active && time <= 0)
            return;
        time += Clock.FrameTime;
        if (time < 0)
            return;
        var ends = time >= Duration;
        if (ends && active && AutoLoop && Duration > 0)
            (time, ends) = (time % Duration, false);
        var share = Math.Clamp(Flow.At(ends ? 1 : time / Duration), 0, 1);
        Rect.Scale = new Vector2(float.Lerp(startScale, endScale, share));
        if (Get<Graphic>() is { } graphic)
            graphic.Color = Color.Lerp(startColor, endColor, share);
        if (!ends)
            return;
        (time, active) = (0, false);
        Node.Active = false;
    }
}
