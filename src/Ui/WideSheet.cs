using System.Numerics;

namespace Gridwise.Ui;

/// <summary>
/// The sheet that a screen is drawn on in a wide window: 2688 x 1536 units, whole and in the window's middle.
/// A screen without one is shown on the page, whatever the window. One that fills the page gets its own so:
/// <code>
/// var wide = WideSheet.Build(screen, Theme.Page);        // the ground goes on to the window's edges
/// Node.At("Month", wide.Paper, 1536, 168, 1104, 888);    // in the sheet's units; shows in a wide window alone
/// wide.Turned += () => { if (wide.IsWide) ... else ... } // for what shows on both, or on the page alone
/// </code>
/// <see cref="Turned"/> comes before the first frame if the window is wide then, so build for the page.
/// Whatever is moved onto the paper with <see cref="Node.SetParent"/> keeps its life, and follows the window by itself.
/// What belongs to no sheet, such as a popup, is enlarged by <see cref="Scale"/>.
/// </summary>
public sealed class WideSheet : Component
{
    public const float Width = 2688, Height = 1536;

    /// <summary>Where the right upper corner of what hangs below the head of a column lies.</summary>
    public static readonly Vector2 BelowHead = new(2640, 160);

    private bool started, told, hasPage;

    /// <summary>Canvas units to a unit of the sheet that the window shows: 1 for the page, and more for the wide one.</summary>
    public static float Scale => Math.Max(1, Math.Min(World.View.Width / Width, World.View.Height / Height));

    /// <summary>Pixels to a unit of that sheet, for pictures that are drawn beforehand.</summary>
    public static float PixelsPerUnit => World.PixelsPerUnit * Scale;

    /// <summary>The window shows the wide sheet, of screens that have one: it comes out larger than the page there.</summary>
    public static bool IsShown => Scale > 1;

    /// <summary>Where a point of the wide sheet lies, measured from the page's top left corner.</summary>
    public static Vector2 ToPage(float left, float top) =>
        new Vector2(World.Width, World.Height) / 2 + (new Vector2(left, top) - new Vector2(Width, Height) / 2) * Scale;

    /// <summary>Whether this screen is on its wide sheet now.</summary>
    public bool IsWide { get; private set; }

    /// <summary>Holds what shows on the wide sheet, and is as large. It sleeps while the page shows.</summary>
    public Node Paper { get; private init; } = null!;

    /// <summary>Covers the window behind the paper, and the page's own ground.</summary>
    public Panel Ground { get; private init; } = null!;

    /// <summary>The window has turned from wide to tall or back, and paper and ground have followed.</summary>
    public event Action? Turned;

    /// <param name="screen">As large as the page. If a <see cref="Mask"/> above it keeps it within the page, that is off on the wide sheet.</param>
    /// <param name="hasPage">False for what has another form on the page, so that its ground may not cover that.</param>
    public static WideSheet Build(Node screen, Color ground, bool hasPage = true)
    {
        var around = Node.Beyond("Wide ground", screen);
        around.ToBack();
        var paper = new Node("Wide sheet", screen);
        paper.Rect.SizeOffset = new Vector2(Width, Height);
        around.Active = paper.Active = false;
        return screen.Add(new WideSheet { hasPage = hasPage, Paper = paper, Ground = around.Add<Panel>(panel => panel.Color = ground) });
    }

    protected override void OnCreated()
    {
        World.ViewChanged += Follow;
        Follow();
    }

    protected override void OnStarted()
    {
        started = true;
        Tell();
    }

    protected override void OnDestroyed() => World.ViewChanged -= Follow;

    private void Follow()
    {
        IsWide = IsShown;
        Paper.Rect.Scale = new Vector2(Scale);
        Paper.Active = IsWide;
        // A narrow window shows no desk below a page either.
        Ground.Node.Active = IsWide || World.Longer > 0 && hasPage;
        Lay.OpenEdge(Node.Parent, IsWide);
        if (started) Tell();
    }

    private void Tell()
    {
        if (told == IsWide) return;
        told = IsWide;
        Turned?.Invoke();
    }
}
