namespace Gridwise.Games.Framework;

/// <summary>Follows one pointer at a time over a board, from its press to its end, wherever it goes.</summary>
public sealed class TouchBox : Component, IPointerDown, IPotentialDrag, IBeginDrag, IDrag, IPointerUp, IPointerClick, IAnyButton
{
    private const float HoldTime = 0.5f;

    /// <summary>A finger that is held trembles by so much.</summary>
    private const float Tremble = 16;

    private PointerEvent? followed;
    private bool still;

    /// <summary>Whether the right button draws as the left one does. If not, its click is a long press, and its drag moves the view above a zoomed board.</summary>
    public bool RightDraws { get; init; }

    /// <summary>Told at once, also when it turns out to be the first of two taps or a long press.</summary>
    public event Action<TouchData>? onTouchBegan;

    public event Action<TouchData>? onTouchMoved;

    /// <summary>Let go, wherever it is by now.</summary>
    public event Action<TouchData>? onTouchEnded;

    /// <summary>Taken away: by a second finger that zooms, by a board that is put away. What it was drawing doesn't count.</summary>
    public event Action<TouchData>? onTouchAborted;

    /// <summary>Held in place for a while, or clicked with the right button. The touch goes on.</summary>
    public event Action<TouchData>? onTouchHeld;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (followed is not null)
        {
            if (followed.Id != pointer.Id) Abort();
            return;
        }
        if (pointer.Button == PointerButton.Middle || pointer.Button == PointerButton.Right && !RightDraws) return;
        (followed, still) = (pointer, true);
        CallLater(Hold, HoldTime);
        onTouchBegan?.Invoke(DataOf(pointer));
    }

    /// <summary>A stroke follows at once, not only once the press has travelled.</summary>
    public void OnPotentialDrag(PointerEvent pointer)
    {
        if (pointer == followed) pointer.DragThreshold = 0;
    }

    public void OnBeginDrag(PointerEvent pointer) => pointer.Passed = pointer != followed;

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer != followed) return;
        if (still && System.Numerics.Vector2.Distance(pointer.Position, pointer.PressPosition) > Tremble) Settle();
        onTouchMoved?.Invoke(DataOf(pointer));
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer != followed) return;
        Settle();
        followed = null;
        onTouchEnded?.Invoke(DataOf(pointer));
    }

    /// <summary>A press on the board is no click on what lies around it.</summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Right && !RightDraws) onTouchHeld?.Invoke(DataOf(pointer));
    }

    protected override void OnDisabled() => Abort();

    protected override void OnFocusChanged(bool focused)
    {
        if (!focused) Abort();
    }

    private void Abort()
    {
        if (followed is not { } pointer) return;
        Settle();
        followed = null;
        onTouchAborted?.Invoke(DataOf(pointer));
    }

    private void Hold()
    {
        still = false;
        if (followed is { } pointer) onTouchHeld?.Invoke(DataOf(pointer));
    }

    private void Settle()
    {
        still = false;
        StopTimer(Hold);
    }

    private TouchData DataOf(PointerEvent pointer) =>
        new(pointer.Position, Rect.ToDrawing(pointer.Position), pointer.Under, pointer.ClickCount % 2 == 0 ? 2 : 1, pointer.Button, pointer.IsFinger);
}
