using System.Numerics;

namespace Gridwise.Games.Framework;

/// <summary>Tells a board that paints its own cells where it was touched. Points are measured from its top left corner, y downwards.</summary>
public sealed class BoardTouch : Component, IPointerDown, IPointerUp, IPointerClick, IBeginDrag, IDrag, IAnyButton
{
    private const float HoldTime = 0.5f;

    private Vector2 point;

    /// <summary>A finger comes down. It is told at once, also when it turns out to be the first of two taps or a long press.</summary>
    public event Action<Vector2>? Tapped;

    /// <summary>The second tap of two in quick succession.</summary>
    public event Action<Vector2>? DoubleTapped;

    /// <summary>Held for a while, or pressed with the right button.</summary>
    public event Action<Vector2>? LongPressed;

    /// <summary>The finger moves on with the board in its grip.</summary>
    public event Action<PointerEvent>? Dragged;

    /// <summary>The finger is lifted, wherever it is by now.</summary>
    public event Action? Released;

    public void OnPointerDown(PointerEvent pointer)
    {
        point = PointOf(pointer);
        if (pointer.Button != PointerButton.Left)
        {
            if (pointer.Button == PointerButton.Right) LongPressed?.Invoke(point);
            return;
        }
        if (pointer.ClickCount % 2 == 0) DoubleTapped?.Invoke(point);
        else
        {
            Tapped?.Invoke(point);
            CallLater(Hold, HoldTime);
        }
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        StopTimer(Hold);
        if (pointer.Button == PointerButton.Left) Released?.Invoke();
    }

    /// <summary>A press on the board is no click on what lies around it.</summary>
    public void OnPointerClick(PointerEvent pointer) { }

    public void OnBeginDrag(PointerEvent pointer) => StopTimer(Hold);

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Left) Dragged?.Invoke(pointer);
    }

    /// <summary>Where on the board a pointer is.</summary>
    public Vector2 PointOf(PointerEvent pointer) => Rect.ToDrawing(pointer.Position);

    private void Hold() => LongPressed?.Invoke(point);
}
