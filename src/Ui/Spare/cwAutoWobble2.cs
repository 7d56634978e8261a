using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Sways and swells its object, each in its own time.</summary>
public sealed class cwAutoWobble2 : Component
{
    private const float SmoothTime = 0.2f;

    private Swing angle, scale;

    /// <summary>In degrees; the same on both sides leaves the object's turn alone.</summary>
    public float leftAngle { get; set; } = -3;
    public float rightAngle { get; set; } = 3;
    public float angleDuration { get; set; } = 1;

    /// <summary>The same sizes leave the object's size alone.</summary>
    public float smallScale { get; set; } = 1;
    public float largeScale { get; set; } = 1;
    public float scaleDuration { get; set; } = 1;

    /// <summary>Puts the object upright, at its own size, softly if asked. Disable it as well, or it goes on.</summary>
    public void Reset(bool smooth)
    {
        (angle, scale) = (default, default);
        StopRoutines();
        var (turned, swollen) = (Rect.Rotation, Rect.Scale);
        if (smooth) Run(Animations.Steps(SmoothTime, share => Show(float.Lerp(turned, 0, Curve.Ease(share)), Vector2.Lerp(swollen, Vector2.One, Curve.Ease(share)))));
        else Show(0, Vector2.One);
    }

    protected override void OnFrame()
    {
        angle.Step(Clock.FrameTime, angleDuration);
        scale.Step(Clock.FrameTime, scaleDuration);
        Show(leftAngle == rightAngle ? Rect.Rotation : float.Lerp(leftAngle, rightAngle, angle.At(angleDuration)),
            smallScale == largeScale ? Rect.Scale : new Vector2(float.Lerp(smallScale, largeScale, scale.At(scaleDuration))));
    }

    private void Show(float rotation, Vector2 size) => (Rect.Rotation, Rect.Scale) = (rotation, size);
}
