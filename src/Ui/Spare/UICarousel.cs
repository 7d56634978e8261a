using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Shows one item of a list in front and its neighbours beside it.
/// Dragging brings a neighbour to the front; after a short drag, it springs back.</summary>
public class UICarousel<ELEMENT_TYPE, DATA_TYPE> : Component, IBeginDrag, IDrag, IEndDrag
    where ELEMENT_TYPE : UICarouselElement<DATA_TYPE>
{
    private IReadOnlyList<DATA_TYPE> dataList = [];
    private ELEMENT_TYPE front = null!;
    private ELEMENT_TYPE upper = null!;
    private ELEMENT_TYPE lower = null!;
    private ELEMENT_TYPE back = null!;
    private Vector2 dragStart;
    private float dragT;
    private float dragDirection;
    private bool dragging;

    /// <summary>Creates one of the four cards; set by the scene.</summary>
    public Func<Node, ELEMENT_TYPE> elementTemplate { get; set; } = null!;

    public LayoutAxis orientation { get; set; } = LayoutAxis.Vertical;

    /// <summary>The positions and rotations of the next and the previous card, relative to the centre.</summary>
    public Vector2 incLocator { get; set; }
    public Vector2 decLocator { get; set; }
    public float incRotation { get; set; }
    public float decRotation { get; set; }

    /// <summary>The opacity and scale of the neighbours at rest.</summary>
    public float minAlpha { get; set; } = 0.25f;
    public float minScale { get; set; } = 0.9f;

    /// <summary>The length of a full drag, as a fraction of the canvas.</summary>
    public float dragFactor { get; set; } = 0.25f;

    /// <summary>The fraction of a full drag from which the neighbour comes to the front, and the one from which the card behind appears.</summary>
    public float dragThreshold { get; set; } = 0.95f;
    public float dragDeadzone { get; set; } = 0.25f;

    /// <summary>The speed of springing back, in full drags per second.</summary>
    public float springBackSpeed { get; set; } = 5;

    public int currentIndex { get; private set; }

    public ELEMENT_TYPE frontElement => front;

    /// <summary>Sets the list, and shows its first item in front.</summary>
    public void Init(IEnumerable<DATA_TYPE> data)
    {
        dataList = [.. data];
        currentIndex = 0;
        front ??= elementTemplate(Node);
        upper ??= elementTemplate(Node);
        lower ??= elementTemplate(Node);
        back ??= elementTemplate(Node);
        Refresh();
    }

    public void GotoIndex(int index)
    {
        currentIndex = Math.Clamp(index, 0, Math.Max(0, dataList.Count - 1));
        Refresh();
    }

    /// <summary>Puts all four cards at their resting positions.</summary>
    public void Refresh()
    {
        dragT = 0;
        Show(front, currentIndex);
        Show(upper, currentIndex + 1);
        Show(lower, currentIndex - 1);
        back.Node.Active = false;
        back.Node.ToBack();
        front.Node.ToFront();
        front.Stand(default, 0, 1, 1);
        upper.Stand(incLocator, incRotation, minScale, minAlpha);
        lower.Stand(decLocator, decRotation, minScale, minAlpha);
        TellAll();
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        dragStart = pointer.Position;
        dragging = true;
    }

    public void OnDrag(PointerEvent pointer)
    {
        var way = (pointer.Position - dragStart)[(int)orientation];
        var whole = dragFactor * (orientation == LayoutAxis.Horizontal ? World.Width : World.Height);
        dragT = Math.Clamp(Math.Abs(way) / whole, 0, 1);
        dragDirection = way > 0 ? 1 : -1;
        Animate();
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        dragging = false;
        if (dragT <= dragThreshold)
            return;
        var next = currentIndex - (int)dragDirection;
        if (next >= 0 && next < dataList.Count)
        {
            currentIndex = next;
            if (dragDirection > 0)
                (front, upper, lower, back) = (lower, front, back, upper);
            else
                (front, upper, lower, back) = (upper, back, front, lower);
        }
        Refresh();
    }

    protected override void OnFrame()
    {
        if (dragging || dragT <= 0)
            return;
        dragT -= springBackSpeed * Clock.FrameTime;
        if (dragT > 0)
            Animate();
        else
            Refresh();
    }

    private void Animate()
    {
        var isBack = dragDirection > 0;
        var (coming, going) = isBack ? (lower, upper) : (upper, lower);
        var (from, fromAngle) = isBack ? (decLocator, decRotation) : (incLocator, incRotation);
        var (to, toAngle) = isBack ? (incLocator, incRotation) : (decLocator, decRotation);
        coming.Stand(Vector2.Lerp(from, default, dragT), fromAngle * (1 - dragT), float.Lerp(minScale, 1, dragT), float.Lerp(minAlpha, 1, dragT));
        front.Stand(Vector2.Lerp(default, to, dragT), toAngle * dragT, float.Lerp(1, minScale, dragT), float.Lerp(1, minAlpha, dragT));
        going.Stand(to, toAngle, minScale, minAlpha * (1 - Math.Clamp(2 * dragT, 0, 1)));
        if (dragT < dragDeadzone)
            back.Node.Active = false;
        else
            Show(back, currentIndex - 2 * (int)dragDirection);
        back.Stand(from, fromAngle, minScale, dragT * dragT * minAlpha);
        (dragT > dragThreshold && coming.Node.Active ? coming : front).Node.ToFront();
        TellAll();
    }

    private void Show(ELEMENT_TYPE element, int index)
    {
        element.Node.Active = index >= 0 && index < dataList.Count;
        if (element.Node.Active)
            element.SetData(dataList[index]);
    }

    private void TellAll()
    {
        Tell(front, UICarouselElementPosition.Front);
        Tell(upper, UICarouselElementPosition.Upper);
        Tell(lower, UICarouselElementPosition.Lower);
        Tell(back, UICarouselElementPosition.Back);

        void Tell(ELEMENT_TYPE element, UICarouselElementPosition position)
        {
            if (element.Node.Active)
                element.OnAnimate(position, dragDirection, dragT);
        }
    }
}
