using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Scales its object along a curve, once or repeatedly.
/// When it is turned off, the current pulse ends in the shorter direction, forwards or backwards.</summary>
public sealed class cwAutoPulseScale : Component
{
    /// <summary>The seconds from which on the end of a pulse is closer than its start.</summary>
    private const float Turning = 0.4f;

    private float time;
    private bool active;

    /// <summary>The scale at each fraction of a pulse.</summary>
    public Curve PulseScale { get; set; } = new(new(0, 1), new(1, 1.5f));

    public float PulseDuration { get; set; } = 1;

    public bool AutoLoop { get; set; } = true;

    public void Pulse(bool on)
    {
        active = on && PulseDuration > 0;
        if (!active)
            return;
        Node.Active = Enabled = true;
    }

    protected override void OnFrame()
    {
        if (active)
        {
            time += Clock.FrameTime;
            if (time >= PulseDuration)
            {
                active = AutoLoop;
                time = AutoLoop ? time % PulseDuration : 0;
            }
        }
        else if (time > 0)
        {
            time += (time < Turning ? -2 : 2) * Clock.FrameTime;
            if (time < 0 || time >= PulseDuration)
                time = 0;
        }
        else
            return;
        Rect.Scale = new Vector2(PulseScale.At(time / PulseDuration));
    }
}
