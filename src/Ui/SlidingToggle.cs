using System.Numerics;

namespace Gridwise.Ui;

/// <summary>A switch with a knob that slides to the right when it is on.</summary>
public sealed class SlidingToggle : Toggle
{
    private const float Margin = 6;

    private static readonly Color Off = Color.Bytes(16, 28, 60).Fade(0.5f);

    private float place;
    private bool seen;

    public required Panel Track { get; init; }
    public required Node Knob { get; init; }

    /// <summary>When the switch appears, its knob is already in place. It only slides after a change.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        seen = false;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var goal = On ? 1 : 0;
        if (seen && place == goal)
            return;
        var step = seen ? Clock.FrameTime / Theme.Fade : 1;
        seen = true;
        place = goal > place ? Math.Min(1, place + step) : Math.Max(0, place - step);
        var share = Curve.Ease(place);
        Track.Color = Color.Lerp(Off, Theme.Chosen, share);
        var room = Rect.Width - Knob.Rect.Width - 2 * Margin;
        Knob.Rect.AnchoredPosition = new Vector2(Margin + room * share + Knob.Rect.Width / 2, Knob.Rect.AnchoredPosition.Y);
    }
}
