using System.Numerics;

namespace Gridwise.Ui;

/// <summary>
/// The layout of a screen in a wide window: a sheet of 2688 x 1536 units, completely visible and centred.
/// Screens without one show their page in every window. To add a wide sheet to a screen that fills the page:
/// <code>
/// var wide = WideSheet.Build(screen, Theme.Page);        // the background extends to the window's edges
/// Node.At("Month", wide.Paper, 1536, 168, 1104, 888);    // in the sheet's units; only visible in a wide window
/// wide.Turned += () => { if (wide.IsWide) ... else ... } // for parts that are visible on both, or only on the page
/// </code>
/// Build the screen for the page: if the window is wide, <see cref="Turned"/> is raised before the first frame.
/// Objects that are moved to the paper with <see cref="Node.SetParent"/> stay active, and follow the window automatically.
/// Things that belong to no sheet, such as popups, are enlarged by <see cref="Scale"/>.
/// </summary>
public sealed class WideSheet : Component
{
    public const float Width = 2688;
    public const float Height = 1536;

    /// <summary>The position for the top right corner of things that open below a column's header.</summary>
    public static readonly Vector2 BelowHead = new(2640, 160);

    private bool started;
    private bool told;
    private bool hasPage;

    /// <summary>The canvas units per unit of the visible sheet: 1 for the page, and more for the wide sheet.</summary>
    public static float Scale => Math.Max(1, Math.Min(World.View.Width / Width, World.View.Height / Height));

    /// <summary>The pixels per unit of the visible sheet, for pictures that are drawn in advance.</summary>
    public static float PixelsPerUnit => World.PixelsPerUnit * Scale;

    /// <summary>Whether the window shows the wide sheet of screens that have one, because it is larger there than the page.</summary>
    public static bool IsShown => Scale > 1;

    /// <summary>Converts a point of the wide sheet to the distance from the page's top left corner.</summary>
    public static Vector2 ToPage(float left, float top) =>
        new Vector2(World.Width, World.Height) / 2 + (new Vector2(left, top) - new Vector2(Width, Height) / 2) * Scale;

    /// <summary>Whether this screen is showing its wide sheet.</summary>
    public bool IsWide { get; private set; }

    /// <summary>The parent for everything on the wide sheet, with the same size. It is inactive while the page is shown.</summary>
    public Node Paper { get; private init; } = null!;

    /// <summary>The background behind the paper. It covers the whole window, including the page's own background.</summary>
    public Panel Ground { get; private init; } = null!;

    /// <summary>Raised after the window has changed between wide and tall, and paper and background have been updated.</summary>
    public event Action? Turned;

    /// <param name="screen">The screen, which has to be as large as the page. A <see cref="Mask"/> above it is turned off on the wide sheet.</param>
    /// <param name="hasPage">False if the screen looks different on the page, where the background must not cover it.</param>
    public static WideSheet Build(Node screen, Color ground, bool hasPage = true)
    {
        var around = Node.Beyond("Wide ground", screen);
        around.ToBack();
        var paper = new Node("Wide sheet", screen);
        paper.Rect.SizeOffset = new Vector2(Width, Height);
        around.Active = paper.Active = false;
        return screen.Add(
            new WideSheet
            {
                hasPage = hasPage,
                Paper = paper,
                Ground = around.Add<Panel>(panel => panel.Color = ground),
            }
        );
    }

    protected override void OnCreated()
    {
        World.ViewChanged += Follow;
        Follow();
    }

    protected override void OnStarted()
    {
        started = true;
        Notify();
    }

    protected override void OnDestroyed() => World.ViewChanged -= Follow;

    private void Follow()
    {
        IsWide = IsShown;
        Paper.Rect.Scale = new Vector2(Scale);
        Paper.Active = IsWide;
        // In a narrow window, the background also fills the space below the page.
        Ground.Node.Active = IsWide || World.Longer > 0 && hasPage;
        Lay.OpenEdge(Node.Parent, IsWide);
        if (started)
            Notify();
    }

    private void Notify()
    {
        if (told == IsWide)
            return;
        told = IsWide;
        Turned?.Invoke();
    }
}
