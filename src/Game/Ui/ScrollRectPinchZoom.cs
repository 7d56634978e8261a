using System.Numerics;

namespace Gridwise.Ui;

/// <summary>A scroll view whose content grows under the wheel or between two fingers, about the point they are at.</summary>
public sealed class ScrollRectPinchZoom : ScrollView
{
    /// <summary>How much larger a step of the wheel makes it.</summary>
    private const float WheelZoom = 1.15f;

    private float fingersApart;

    public ScrollRectPinchZoom() => Horizontal = true;

    public float minZoom { get; set; } = 1;

    public float maxZoom { get; set; } = 4;

    /// <summary>Two fingers hold it.</summary>
    public bool Zooming { get; private set; }

    /// <summary>The content's size; 1 is its own.</summary>
    public float currentZoom => Content?.Rect.Scale.X ?? 1;

    public event Action? StartedZoom;

    public event Action? EndedZoom;

    /// <summary>As small as allowed, and in its place.</summary>
    public void ResetZoom()
    {
        StopMovement();
        if (Content is null) return;
        Content.Rect.Scale = new Vector2(minZoom);
        ScrollTo(default, 0);
        Zooming = false;
    }

    /// <summary>Lets the content shrink until all of it fits, and shows it so.</summary>
    public void ComputeMinimumZoom()
    {
        if (Content is null) return;
        var fits = Viewport.Rect.Size / Content.Rect.Size;
        minZoom = Math.Min(minZoom, Math.Min(fits.X, fits.Y));
        ResetZoom();
    }

    /// <summary>Zooms so that what lies at a point of the canvas stays there.</summary>
    public void ZoomAt(Vector2 point, float zoom)
    {
        if (Content is null) return;
        zoom = Math.Clamp(zoom, minZoom, maxZoom);
        var growth = zoom / currentZoom;
        if (growth == 1) return;
        var held = Content.Parent!.Rect.FromCanvas(point);
        var place = Content.Rect.LocalPosition;
        Content.Rect.Scale = new Vector2(zoom);
        ScrollTo(Position + (held - place) * (1 - growth), 0);
    }

    public override void OnScroll(PointerEvent pointer)
    {
        var before = currentZoom;
        if (ByHand) ZoomAt(pointer.Position, before * MathF.Pow(WheelZoom, pointer.Scroll.Y));
        pointer.Passed = currentZoom == before;
    }

    public override void OnBeginDrag(PointerEvent pointer)
    {
        if (!Zooming) base.OnBeginDrag(pointer);
    }

    public override void OnDrag(PointerEvent pointer)
    {
        if (!Zooming) base.OnDrag(pointer);
    }

    protected override void OnFrame()
    {
        if (ByHand) Pinch();
        base.OnFrame();
    }

    private void Pinch()
    {
        Pointer? first = null, second = null;
        foreach (var pointer in World.Input.Pointers)
        {
            if (!pointer.IsFinger || !pointer.IsHeld()) continue;
            if (first is null) first = pointer;
            else second ??= pointer;
        }
        if (first is null || second is null)
        {
            // One finger left goes on holding it, so that the content doesn't jump to it.
            if (!Zooming || first is not null) return;
            Zooming = false;
            EndedZoom?.Invoke();
            return;
        }
        var apart = Vector2.Distance(first.Position, second.Position);
        var middle = (first.Position + second.Position) / 2;
        if (Zooming && fingersApart > 0) ZoomAt(middle, currentZoom * apart / fingersApart);
        else if (!Zooming && Viewport.Rect.Contains(middle))
        {
            StopMovement();
            Zooming = true;
            StartedZoom?.Invoke();
        }
        fingersApart = apart;
    }
}
