using System.Numerics;

namespace Gridwise.Ui;

/// <summary>A view onto a board that zooms about the pointer, by the wheel or two fingers, and is moved by a drag with the right or middle button, or by any drag that the board itself doesn't take.</summary>
public sealed class ScrollRectPinchZoom : ScrollView, IAnyButton
{
    /// <summary>The scale grows by this factor with a step of the wheel.</summary>
    private const float WheelFactor = 1.15f;

    /// <summary>Fingers that move side by side pan; those whose ways differ by less than this don't zoom, in degrees.</summary>
    private const float SideBySide = 25;

    private const float BackTime = 0.2f;

    private Routine? back;
    private float lastMultiTouchDistance;
    private Vector2 lastMidPoint;

    public float minZoom { get; set; } = 1;

    public float maxZoom { get; set; } = 4;

    /// <summary>Two fingers are zooming.</summary>
    public bool Zooming { get; private set; }

    /// <summary>Shows the whole board, and neither zooms nor moves.</summary>
    public bool Disabled { get; private set; }

    public float currentZoom => Content?.Rect.Scale.X ?? 1;

    public event Action? StartedZoom, EndedZoom;

    /// <summary>A board glides on only a little, so that the player finds again what he has looked at.</summary>
    public ScrollRectPinchZoom() => (Horizontal, Glide) = (true, 0.0015f);

    /// <summary>Back to the whole board at once, as when a puzzle is opened or restarted.</summary>
    public void ResetZoom()
    {
        back?.Stop();
        GoBack(minZoom, default);
    }

    /// <summary>Back to the whole board before the player's eyes, as when a puzzle is solved.</summary>
    public void GlideBack()
    {
        back?.Stop();
        var (zoom, position) = (currentZoom, Position);
        if (zoom == minZoom) GoBack(minZoom, default);
        else back = Run(Animations.Steps(BackTime, share => GoBack(float.Lerp(zoom, minZoom, Curve.Ease(share)), position * (1 - Curve.Ease(share)))));
    }

    /// <summary>Lets a board that is larger than the view be seen whole.</summary>
    public void ComputeMinimumZoom()
    {
        if (Content is not { } content) return;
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

    /// <summary>Zooms with this point of the canvas staying where it is.</summary>
    public void ZoomAt(Vector2 point, float zoom)
    {
        if (Disabled || Content is not { } content) return;
        back?.Stop();
        var below = content.Rect.FromCanvas(point);
        content.Rect.Scale = new Vector2(Math.Clamp(zoom, minZoom, maxZoom));
        var moved = Viewport.Rect.FromCanvas(point) - Viewport.Rect.FromCanvas(content.Rect.ToCanvas(below));
        ScrollTo(Position + moved, 0);
    }

    /// <summary>Moves on as far as needed to show a part of the board whole, as when the arrow keys leave the view.</summary>
    /// <param name="margin">Around the point, on the board as it is without zoom.</param>
    public void Reveal(Vector2 canvasPoint, float margin)
    {
        if (Disabled || Content is null || currentZoom <= minZoom) return;
        var at = Viewport.Rect.FromCanvas(canvasPoint);
        var room = Vector2.Min(new Vector2(margin * currentZoom), Viewport.Rect.Size / 2);
        var (low, high) = (Viewport.Rect.LocalMin + room, Viewport.Rect.LocalMax - room);
        var move = Vector2.Clamp(at, low, high) - at;
        if (move != default) ScrollTo(Position + move);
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
        // The board may have taken the press, so that nothing has stopped yet.
        back?.Stop();
        StopMovement();
        base.OnBeginDrag(pointer);
    }

    public override void OnDrag(PointerEvent pointer)
    {
        if (!Disabled && !Zooming) base.OnDrag(pointer);
    }

    public override void OnEndDrag(PointerEvent pointer)
    {
        if (Dragging) Velocity /= 2;
        base.OnEndDrag(pointer);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Disabled) return;
        Pointer? first = null, second = null;
        var fingers = 0;
        foreach (var pointer in World.Input.Pointers)
        {
            if (!pointer.IsFinger || !pointer.IsHeld()) continue;
            fingers++;
            if (first is null) first = pointer;
            else second = pointer;
        }
        if (fingers == 2) Pinch(first!, second!);
        else if (fingers == 0 && Zooming)
        {
            Zooming = false;
            EndedZoom?.Invoke();
        }
    }

    private void GoBack(float zoom, Vector2 position)
    {
        if (Content is not { } content) return;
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
            // A popup may lie above the board, or it is solved.
            if (Content is null || !World.Pointers.Reaches(Content, middle)) return;
            Zooming = true;
            StartedZoom?.Invoke();
        }
        else
        {
            ScrollTo(Position + middle - lastMidPoint, 0);
            if (lastMultiTouchDistance > 0 && Angle(first.Delta, second.Delta) >= SideBySide) ZoomAt(middle, currentZoom * distance / lastMultiTouchDistance);
        }
        (lastMultiTouchDistance, lastMidPoint) = (distance, middle);
    }

    /// <summary>Between the ways of two fingers, in degrees. Where one of them rests, the other goes its own way.</summary>
    private static float Angle(Vector2 one, Vector2 other)
    {
        var lengths = one.Length() * other.Length();
        return lengths < 1e-6f ? 180 : MathF.Acos(Math.Clamp(Vector2.Dot(one, other) / lengths, -1, 1)) * 180 / MathF.PI;
    }
}
