namespace Gridwise.Puzzles.Framework;

/// <summary>A graphic that paints many parts as one, and anew for as long as any of them moves.</summary>
public abstract class BoardGraphic<TPart> : Graphic where TPart : IBoardPart
{
    protected TPart[] Parts { get; set; } = [];

    protected override void OnFrame()
    {
        var changed = false;
        foreach (var part in Parts) changed |= part.Step(Clock.FrameTime);
        if (changed) Repaint();
    }
}
