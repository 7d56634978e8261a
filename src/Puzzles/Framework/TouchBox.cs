using System.Numerics;

namespace Gridwise.Puzzles.Framework;

/// <summary>Follows one pointer on a board, from its press to its release, even if it leaves the board.</summary>
public sealed class TouchBox : Component, IPointerDown, IPotentialDrag, IBeginDrag, IDrag, IPointerUp, IPointerClick, IAnyButton
{
    private const float HoldTime = 0.5f;

    /// <summary>The distance that a finger can move while it still counts as held in place.</summary>
    private const float Tremble = 16;

    private PointerEvent? followed;

    /// <summary>Where the last touch was, if it was the first tap of two. Null if it was the second one, or a stroke.</summary>
    private int? firstTap;

    private int tapCount;

    /// <summary>Whether the right button draws like the left one.
    /// If not, its click counts as a long press, and dragging with it moves a zoomed board.</summary>
    public bool RightDraws { get; init; }

    /// <summary>Whether the touch that has started draws something. If not, dragging moves a zoomed board.</summary>
    public Func<bool> Draws { get; set; } = static () => true;

    /// <summary>Tells places apart, such as the cells of a board. Two quick presses only count as a double tap if they are in the same one.</summary>
    public Func<Vector2, int> PlaceAt { get; set; } = static _ => 0;

    /// <summary>Raised immediately, even if the touch later becomes a double tap or a long press.</summary>
    public event Action<TouchData>? onTouchBegan;

    public event Action<TouchData>? onTouchMoved;

    /// <summary>Raised when the pointer is released, wherever it is.</summary>
    public event Action<TouchData>? onTouchEnded;

    /// <summary>Raised if a second finger starts to zoom, the system takes the touch away, or the board is closed. What it has drawn doesn't count.</summary>
    public event Action<TouchData>? onTouchAborted;

    /// <summary>Raised when the pointer is held in place for a while, or after a click with the right button. The touch continues.</summary>
    public event Action<TouchData>? onTouchHeld;

    public void OnPointerDown(PointerEvent pointer)
    {
        // Only one pointer draws at a time.
        if (
            followed is not null
            || pointer.IsFinger
                && World.Input.Pointers.Any(other => other.IsFinger && other.Id != pointer.Id && other.IsHeld() && Rect.Contains(other.Position))
        )
            return;
        if (pointer.Button == PointerButton.Middle || pointer.Button == PointerButton.Right && !RightDraws)
            return;
        followed = pointer;
        var place = PlaceAt(Rect.ToDrawing(pointer.Position));
        tapCount = pointer.ClickCount > 1 && place == firstTap ? 2 : 1;
        firstTap = tapCount == 1 ? place : null;
        CallLater(Hold, HoldTime);
        onTouchBegan?.Invoke(DataOf(pointer));
    }

    /// <summary>A stroke follows the pointer immediately, without a minimum distance.</summary>
    public void OnPotentialDrag(PointerEvent pointer)
    {
        if (pointer == followed && Draws())
            pointer.DragThreshold = 0;
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (pointer != followed)
            pointer.Passed = true;
        else if (!Draws())
        {
            Travel();
            pointer.Passed = true;
        }
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer != followed)
            return;
        if (Vector2.Distance(pointer.Position, pointer.PressPosition) > Tremble)
            Travel();
        onTouchMoved?.Invoke(DataOf(pointer));
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer != followed)
            return;
        // The system has taken the touch, or the scroll view the drag.
        if (pointer.Lost || pointer.Dragged is { } taker && taker != Node)
        {
            Abort();
            return;
        }
        StopTimer(Hold);
        followed = null;
        onTouchEnded?.Invoke(DataOf(pointer));
    }

    /// <summary>Implemented so that a click on the board doesn't reach the objects behind it.</summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Right && !RightDraws)
            onTouchHeld?.Invoke(DataOf(pointer));
    }

    protected override void OnDisabled() => Abort();

    protected override void OnFocusChanged(bool focused)
    {
        if (!focused)
            Abort();
    }

    /// <summary>Cancels the touch, for example when two fingers start to zoom.</summary>
    public void Abort()
    {
        if (followed is not { } pointer)
            return;
        StopTimer(Hold);
        followed = null;
        onTouchAborted?.Invoke(DataOf(pointer));
    }

    private void Hold()
    {
        if (followed is { } pointer)
            onTouchHeld?.Invoke(DataOf(pointer));
    }

    /// <summary>The touch has moved, so it is neither held in place nor the first of two taps.</summary>
    private void Travel()
    {
        StopTimer(Hold);
        firstTap = null;
    }

    private TouchData DataOf(PointerEvent pointer)
    {
        var (place, start) = (Rect.ToDrawing(pointer.Position), Rect.ToDrawing(pointer.PressPosition));
        return new(pointer.Position, place, start, pointer.Under, tapCount, pointer.Button, pointer.IsFinger);
    }
}
