using System.Numerics;

namespace Gridwise.Ui;

/// <summary>Fades out the content at the lower edge of a scrolling panel, to show that there is more below.</summary>
public sealed class ScrollFade : Component
{
    private Panel? shade;
    private Color ground;

    public required ScrollView View { get; init; }

    /// <summary>The height of the faded area.</summary>
    public float Height { get; init; } = 110;

    /// <summary>The radius of the lower corners, as the area may reach those of the panel.</summary>
    public float Radius { get; init; } = Theme.RadiusLarge;

    /// <summary>The panel's colour at its lower edge.</summary>
    public required Color Ground
    {
        get => ground;
        set
        {
            ground = value;
            shade?.Gradient = Gradient.Down(value.Fade(0), value);
        }
    }

    protected override void OnCreated()
    {
        var foot = new Node("More below", View.Viewport);
        (foot.Rect.AnchorMin, foot.Rect.AnchorMax) = (Vector2.Zero, new Vector2(1, 0));
        (foot.Rect.OffsetMin, foot.Rect.OffsetMax) = (Vector2.Zero, new Vector2(0, Height));
        shade = foot.Add<Panel>(panel => (panel.Gradient, panel.Radius, panel.TakesHits) = (Gradient.Down(Ground.Fade(0), Ground), Radius, false));
        Follow();
    }

    protected override void OnFrame() => Follow();

    private void Follow()
    {
        var below = View is { ByHand: true, Content: { } content } ? (content.Rect.Height - View.Viewport.Rect.Height) * View.NormalisedY : 0;
        shade!.Enabled = below > 0.5f;
        shade.Alpha = Math.Clamp(below / Height, 0, 1);
    }
}
