namespace Gridwise.Puzzles.Framework;

/// <summary>A graphic that paints many animated parts. It is repainted while any of them is moving.</summary>
public abstract class BoardGraphic<TPart> : Graphic
    where TPart : IBoardPart
{
    protected TPart[] Parts { get; set; } = [];

    protected override void OnFrame()
    {
        var changed = false;
        foreach (var part in Parts)
            changed |= part.Step(Clock.FrameTime);
        if (changed)
            Repaint();
    }
}
