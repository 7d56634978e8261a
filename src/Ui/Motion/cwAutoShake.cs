using System.Numerics;

namespace Gridwise.Ui.Motion;

/// <summary>Shakes its object for some time when asked, and optionally at regular intervals.</summary>
public sealed class cwAutoShake : Component
{
    /// <summary>The seconds between two jerks, independent of the frame rate.</summary>
    private const float Jerk = 1 / 30f;

    private float left;
    private float waited;
    private float sinceJerk;

    public float leftAngle { get; set; } = -3;
    public float rightAngle { get; set; } = 3;
    public float smallScale { get; set; } = 1;
    public float largeScale { get; set; } = 1;
    public float defaultAngle { get; set; }
    public float defaultScale { get; set; } = 1;

    /// <summary>The seconds of each automatic shake and of the pauses in between. 0 for no automatic shaking.</summary>
    public float repeatShakeDuration { get; set; }
    public float repeatDelay { get; set; }

    private bool Repeats => repeatDelay > 0 && repeatShakeDuration > 0;

    public void Shake(float duration)
    {
        (left, sinceJerk) = (duration, Jerk);
        Enabled = true;
    }

    public void Stop()
    {
        Rest();
        Enabled = false;
    }

    protected override void OnFrame()
    {
        if (left > 0)
        {
            left -= Clock.FrameTime;
            if (left <= 0)
            {
                Rest();
                Enabled = Repeats;
                return;
            }
            sinceJerk += Clock.FrameTime;
            if (sinceJerk < Jerk)
                return;
            sinceJerk %= Jerk;
            shake(float.Lerp(leftAngle, rightAngle, World.Random.NextSingle()), float.Lerp(smallScale, largeScale, World.Random.NextSingle()));
        }
        else if (Repeats)
        {
            waited += Clock.FrameTime;
            if (waited >= repeatDelay)
                Shake(repeatShakeDuration);
        }
    }

    private void Rest()
    {
        left = waited = 0;
        shake(defaultAngle, defaultScale);
    }

    private void shake(float angle, float scale) => (Rect.Rotation, Rect.Scale) = (angle, new Vector2(scale));
}
