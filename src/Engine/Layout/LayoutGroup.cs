using System.Numerics;

namespace Gridwise.Engine;

/// <summary>The base class of components that arrange their object's children.
/// The layout calls four steps in this order: measure widths, assign widths, measure heights, assign heights.</summary>
public abstract class LayoutGroup : Component
{
    private readonly List<Node> items = [];
    private Padding padding;
    private Align align;
    private SizeRequest width;
    private SizeRequest height;

    public Padding Padding
    {
        get => padding;
        set => Set(ref padding, value);
    }

    /// <summary>The alignment of the children, if they don't fill the group.</summary>
    public Align Align
    {
        get => align;
        set => Set(ref align, value);
    }

    /// <summary>The children that the group arranges, in order.</summary>
    protected IReadOnlyList<Node> Items => items;

    /// <summary>Measures the group's minimum and preferred width, and passes them to <see cref="Report"/>.</summary>
    protected internal virtual void MeasureWidth() => CollectItems();

    /// <summary>Like <see cref="MeasureWidth"/>, for the height. All widths are final at this point.</summary>
    protected internal abstract void MeasureHeight();

    protected internal abstract void ArrangeAcross();

    protected internal abstract void ArrangeDown();

    internal SizeRequest RequestFor(LayoutAxis axis) => axis == LayoutAxis.Horizontal ? width : height;

    protected internal override void OnEnabled() => LayoutSystem.Changed(Node);

    protected void CollectItems()
    {
        items.Clear();
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (child.Active && child.Get<LayoutItem>() is not { Enabled: true, Ignored: true })
                items.Add(child);
        }
    }

    protected void Report(LayoutAxis axis, SizeRequest wish)
    {
        if (axis == LayoutAxis.Horizontal)
            width = wish;
        else
            height = wish;
    }

    /// <summary>The distance from the left or top edge to the first child, if all children together need this length.</summary>
    protected float StartOffset(LayoutAxis axis, float needed)
    {
        var along = (int)axis;
        var spare = Rect.Size[along] - needed - (axis == LayoutAxis.Horizontal ? padding.Horizontal : padding.Vertical);
        var side = (axis == LayoutAxis.Horizontal ? (int)align % 3 : (int)align / 3) * 0.5f;
        return (axis == LayoutAxis.Horizontal ? padding.Left : padding.Top) + spare * side;
    }

    /// <summary>Places a child on one axis by its distance from the left or top edge, and optionally resizes it.
    /// The child's scale is ignored, so that a short animation of it doesn't move the others.</summary>
    protected static void PlaceItem(Node child, LayoutAxis axis, float offset, float? size = null)
    {
        var rect = child.Rect;
        var along = (int)axis;
        var corner = axis == LayoutAxis.Horizontal ? 0f : 1f;
        if (rect.AnchorMin[along] != corner || rect.AnchorMax[along] != corner)
        {
            // Keep the size while both anchors are moved to one point.
            var was = rect.Size;
            rect.AnchorMin = With(rect.AnchorMin, along, corner);
            rect.AnchorMax = With(rect.AnchorMax, along, corner);
            rect.SizeOffset = With(rect.SizeOffset, along, was[along]);
        }
        if (size is { } given)
            rect.SizeOffset = With(rect.SizeOffset, along, given);
        var length = rect.SizeOffset[along];
        var pivot = rect.Pivot[along];
        var place = axis == LayoutAxis.Horizontal ? offset + length * pivot : -offset - length * (1 - pivot);
        rect.AnchoredPosition = With(rect.AnchoredPosition, along, place);
    }

    /// <summary>Stores a new setting, and has the group arranged again.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        LayoutSystem.Changed(Node);
    }

    private protected override void OnSwitched() => LayoutSystem.Changed(Node);

    private static Vector2 With(Vector2 vector, int along, float value)
    {
        vector[along] = value;
        return vector;
    }
}
