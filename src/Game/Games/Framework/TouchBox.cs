using System.Numerics;

namespace Gridwise.Games.Framework;

/// <summary>Follows one pointer at a time over a board, from its press to its end, wherever it goes. Points are in canvas units.</summary>
public sealed class TouchBox : Component, IPointerDown, IPotentialDrag, IDrag, IPointerUp, IAnyButton
{
    private PointerEvent? followed;

    /// <summary>A press, with the left or the right button.</summary>
    public event Action<Vector2, PointerButton>? TouchBegan;

    public event Action<Vector2>? TouchMoved;

    /// <summary>Let go, or taken away.</summary>
    public event Action? TouchEnded;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (followed is not null || pointer.Button == PointerButton.Middle) return;
        followed = pointer;
        TouchBegan?.Invoke(pointer.Position, pointer.Button);
    }

    /// <summary>A stroke follows at once, not only once the press has travelled.</summary>
    public void OnPotentialDrag(PointerEvent pointer) => pointer.DragThreshold = 0;

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer == followed) TouchMoved?.Invoke(pointer.Position);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer == followed) End();
    }

    protected override void OnDisabled() => End();

    private void End()
    {
        if (followed is null) return;
        followed = null;
        TouchEnded?.Invoke();
    }
}
