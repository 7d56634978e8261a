using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Animates the spacing of the object's layout group. For a row or column, only the component along its axis counts.</summary>
public sealed class cwAnimateLayoutSpacing : cwAnimate
{
    public Vector2 startSize { get; set; }
    public Vector2 endSize { get; set; }

    public override void setDelta(float delta)
    {
        var spacing = Vector2.Lerp(startSize, endSize, computeDeltaOffset(delta));
        if (Get<LineGroup>() is { } line)
            line.Spacing = line is HorizontalGroup ? spacing.X : spacing.Y;
        else if (Get<GridGroup>() is { } grid)
            grid.Spacing = spacing;
    }
}
