using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Scales its object's width and height back and forth, each with its own duration.</summary>
public sealed class cwAutoWobbleSize : Component
{
    private Swing width;
    private Swing height;

    public float smallScaleWidth { get; set; } = 1;
    public float largeScaleWidth { get; set; } = 1;
    public float scaleDurationWidth { get; set; } = 1;
    public float smallScaleHeight { get; set; } = 1;
    public float largeScaleHeight { get; set; } = 1;
    public float scaleDurationHeight { get; set; } = 1;

    /// <summary>Restores the object's normal scale, optionally with an animation. Disable the component, too, as otherwise it continues.</summary>
    public void Reset(bool smooth)
    {
        (width, height) = (default, default);
        StopRoutines();
        if (smooth)
            Run(Animations.Scale(Rect, Vector2.One));
        else
            Rect.Scale = Vector2.One;
    }

    protected override void OnFrame()
    {
        width.Step(Clock.FrameTime, scaleDurationWidth);
        height.Step(Clock.FrameTime, scaleDurationHeight);
        Rect.Scale = new Vector2(
            float.Lerp(smallScaleWidth, largeScaleWidth, width.At(scaleDurationWidth)),
            float.Lerp(smallScaleHeight, largeScaleHeight, height.At(scaleDurationHeight))
        );
    }
}
