using System.Numerics;

namespace Gridwise.Scenes.Pieces;

/// <summary>Contains a panel that opens over a screen. On the wide sheet, the panel is placed beside the column.</summary>
public sealed class PanelLayer : Component
{
    /// <summary>The top edge of a panel on the wide sheet, and its side length.</summary>
    public const float Top = 48;
    public const float Side = 1440;

    /// <summary>The left edge of a panel on the home screen.</summary>
    public const float HomeLeft = 48;

    private const float BesidePage = 600;
    private const float PageColumn = 2064;
    private const float HomeColumn = 1512;

    /// <summary>Lays out the panel's parts; set by the panel's scene.</summary>
    public Action Arranged { get; set; } = null!;

    /// <summary>The panel's left edge on the wide sheet; null on the page.</summary>
    public float? Left { get; private set; }

    /// <summary>The area of the wide sheet that is darkened behind the panel, in canvas units: everything except the column.</summary>
    public static (float Left, float Top, float Width, float Height) Darkened =>
        (
            World.Current.View.Left,
            World.Current.View.Top,
            WideSheet.ToPage(GameState.currentState == GameState.STATE.ShowingHUB ? HomeColumn : PageColumn, 0).X - World.Current.View.Left,
            World.Current.View.Height
        );

    /// <summary>The colour for darkening it. On the home screen, that is the background colour, so that there is no visible edge at the column.</summary>
    public static Color Shade =>
        GameState.currentState == GameState.STATE.ShowingHUB && ScreenTransitions.instance?.screen_HUB is { } home ? home.WideGround.Color : Theme.Backdrop;

    public static PanelLayer Build(Node parent)
    {
        var node = Node.At("Panel's place", parent, 0, 0, World.Width, World.Height);
        node.Rect.Pivot = new Vector2(0, 1);
        node.Rect.AnchoredPosition = default;
        return node.Add<PanelLayer>();
    }

    /// <summary>Places the panel. Call it when the panel opens.</summary>
    public void Arrange()
    {
        Left = !WideSheet.IsShown
            ? null
            : GameState.currentState switch
            {
                GameState.STATE.ShowingDailyPage => BesidePage,
                GameState.STATE.ShowingHUB => HomeLeft,
                _ => null,
            };
        var corner = Left is null ? default : WideSheet.ToPage(0, 0);
        Rect.Place(corner.X, corner.Y, World.Width, World.Height + World.Longer);
        Rect.Scale = new Vector2(Left is null ? 1 : WideSheet.Scale);
        Arranged();
    }

    protected override void OnCreated() => World.ViewChanged += Arrange;

    protected override void OnDestroyed() => World.ViewChanged -= Arrange;
}
