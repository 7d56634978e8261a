using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Rotates and scales its object back and forth, each with its own duration.</summary>
public sealed class cwAutoWobble2 : Component
{
    private const float SmoothTime = 0.2f;

    private Swing angle;
    private Swing scale;

    /// <summary>The angles in degrees. If both are the same, the object isn't rotated.</summary>
    public float leftAngle { get; set; } = -3;
    public float rightAngle { get; set; } = 3;
    public float angleDuration { get; set; } = 1;

    /// <summary>The scales. If both are the same, the object isn't scaled.</summary>
    public float smallScale { get; set; } = 1;
    public float largeScale { get; set; } = 1;
    public float scaleDuration { get; set; } = 1;

    /// <summary>Restores the object's normal rotation and scale, optionally with an animation. Disable the component, too, as otherwise it continues.</summary>
    public void Reset(bool smooth)
    {
        (angle, scale) = (default, default);
        StopRoutines();
        var (turned, swollen) = (Rect.Rotation, Rect.Scale);
        if (smooth)
            Run(Animations.Steps(SmoothTime, share => Show(float.Lerp(turned, 0, Curve.Ease(share)), Vector2.Lerp(swollen, Vector2.One, Curve.Ease(share)))));
        else
            Show(0, Vector2.One);
    }

    protected override void OnFrame()
    {
        angle.Step(Clock.FrameTime, angleDuration);
        scale.Step(Clock.FrameTime, scaleDuration);
        Show(
            leftAngle == rightAngle ? Rect.Rotation : float.Lerp(leftAngle, rightAngle, angle.At(angleDuration)),
            smallScale == largeScale ? Rect.Scale : new Vector2(float.Lerp(smallScale, largeScale, scale.At(scaleDuration)))
        );
    }

    private void Show(float rotation, Vector2 size) => (Rect.Rotation, Rect.Scale) = (rotation, size);
}
