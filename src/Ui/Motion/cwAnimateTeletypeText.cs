using System.Numerics;

namespace Gridwise.Ui.Motion;

/// <summary>Shows the object's text letter by letter, optionally with a pen that follows.</summary>
public sealed class cwAnimateTeletypeText : cwAnimate
{
    /// <summary>How fast the pen follows: roughly, the multiple of its distance that it moves per second. It is faster up and down.</summary>
    private static readonly Vector2 PenSpeed = new(22.5f, 32.3f);

    private Vector2 target;
    private bool moving;

    /// <summary>The pen, a child of the text's object. Its pivot is the tip.</summary>
    public Node? AttachedPen { get; set; }

    /// <summary>Where the pen is while it isn't writing, relative to the text's pivot.</summary>
    public Vector2 PenOffScreenPosition { get; set; }

    public override void setDelta(float delta)
    {
        if (Get<Text>() is not { Value.Length: > 0 } text)
            return;
        var share = Math.Clamp(computeDeltaOffset(delta), 0, 1);
        var count = text.CharacterCount;
        var written = (int)(share * count + 0.5f);
        text.VisibleCharacters = written;
        if (AttachedPen is null)
            return;
        if (share >= 1)
            target = PenOffScreenPosition;
        else if (written < count)
            target = text.Character(written).Centre;
        moving = true;
    }

    /// <summary>Hides the pen immediately.</summary>
    public void SetPenOffScreen()
    {
        if (AttachedPen is null)
            return;
        AttachedPen.Rect.LocalPosition = target = PenOffScreenPosition;
        AttachedPen.Active = moving = false;
    }

    protected override void OnFrame()
    {
        if (!moving || AttachedPen is null)
            return;
        AttachedPen.Active = true;
        var place = Vector2.Lerp(AttachedPen.Rect.LocalPosition, target, Vector2.One - Vector2.Exp(-PenSpeed * Clock.FrameTime));
        moving = Vector2.DistanceSquared(place, target) > 0.01f;
        AttachedPen.Rect.LocalPosition = moving ? place : target;
    }
}
