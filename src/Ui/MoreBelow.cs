using System.Numerics;

namespace Gridwise.Ui;

/// <summary>Lets what goes on below a panel that scrolls fade into the panel's ground.</summary>
public sealed class MoreBelow : Component
{
    private Panel? shade;
    private Color ground;

    public required ScrollView View { get; init; }

    /// <summary>How much of the panel fades.</summary>
    public float Height { get; init; } = 110;

    /// <summary>It may reach down to the panel's own corners.</summary>
    public float Radius { get; init; } = Theme.RadiusLarge;

    /// <summary>The ground at the panel's foot.</summary>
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
