using System.Numerics;

namespace Gridwise.Ui.Motion;

/// <summary>Sways and swells its object for as long as it is enabled, or once when asked.</summary>
public sealed class cwAutoWobble : Component
{
    private Swing swing;

    /// <summary>How often it still goes there and back; null is for ever.</summary>
    private int? left;
    private bool? stopAtMax;

    /// <summary>In degrees; the same on both sides leaves the object's turn alone.</summary>
    public float leftAngle { get; set; } = -3;
    public float rightAngle { get; set; } = 3;

    /// <summary>The same sizes leave the object's size alone.</summary>
    public float smallScale { get; set; } = 1;
    public float largeScale { get; set; } = 1;

    /// <summary>Seconds from one side to the other.</summary>
    public float Duration { get; set; } = 1;

    /// <summary>Goes there and back once and rests; 0 keeps the duration.</summary>
    public void Wobble(float seconds = 0)
    {
        if (seconds > 0) Duration = seconds;
        Reset();
        (left, stopAtMax) = (1, null);
        Enabled = true;
    }

    /// <param name="times">Whoever was to see it has seen it then, and the computer can sleep. Null is for ever.</param>
    public void StartWobble(int? times = null)
    {
        (left, stopAtMax) = (times, null);
        Enabled = true;
    }

    /// <summary>Puts the object upright, at its own size.</summary>
    public void Reset()
    {
        swing = default;
        if (smallScale != largeScale) Rect.Scale = Vector2.One;
        if (leftAngle != rightAngle) Rect.Rotation = 0;
    }

    public void Stop()
    {
        Reset();
        Enabled = false;
    }

    /// <summary>Goes on to the left and small end, and stays there.</summary>
    public void StopAtMin() => stopAtMax = false;

    /// <summary>Goes on to the right and large end, and stays there.</summary>
    public void StopAtMax() => stopAtMax = true;

    public void RandomizeStart() => swing = Swing.Anywhere(World.Random, Duration);

    protected override void OnFrame()
    {
        var atEnd = swing.Step(Clock.FrameTime, Duration);
        if (atEnd && !swing.Back && --left == 0)
        {
            Stop();
            return;
        }
        // An end is reached when the way back from it begins.
        var stays = atEnd && stopAtMax == swing.Back;
        Show(stays ? swing.Back ? 1 : 0 : swing.At(Duration));
        if (stays) Enabled = false;
    }

    private void Show(float share)
    {
        if (smallScale != largeScale) Rect.Scale = new Vector2(float.Lerp(smallScale, largeScale, share));
        if (leftAngle != rightAngle) Rect.Rotation = float.Lerp(leftAngle, rightAngle, share);
    }
}
