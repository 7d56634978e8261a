using System.Numerics;

namespace Gridwise.Ui;

/// <summary>A view of a board. The wheel or two fingers zoom it around the pointer.
/// Dragging with the right or middle button moves it, as does any drag that the board doesn't use.</summary>
public sealed class ScrollRectPinchZoom : ScrollView, IAnyButton
{
    /// <summary>The factor by which one step of the wheel changes the zoom.</summary>
    private const float WheelFactor = 1.15f;

    /// <summary>In degrees: if the directions of two fingers differ by less, they move the board without zooming.</summary>
    private const float SideBySide = 25;

    private const float BackTime = 0.2f;

    /// <summary>The seconds for which two fingers have to be down. A shorter touch of the second one doesn't disturb the first.</summary>
    private const float PinchDelay = 0.1f;

    private Routine? back;
    private float twoFingersTime;
    private float lastMultiTouchDistance;
    private Vector2 lastMidPoint;

    public float minZoom { get; set; } = 1;

    public float maxZoom { get; set; } = 4;

    /// <summary>Whether two fingers are zooming.</summary>
    public bool Zooming { get; private set; }

    /// <summary>Whether zooming and moving are turned off, so that the whole board is visible.</summary>
    public bool Disabled { get; private set; }

    public float currentZoom => Content?.Rect.Scale.X ?? 1;

    public bool IsEnlarged => currentZoom > minZoom;

    /// <summary>If the board is enlarged, its edges can be moved away from those of the view, where they are easier to reach.</summary>
    protected override float Margin => currentZoom > minZoom + 0.1f ? 100 : 0;

    protected override float Stretch(float over, float size) => over / 4;

    public event Action? StartedZoom,
        EndedZoom;

    /// <summary>The board stops soon after it is released, so that the player doesn't lose his place.</summary>
    public ScrollRectPinchZoom() => (Horizontal, Glide) = (true, 0.0015f);

    /// <summary>Shows the whole board at once, for example when a puzzle is opened or restarted.</summary>
    public void ResetZoom()
    {
        back?.Stop();
        GoBack(minZoom, default);
    }

    /// <summary>Zooms out to the whole board with an animation, for example when a puzzle is solved.</summary>
    public void GlideBack()
    {
        back?.Stop();
        var (zoom, position) = (currentZoom, Position);
        if (zoom == minZoom)
            GoBack(minZoom, default);
        else
            back = Run(Animations.Steps(BackTime, share => GoBack(float.Lerp(zoom, minZoom, Curve.Ease(share)), position * (1 - Curve.Ease(share)))));
    }

    /// <summary>Allows zooming out far enough to see all of a board that is larger than the view.</summary>
    public void ComputeMinimumZoom()
    {
        if (Content is not { } content)
            return;
        var share = Viewport.Rect.Size / content.Rect.Size;
        minZoom = Math.Min(minZoom, Math.Min(share.X, share.Y));
        ResetZoom();
    }

    public void EnableScrolling() => Disabled = false;

    public void DisableScrolling()
    {
        GlideBack();
        Disabled = true;
    }

    /// <summary>Changes the zoom, while this point of the canvas stays in place.</summary>
    public void ZoomAt(Vector2 point, float zoom)
    {
        if (Disabled || Content is not { } content)
            return;
        back?.Stop();
        var below = content.Rect.FromCanvas(point);
        content.Rect.Scale = new Vector2(Math.Clamp(zoom, minZoom, maxZoom));
        var moved = Viewport.Rect.FromCanvas(point) - Viewport.Rect.FromCanvas(content.Rect.ToCanvas(below));
        ScrollTo(Position + moved, 0);
    }

    /// <summary>Moves the board just far enough to show a point, for example when the arrow keys leave the visible area.</summary>
    /// <param name="margin">The part of the board to show around the point, in units of the board without zoom.</param>
    public void Reveal(Vector2 canvasPoint, float margin)
    {
        if (Disabled || Content is null || !IsEnlarged)
            return;
        var at = Viewport.Rect.FromCanvas(canvasPoint);
        var room = Vector2.Min(new Vector2(margin * currentZoom), Viewport.Rect.Size / 2);
        var (board, inside) = (Content.Rect, Content.Rect.FromCanvas(canvasPoint));
        var low = Viewport.Rect.LocalMin + Vector2.Min(room, (inside - board.LocalMin) * currentZoom);
        var high = Viewport.Rect.LocalMax - Vector2.Min(room, (board.LocalMax - inside) * currentZoom);
        var move = Vector2.Clamp(at, low, high) - at;
        if (move != default)
            ScrollTo(Position + move);
    }

    public override void OnScroll(PointerEvent pointer)
    {
        var before = currentZoom;
        ZoomAt(pointer.Position, before * MathF.Pow(WheelFactor, pointer.Scroll.Y));
        pointer.Passed = currentZoom == before;
    }

    public override void OnBeginDrag(PointerEvent pointer)
    {
        if (Disabled || Zooming)
        {
            pointer.Passed = true;
            return;
        }
        // The board may have received the press, so an earlier movement may still be running.
        back?.Stop();
        StopMovement();
        base.OnBeginDrag(pointer);
    }

    public override void OnDrag(PointerEvent pointer)
    {
        if (!Disabled && !Zooming)
            base.OnDrag(pointer);
    }

    public override void OnEndDrag(PointerEvent pointer)
    {
        if (Dragging)
            Velocity /= 2;
        base.OnEndDrag(pointer);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Disabled)
            return;
        Pointer? first = null;
        Pointer? second = null;
        var fingers = 0;
        foreach (var pointer in World.Input.Pointers)
        {
            // Ignore a thumb that rests beside the board.
            if (!pointer.IsFinger || !pointer.IsHeld() || !Viewport.Rect.Contains(pointer.PressPosition))
                continue;
            fingers++;
            if (first is null)
                first = pointer;
            else
                second = pointer;
        }
        twoFingersTime = fingers == 2 ? twoFingersTime + Clock.FrameTime : 0;
        if (fingers == 2 && (Zooming || twoFingersTime > PinchDelay))
            Pinch(first!, second!);
        else if (fingers == 0 && Zooming)
        {
            Zooming = false;
            EndedZoom?.Invoke();
        }
    }

    private void GoBack(float zoom, Vector2 position)
    {
        if (Content is not { } content)
            return;
        content.Rect.Scale = new Vector2(zoom);
        ScrollTo(position, 0);
        Zooming = false;
    }

    private void Pinch(Pointer first, Pointer second)
    {
        var middle = (first.Position + second.Position) / 2;
        var distance = Vector2.Distance(first.Position, second.Position);
        if (!Zooming)
        {
            // Don't zoom if a popup covers the board, or if it is solved.
            if (Content is null || !World.Pointers.Reaches(Content, middle))
                return;
            Zooming = true;
            StartedZoom?.Invoke();
        }
        else
        {
            ScrollTo(Position + middle - lastMidPoint, 0);
            if (lastMultiTouchDistance > 0 && Angle(first.Delta, second.Delta) >= SideBySide)
                ZoomAt(middle, currentZoom * distance / lastMultiTouchDistance);
        }
        (lastMultiTouchDistance, lastMidPoint) = (distance, middle);
    }

    /// <summary>The angle in degrees between the movements of two fingers. 180 if one of them doesn't move, so that this counts as zooming.</summary>
    private static float Angle(Vector2 one, Vector2 other)
    {
        var lengths = one.Length() * other.Length();
        return lengths < 1e-6f ? 180 : MathF.Acos(Math.Clamp(Vector2.Dot(one, other) / lengths, -1, 1)) * 180 / MathF.PI;
    }
}
