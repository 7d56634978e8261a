using System.Numerics;

namespace Gridwise.Puzzles.Framework;

/// <summary>Follows one pointer at a time over a board, from its press to its end, wherever it goes.</summary>
public sealed class TouchBox : Component, IPointerDown, IPotentialDrag, IBeginDrag, IDrag, IPointerUp, IPointerClick, IAnyButton
{
    private const float HoldTime = 0.5f;

    /// <summary>A finger that is held trembles by so much.</summary>
    private const float Tremble = 16;

    private PointerEvent? followed;

    /// <summary>The clicks that had followed on each other at the last stroke. A press after it is a first tap again, however quick.</summary>
    private int clicksAtStroke;

    private int tapCount;

    /// <summary>Whether the right button draws as the left one does. If not, its click is a long press, and its drag moves the view above a zoomed board.</summary>
    public bool RightDraws { get; init; }

    /// <summary>Whether the touch that has begun draws anything. If not, its drag moves the view above a zoomed board.</summary>
    public Func<bool> Draws { get; set; } = static () => true;

    /// <summary>Told at once, also when it turns out to be the first of two taps or a long press.</summary>
    public event Action<TouchData>? onTouchBegan;

    public event Action<TouchData>? onTouchMoved;

    /// <summary>Let go, wherever it is by now.</summary>
    public event Action<TouchData>? onTouchEnded;

    /// <summary>The touch was cancelled, by a second finger that zooms or because the board was put away. What it has drawn doesn't count.</summary>
    public event Action<TouchData>? onTouchAborted;

    /// <summary>Held in place for a while, or clicked with the right button. The touch goes on.</summary>
    public event Action<TouchData>? onTouchHeld;

    public void OnPointerDown(PointerEvent pointer)
    {
        // Two fingers zoom, whatever the first one does.
        if (followed is not null || pointer.IsFinger && World.Input.Pointers.Any(other => other.IsFinger && other.Id != pointer.Id && other.IsHeld() && Rect.Contains(other.Position)))
        {
            if (followed?.Id != pointer.Id) Abort();
            return;
        }
        if (pointer.Button == PointerButton.Middle || pointer.Button == PointerButton.Right && !RightDraws) return;
        followed = pointer;
        if (pointer.ClickCount <= clicksAtStroke) clicksAtStroke = 0;
        tapCount = (pointer.ClickCount - clicksAtStroke) % 2 == 0 ? 2 : 1;
        CallLater(Hold, HoldTime);
        onTouchBegan?.Invoke(DataOf(pointer));
    }

    /// <summary>A stroke follows at once, not only once the press has travelled.</summary>
    public void OnPotentialDrag(PointerEvent pointer)
    {
        if (pointer == followed && Draws()) pointer.DragThreshold = 0;
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (pointer != followed) pointer.Passed = true;
        else if (!Draws())
        {
            Travel(pointer);
            pointer.Passed = true;
        }
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer != followed) return;
        if (pointer.ClickCount != clicksAtStroke && Vector2.Distance(pointer.Position, pointer.PressPosition) > Tremble) Travel(pointer);
        onTouchMoved?.Invoke(DataOf(pointer));
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer != followed) return;
        // The view has taken it.
        if (pointer.Dragged is { } taker && taker != Node)
        {
            Abort();
            return;
        }
        StopTimer(Hold);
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
        StopTimer(Hold);
        followed = null;
        onTouchAborted?.Invoke(DataOf(pointer));
    }

    private void Hold()
    {
        if (followed is { } pointer) onTouchHeld?.Invoke(DataOf(pointer));
    }

    /// <summary>The touch is a stroke: neither held in place nor the first of two taps.</summary>
    private void Travel(PointerEvent pointer)
    {
        StopTimer(Hold);
        clicksAtStroke = pointer.ClickCount;
    }

    private TouchData DataOf(PointerEvent pointer) =>
        new(pointer.Position, Rect.ToDrawing(pointer.Position), pointer.Under, tapCount, pointer.Button, pointer.IsFinger);
}
