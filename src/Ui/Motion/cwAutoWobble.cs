using System.Numerics;

namespace Gridwise.Ui.Motion;

/// <summary>Rotates and scales its object back and forth, either continuously or a limited number of times.</summary>
public sealed class cwAutoWobble : Component
{
    private Swing swing;

    /// <summary>The remaining number of repetitions. Null for no limit.</summary>
    private int? left;
    private bool? stopAtMax;

    /// <summary>The angles in degrees. If both are the same, the object isn't rotated.</summary>
    public float leftAngle { get; set; } = -3;
    public float rightAngle { get; set; } = 3;

    /// <summary>The scales. If both are the same, the object isn't scaled.</summary>
    public float smallScale { get; set; } = 1;
    public float largeScale { get; set; } = 1;

    /// <summary>The seconds from one end to the other.</summary>
    public float Duration { get; set; } = 1;

    /// <summary>Moves back and forth once. A duration of 0 keeps the previous one.</summary>
    public void Wobble(float seconds = 0)
    {
        if (seconds > 0)
            Duration = seconds;
        Reset();
        (left, stopAtMax) = (1, null);
        Enabled = true;
    }

    /// <param name="times">The number of repetitions. With a limit, the computer can rest once the player has noticed the object. Null for no limit.</param>
    public void StartWobble(int? times = null)
    {
        (left, stopAtMax) = (times, null);
        Enabled = true;
    }

    /// <summary>Restores the object's normal rotation and scale.</summary>
    public void Reset()
    {
        swing = default;
        if (smallScale != largeScale)
            Rect.Scale = Vector2.One;
        if (leftAngle != rightAngle)
            Rect.Rotation = 0;
    }

    public void Stop()
    {
        Reset();
        Enabled = false;
    }

    /// <summary>Continues to the left angle and small scale, and stops there.</summary>
    public void StopAtMin() => stopAtMax = false;

    /// <summary>Continues to the right angle and large scale, and stops there.</summary>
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
        // The swing has just changed its direction, so compare the new one.
        var stays = atEnd && stopAtMax == swing.Back;
        Show(
            stays
                ? swing.Back
                    ? 1
                    : 0
                : swing.At(Duration)
        );
        if (stays)
            Enabled = false;
    }

    private void Show(float share)
    {
        if (smallScale != largeScale)
            Rect.Scale = new Vector2(float.Lerp(smallScale, largeScale, share));
        if (leftAngle != rightAngle)
            Rect.Rotation = float.Lerp(leftAngle, rightAngle, share);
    }
}
