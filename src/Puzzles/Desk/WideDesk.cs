using System.Numerics;
using Gridwise.Puzzles.Pictures;
using SkiaSharp;

namespace Gridwise.Puzzles.Desk;

/// <summary>
/// Arranges a game's screen on the page and on the wide sheet.
/// The scene builds it for the page: the board and everything that covers it on <see cref="Board"/>, and the rest on <see cref="Column"/>.
/// On the wide sheet, the board is enlarged to fill the square on the left, and the rest is in the column beside it.
/// In a tall window, one part of the page can grow.
/// </summary>
public sealed class WideDesk : Component
{
    /// <summary>The position and size of the wide sheet's square and column.</summary>
    public const float Edge = 48;
    public const float Side = 1440;
    public const float ColumnLeft = 1536;
    public const float ColumnWidth = 1104;
    public const float HandFoot = 1328;

    /// <summary>The gap between elements in the column, and the one between the reading part at the top and the controls at the bottom.</summary>
    public const float Gap = 16;
    public const float Between = 24;

    /// <summary>The position and height of the column's last row, which has the helpers.</summary>
    public const float HelpersTop = 1360;
    public const float HelpersHeight = 128;

    /// <summary>The least additional height of a tall window with which a part can grow. With less, the page is only centred.</summary>
    private const float TallFrom = 240;

    private const float ReadTop = 284;
    private const float ReadTopWhenLow = 168;
    private const float LivesWidth = 160;
    private const float LoneHelper = 544;
    private const float OrnamentSide = 520;

    private readonly Dictionary<Node, SavedPlacement> onPage = [];

    /// <summary>The parent for things that are only visible on the wide sheet.</summary>
    public required WideSheet Sheet { get; init; }

    /// <summary>The icon of the game. It decorates a column that would otherwise be empty.</summary>
    public required Icon Ornament { get; init; }

    /// <summary>A layer as large as the page, with the board as its first child, and everything that covers the board.</summary>
    public required Node Board { get; init; }

    /// <summary>A layer for everything else, in reading order: first the parts to read, then the controls, then the helpers.</summary>
    public Node Column => Layer.Node;

    public required SheetLayer Layer { get; init; }

    /// <summary>Whether the title is in the same row as the buttons, which leaves more room for text.</summary>
    public bool IsLow { get; set; }

    /// <summary>Returns the part of the board's object that is in use, if that isn't all of it.</summary>
    public Func<SKRect>? Printed { get; set; }

    public bool IsWide { get; private set; }

    /// <summary>Whether the window is tall, and has a part that grows there.</summary>
    public bool IsTall { get; private set; }

    /// <summary>Raised before the layout changes, for things that are only visible on one of the sheets, or look different there.</summary>
    public event Action? SheetTurned;

    /// <summary>Adds space around a small board, for use with <see cref="Printed"/>.
    /// It limits the enlargement: things with the first size on the page get at most the second size.</summary>
    public static SKRect Around(SKRect board, float size, float largest)
    {
        var least = Side * size / largest;
        return SKRect.Inflate(board, Math.Max(0, least - board.Width) / 2, Math.Max(0, least - board.Height) / 2);
    }

    /// <summary>Restores the layout of the page. A game can then arrange the parts that its puzzle needs.</summary>
    public void LayPage()
    {
        (Board.Rect.Scale, IsWide, IsTall) = (Vector2.One, false, false);
        Board.Rect.Place(0, World.Longer / 2, World.Width, World.Height);
        foreach (var (node, place) in onPage)
        {
            if (node.Destroyed)
                continue;
            place.Restore(node.Rect);
            node.Get<IResponsivePart>()?.LayOnPage();
        }
        onPage.Clear();
    }

    /// <summary>Updates the layout for the visible sheet.</summary>
    public void Lay()
    {
        if (Board.Children.Count == 0)
            return;
        LayPage();
        IsWide = WideSheet.IsShown;
        var growing = World.Longer < TallFrom ? null : Column.Children.FirstOrDefault(static part => part.Get<IColumnPart>() is { Grows: true });
        IsTall = growing is not null;
        SheetTurned?.Invoke();
        if (growing is not null)
            LayTallPage(growing);
        if (!IsWide)
            return;
        LayBoard();
        LayColumn();
    }

    protected override void OnCreated() => Layer.LayoutChanged += Lay;

    /// <summary>Gives the additional height of a tall window to one part.
    /// Everything above it moves to the top of the window, and everything below it to the bottom.</summary>
    private void LayTallPage(Node growing)
    {
        var (half, place) = (World.Longer / 2, PageRect(growing.Rect));
        var (top, foot) = (place.Top - half, place.Bottom + half);
        var contentFoot = foot;
        Board.Rect.Place(0, half + WayOf(PageRect(Board.Children[0].Rect)), World.Width, World.Height);
        foreach (var part in Column.Children)
        {
            onPage[part] = SavedPlacement.Of(part.Rect);
            if (part == growing)
                continue;
            var from = PageRect(part.Rect);
            part.Rect.Place(from.Left, from.Top + WayOf(from), from.Width, from.Height);
            if (part.Get<IColumnPart>() is null || from.Top <= place.Top)
                continue;
            // The growing part may cover hidden controls. Its content stays above them, so that it doesn't move when they appear.
            contentFoot = Math.Min(contentFoot, from.Top + half - Gap);
            if (part.Active)
                foot = Math.Min(foot, from.Top + half - Gap);
        }
        growing.Rect.Place(place.Left, top, place.Width, foot - top);
        growing.Get<IColumnPart>()!.LayIn(place.Width, contentFoot - top);

        float WayOf(SKRect part) => part.Top < place.Top ? -half : half;
    }

    private void LayBoard()
    {
        var board = PageRect(Board.Children[0].Rect);
        if (Printed?.Invoke() is { } printed)
            board = SKRect.Create(board.Left + printed.Left, board.Top + printed.Top, printed.Width, printed.Height);
        var factor = Side / Math.Max(board.Width, board.Height);
        var corner = WideSheet.ToPage(Edge + Side / 2 - board.MidX * factor, Edge + Side / 2 - board.MidY * factor);
        Board.Rect.Place(corner.X, corner.Y, World.Width, World.Height);
        Board.Rect.Scale = new Vector2(factor * WideSheet.Scale);
    }

    private void LayColumn()
    {
        var parts = Column.Children.ToList();
        foreach (var part in parts)
            onPage[part] = SavedPlacement.Of(part.Rect);
        var lives = parts.Select(static part => part.Get<AutoCompleteButton>()).FirstOrDefault(static part => part is not null);
        LayHelpers(parts.FindAll(static part => part.Get<HelpButton>() is not null), lives);
        var (top, foot) = (IsLow ? ReadTopWhenLow : ReadTop, HandFoot);
        foreach (var part in parts)
        {
            if (part == lives?.MessageCard)
                LayAbove(HandFoot, part.Rect, 1);
            if (part.Get<StatusLine>() is { } line)
                top = line.LayInColumn() + Between;
        }
        LayAsTheyAre(
            parts.FindAll(part =>
                part != lives?.MessageCard && !part.Components.Any(static component => component is IResponsivePart or Toast or ToolTipPopup)
            ),
            top,
            ref foot
        );
        LayHand(parts, top, ref foot);
        // A notice speaks of the tools, so it goes right above them.
        foreach (var notice in parts.FindAll(static part => part.Get<Toast>() is not null))
            LayAbove(foot, notice.Rect, 0.5f);
        foot += Gap - Between;
        var begins = top;
        LayWhatIsRead(parts, ref top, foot);
        Ornament.Node.Active = top == begins && foot - top > OrnamentSide + 2 * Between;
        Ornament.Picture = PuzzleDataManager.GetPuzzleIcon(Node.GetBelow<PuzzleRenderer>()!.puzzleType);
        Ornament.Rect.Place(ColumnLeft + (ColumnWidth - OrnamentSide) / 2, (top + foot - OrnamentSide) / 2, OrnamentSide, OrnamentSide);
    }

    /// <summary>Places a temporary notice above the controls, so that the board stays visible.</summary>
    /// <param name="side">0 for the left of the column, 1 for the right.</param>
    private static void LayAbove(float foot, RectTransform notice, float side) =>
        notice.Place(ColumnLeft + (ColumnWidth - notice.Width) * side, foot + Gap / 2 - notice.Height, notice.Width, notice.Height);

    private static void LayHand(List<Node> parts, float top, ref float foot)
    {
        foreach (var part in Enumerable.Reverse(parts))
        {
            if (part.Get<IColumnPart>() is not { IsRead: false } hand || hand.LayIn(ColumnWidth, foot - top) is not (> 0 and var height))
                continue;
            part.Rect.Place(ColumnLeft, foot - height, ColumnWidth, height);
            foot -= height + Gap;
        }
    }

    private static void LayWhatIsRead(List<Node> parts, ref float top, float foot)
    {
        foreach (var part in parts)
        {
            if (part.Get<IColumnPart>() is not { IsRead: true } read || read.LayIn(ColumnWidth, foot - top) is not (> 0 and var height))
                continue;
            part.Rect.Place(ColumnLeft, top, ColumnWidth, height);
            top += height + Between;
        }
    }

    /// <summary>Places parts without a layout for the column at its bottom, in the same arrangement as on the page.</summary>
    private static void LayAsTheyAre(List<Node> parts, float top, ref float foot)
    {
        var area = SKRect.Empty;
        foreach (var part in parts)
            if (part.Active)
                area = area.IsEmpty ? PageRect(part.Rect) : SKRect.Union(area, PageRect(part.Rect));
        if (area.IsEmpty)
            return;
        var scale = Math.Min(ColumnWidth / area.Width, (foot - top) / area.Height);
        foreach (var part in parts)
        {
            var place = PageRect(part.Rect);
            Ui.Pieces.Lay.Scaled(
                part.Rect,
                ColumnLeft + ColumnWidth / 2 + (place.Left - area.MidX) * scale,
                foot + (place.Top - area.Bottom) * scale,
                place.Width,
                place.Height,
                scale
            );
        }
        foot -= area.Height * scale + Gap;
    }

    private static void LayHelpers(List<Node> helpers, AutoCompleteButton? lives)
    {
        if (helpers.Count == 0)
            return;
        var room = ColumnWidth;
        if (lives is not null)
        {
            lives.Rect.Place(ColumnLeft + ColumnWidth - LivesWidth, HelpersTop, LivesWidth, HelpersHeight);
            lives.LayOnPage();
            room -= LivesWidth + Gap;
        }
        var width = helpers.Count == 1 ? LoneHelper : (room - (helpers.Count - 1) * Gap) / helpers.Count;
        foreach (var (place, helper) in helpers.Index())
        {
            helper.Rect.Place(ColumnLeft + place * (width + Gap), HelpersTop, width, HelpersHeight);
            helper.Get<HelpButton>()!.LayInColumn();
        }
    }

    /// <summary>The position of an object on the page, from the top left corner.</summary>
    private static SKRect PageRect(RectTransform rect)
    {
        var page = new Vector2(World.Width, World.Height);
        var (low, size) = (rect.AnchorMin * page + rect.OffsetMin, rect.SizeOffset + (rect.AnchorMax - rect.AnchorMin) * page);
        return SKRect.Create(low.X, page.Y - low.Y - size.Y, size.X, size.Y);
    }
}
