/*
 * Lays out the children in Items one after another along a fixed axis, and each on its own along
 * the other. Measure combines their requests into one for the group, then Arrange divides the
 * group's actual size among them. Both read children through RequestOf, so the give and expand
 * settings affect measuring and arranging alike. Place finally either sizes a child or only aligns
 * it in its slot.
 */
namespace Gridwise.Engine;

/// <summary>Arranges its children in one row or column.</summary>
public abstract class LineGroup : LayoutGroup
{
    private readonly LayoutAxis line;
    private float spacing;
    private bool givesWidth;
    private bool givesHeight;
    private bool expandsWidth;
    private bool expandsHeight;

    private protected LineGroup(LayoutAxis line) => this.line = line;

    public float Spacing
    {
        get => spacing;
        set => Set(ref spacing, value);
    }

    /// <summary>Whether the group sets its children's widths according to their requested sizes. If not, they keep their own.</summary>
    public bool GivesWidth
    {
        get => givesWidth;
        set => Set(ref givesWidth, value);
    }

    public bool GivesHeight
    {
        get => givesHeight;
        set => Set(ref givesHeight, value);
    }

    /// <summary>Whether the remaining width is divided evenly among all children. If not, only those that request a share get some.</summary>
    public bool ExpandsWidth
    {
        get => expandsWidth;
        set => Set(ref expandsWidth, value);
    }

    public bool ExpandsHeight
    {
        get => expandsHeight;
        set => Set(ref expandsHeight, value);
    }

    protected internal override void MeasureWidth()
    {
        base.MeasureWidth();
        Measure(LayoutAxis.Horizontal);
    }

    protected internal override void MeasureHeight() => Measure(LayoutAxis.Vertical);

    protected internal override void ArrangeAcross() => Arrange(LayoutAxis.Horizontal);

    protected internal override void ArrangeDown() => Arrange(LayoutAxis.Vertical);

    private bool Gives(LayoutAxis axis) => axis == LayoutAxis.Horizontal ? givesWidth : givesHeight;

    private bool Expands(LayoutAxis axis) => axis == LayoutAxis.Horizontal ? expandsWidth : expandsHeight;

    private float PaddingAlong(LayoutAxis axis) => axis == LayoutAxis.Horizontal ? Padding.Horizontal : Padding.Vertical;

    /// <summary>
    /// Gives the request after the group's settings are applied; measuring and arranging must both
    /// use it, or their sums would disagree.
    /// </summary>
    private SizeRequest RequestOf(Node child, LayoutAxis axis)
    {
        var wish = LayoutSystem.RequestOf(child, axis);
        // A child that keeps its size asks for exactly that size, so it can't shrink and its own
        // flexible share is dropped.
        if (!Gives(axis))
            wish = new SizeRequest(child.Rect.Size[(int)axis], child.Rect.Size[(int)axis], 0);
        // Raises a share to at least 1 but keeps a larger one, so a child asking for 3 still gets
        // three times as much as one asking for 0. This also widens the slot of a child that keeps
        // its size.
        return Expands(axis) ? wish with { Flexible = Math.Max(wish.Flexible, 1) } : wish;
    }

    private void Measure(LayoutAxis axis)
    {
        float minimum = 0;
        float preferred = 0;
        float flexible = 0;
        foreach (var child in Items)
        {
            var wish = RequestOf(child, axis);
            if (axis == line)
            {
                // Adds a gap per child, one too many, which is taken off after the loop.
                minimum += wish.Minimum + spacing;
                preferred += wish.Preferred + spacing;
                flexible += wish.Flexible;
            }
            else
            {
                minimum = Math.Max(minimum, wish.Minimum);
                preferred = Math.Max(preferred, wish.Preferred);
                flexible = Math.Max(flexible, wish.Flexible);
            }
        }
        var gap = axis == line && Items.Count > 0 ? spacing : 0;
        var around = PaddingAlong(axis);
        // The preferred sum can be below the minimum sum if a child prefers less than its minimum,
        // so it is raised here.
        Report(axis, new SizeRequest(minimum - gap + around, Math.Max(minimum, preferred) - gap + around, flexible));
    }

    private void Arrange(LayoutAxis axis)
    {
        var room = Rect.Size[(int)axis] - PaddingAlong(axis);
        if (axis != line)
        {
            foreach (var child in Items)
            {
                var wish = RequestOf(child, axis);
                // With a minimum of 20 and a preferred size of 50, a room of 100 gives 50, or 100
                // if flexible; a room of 10 gives 20 and the child overflows. The inner maximum
                // keeps Clamp from throwing when the bounds are reversed.
                var size = wish.Flexible > 0 ? Math.Max(room, wish.Minimum) : Math.Clamp(room, wish.Minimum, Math.Max(wish.Minimum, wish.Preferred));
                Place(child, axis, size, null);
            }
            return;
        }
        var asked = LayoutSum(axis);
        var spare = room - asked.Preferred;
        // Room left over per unit of flexibility: 60 spare units and a total of 3 give 20 each.
        var share = asked.Flexible > 0 && spare > 0 ? spare / asked.Flexible : 0;
        // If there isn't enough room, all children shrink by the same fraction between their preferred and their minimum size.
        var content = asked.Preferred > asked.Minimum ? Math.Clamp((room - asked.Minimum) / (asked.Preferred - asked.Minimum), 0, 1) : 1;
        var position = StartOffset(axis, share > 0 ? room : asked.Minimum + (asked.Preferred - asked.Minimum) * content);
        foreach (var child in Items)
        {
            var wish = RequestOf(child, axis);
            // Two children from 20 to 60 with spacing 10 ask for 50 to 130. A room of 90 makes the
            // fraction 0.5, so each gets 40, and 40 + 10 + 40 fills it.
            var size = wish.Minimum + (wish.Preferred - wish.Minimum) * content + wish.Flexible * share;
            Place(child, axis, size, position);
            position += size + spacing;
        }
    }

    /// <summary>Sets the child's size if the group controls it. Otherwise aligns the child within the room that it has.</summary>
    private void Place(Node child, LayoutAxis axis, float size, float? position)
    {
        if (Gives(axis))
        {
            PlaceItem(child, axis, position ?? StartOffset(axis, size), size);
            return;
        }
        var own = child.Rect.Size[(int)axis];
        // Reads the alignment as a cell in a grid of three columns: 5 is column 2, row 1, so 1
        // across and 0.5 down. That is the fraction of the slot's free room placed before the
        // child.
        var side = (axis == LayoutAxis.Horizontal ? (int)Align % 3 : (int)Align / 3) * 0.5f;
        PlaceItem(child, axis, position is { } start ? start + (size - own) * side : StartOffset(axis, own));
    }

    /// <summary>
    /// Leaves out the padding, because Arrange has already subtracted it from the room.
    /// </summary>
    private SizeRequest LayoutSum(LayoutAxis axis)
    {
        // Gaps count fully in both sums, so they never shrink; the maximum avoids a negative gap
        // without children.
        var gaps = spacing * Math.Max(0, Items.Count - 1);
        var sum = new SizeRequest(gaps, gaps);
        foreach (var child in Items)
        {
            var wish = RequestOf(child, axis);
            sum = new SizeRequest(sum.Minimum + wish.Minimum, sum.Preferred + wish.Preferred, sum.Flexible + wish.Flexible);
        }
        return sum;
    }
}
