using System.Numerics;

namespace Gridwise.Engine;

/// <summary>The base of what arranges its object's children. The layout runs its four steps in order: ask for widths, give widths, ask for heights, give heights.</summary>
public abstract class LayoutGroup : Component
{
    private readonly List<Node> items = [];
    private Padding padding;
    private Align align;
    private LayoutWish width, height;

    public Padding Padding { get => padding; set => Set(ref padding, value); }

    /// <summary>Where the children stand in the room they leave free.</summary>
    public Align Align { get => align; set => Set(ref align, value); }

    /// <summary>The children that have a place in the group, in order.</summary>
    protected IReadOnlyList<Node> Items => items;

    /// <summary>Finds out and reports, with <see cref="Report"/>, how wide the group must and would like to be.</summary>
    protected internal virtual void MeasureWidth() => CollectItems();

    /// <summary>As <see cref="MeasureWidth"/>; the widths are settled by now.</summary>
    protected internal abstract void MeasureHeight();

    protected internal abstract void ArrangeAcross();

    protected internal abstract void ArrangeDown();

    internal LayoutWish WishFor(LayoutAxis axis) => axis == LayoutAxis.Horizontal ? width : height;

    protected internal override void OnEnabled() => LayoutSystem.Changed(Node);

    protected void CollectItems()
    {
        items.Clear();
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (child.Active && child.Get<LayoutItem>() is not { Enabled: true, Ignored: true }) items.Add(child);
        }
    }

    protected void Report(LayoutAxis axis, LayoutWish wish)
    {
        if (axis == LayoutAxis.Horizontal) width = wish;
        else height = wish;
    }

    /// <summary>How far from the left or top edge the first child starts, when all of them need so much room.</summary>
    protected float StartOffset(LayoutAxis axis, float needed)
    {
        var along = (int)axis;
        var spare = Rect.Size[along] - needed - (axis == LayoutAxis.Horizontal ? padding.Horizontal : padding.Vertical);
        var side = (axis == LayoutAxis.Horizontal ? (int)align % 3 : (int)align / 3) * 0.5f;
        return (axis == LayoutAxis.Horizontal ? padding.Left : padding.Top) + spare * side;
    }

    /// <summary>Places a child along one axis, measured from the left or top edge, and gives it a size if there is one. Its scale changes nothing: what swells for a moment stays in its place.</summary>
    protected static void PlaceItem(Node child, LayoutAxis axis, float offset, float? size = null)
    {
        var rect = child.Rect;
        var along = (int)axis;
        var corner = axis == LayoutAxis.Horizontal ? 0f : 1f;
        if (rect.AnchorMin[along] != corner || rect.AnchorMax[along] != corner)
        {
            // The size is kept while the anchors come together.
            var was = rect.Size;
            rect.AnchorMin = With(rect.AnchorMin, along, corner);
            rect.AnchorMax = With(rect.AnchorMax, along, corner);
            rect.SizeOffset = With(rect.SizeOffset, along, was[along]);
        }
        if (size is { } given) rect.SizeOffset = With(rect.SizeOffset, along, given);
        var length = rect.SizeOffset[along];
        var pivot = rect.Pivot[along];
        var place = axis == LayoutAxis.Horizontal ? offset + length * pivot : -offset - length * (1 - pivot);
        rect.AnchoredPosition = With(rect.AnchoredPosition, along, place);
    }

    /// <summary>Stores a setting and has the group arranged anew if it is new.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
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
