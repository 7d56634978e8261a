using System.Numerics;

namespace Gridwise.Games.Framework;

/// <summary>Tells a board that paints its own cells where it was touched. Points are measured from its top left corner, y downwards.</summary>
public sealed class BoardTouch : Component, IPointerDown, IPointerUp, IAnyButton
{
    private const float HoldTime = 0.5f;

    private Vector2 point;

    /// <summary>A finger comes down. It is told at once, also when it turns out to be the first of two taps or a long press.</summary>
    public event Action<Vector2>? Tapped;

    /// <summary>The second tap of two in quick succession.</summary>
    public event Action<Vector2>? DoubleTapped;

    /// <summary>Held for a while, or pressed with the right button.</summary>
    public event Action<Vector2>? LongPressed;

    public void OnPointerDown(PointerEvent pointer)
    {
        var local = Rect.FromCanvas(pointer.Position);
        point = new Vector2(local.X - Rect.LocalMin.X, Rect.LocalMax.Y - local.Y);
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

    public void OnPointerUp(PointerEvent pointer) => StopTimer(Hold);

    private void Hold() => LongPressed?.Invoke(point);
}
