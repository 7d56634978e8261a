using System.Numerics;
using Gridwise.Puzzles.Pictures;
using SkiaSharp;

namespace Gridwise.Puzzles.Desk;

/// <summary>
/// Lays a game's desk on both sheets. A scene builds for the page: the board, with all that lies over it, on <see cref="Board"/>, and the rest on <see cref="Column"/>.
/// On the wide sheet the board fills the square at the left, enlarged as a whole, and the rest stands in the column beside it.
/// </summary>
public sealed class WideDesk : Component
{
    /// <summary>The wide sheet's square and column.</summary>
    public const float Edge = 48, Side = 1440, ColumnLeft = 1536, ColumnWidth = 1104, HandFoot = 1328;

    /// <summary>Between things that share a row or follow each other, and between what one reads and what the hand uses.</summary>
    public const float Gap = 16, Between = 24;

    /// <summary>The column's last row.</summary>
    public const float HelpersTop = 1360, HelpersHeight = 128;

    private const float ReadTop = 284, ReadTopWhenLow = 168, LivesWidth = 160, LoneHelper = 544, OrnamentSide = 520;

    private readonly Dictionary<Node, KeptPlace> onPage = [];

    /// <summary>For what shows on the wide sheet alone.</summary>
    public required WideSheet Sheet { get; init; }

    /// <summary>The kind's sign, pressed into a column that would stand empty.</summary>
    public required Icon Ornament { get; init; }

    /// <summary>A page with the board, which is the first thing on it, and what lies over that.</summary>
    public required Node Board { get; init; }

    /// <summary>A layer with all else, in the order in which the eye goes: what one reads, what the hand uses, the helpers.</summary>
    public Node Column => Layer.Node;

    public required SheetLayer Layer { get; init; }

    /// <summary>The title stands in the row of buttons, so that there is more room to read.</summary>
    public bool IsLow { get; set; }

    /// <summary>The part of the board's object that it uses now, if that isn't all of it.</summary>
    public Func<SKRect>? Printed { get; set; }

    public bool IsWide { get; private set; }

    /// <summary>The desk is about to be laid on one of the sheets: for what shows on one alone, or in another form.</summary>
    public event Action? SheetTurned;

    /// <summary>A small board with room around it, for <see cref="Printed"/>: what has this size on the page gets no larger than that.</summary>
    public static SKRect Around(SKRect board, float size, float largest)
    {
        var least = Side * size / largest;
        return SKRect.Inflate(board, Math.Max(0, least - board.Width) / 2, Math.Max(0, least - board.Height) / 2);
    }

    /// <summary>Puts everything back on the page, where games lay out what their puzzle needs.</summary>
    public void LayPage()
    {
        (Board.Rect.Scale, IsWide) = (Vector2.One, false);
        Board.Rect.Place(0, World.Longer / 2, World.Width, World.Height);
        foreach (var (node, place) in onPage)
        {
            if (node.Destroyed) continue;
            place.GiveBack(node.Rect);
            node.Get<ILaidOnBothSheets>()?.LayOnPage();
        }
        onPage.Clear();
    }

    /// <summary>Lays everything on the sheet that the window shows.</summary>
    public void Lay()
    {
        if (Board.Children.Count == 0) return;
        LayPage();
        IsWide = WideSheet.IsShown;
        SheetTurned?.Invoke();
        if (!IsWide) return;
        LayBoard();
        LayColumn();
    }

    protected override void OnCreated() => Layer.Turned += Lay;

    private void LayBoard()
    {
        var board = PageRect(Board.Children[0].Rect);
        if (Printed?.Invoke() is { } printed) board = SKRect.Create(board.Left + printed.Left, board.Top + printed.Top, printed.Width, printed.Height);
        var factor = Side / Math.Max(board.Width, board.Height);
        var corner = WideSheet.ToPage(Edge + Side / 2 - board.MidX * factor, Edge + Side / 2 - board.MidY * factor);
        Board.Rect.Place(corner.X, corner.Y, World.Width, World.Height);
        Board.Rect.Scale = new Vector2(factor * WideSheet.Scale);
    }

    private void LayColumn()
    {
        var parts = Column.Children.ToList();
        foreach (var part in parts) onPage[part] = KeptPlace.Of(part.Rect);
        var lives = parts.Select(static part => part.Get<AutoCompleteButton>()).FirstOrDefault(static part => part is not null);
        LayHelpers(parts.FindAll(static part => part.Get<HelpButton>() is not null), lives);
        var (top, foot) = (IsLow ? ReadTopWhenLow : ReadTop, HandFoot);
        foreach (var part in parts)
        {
            if (part.Get<PassingNotice>() is not null) LayOverTheHand(part.Rect, 0.5f);
            if (part == lives?.MessageCard) LayOverTheHand(part.Rect, 1);
            if (part.Get<SaidLine>() is { } line) top = line.LayInColumn() + Between;
        }
        LayAsTheyAre(parts.FindAll(part => part != lives?.MessageCard && !part.Components.Any(static component => component is ILaidOnBothSheets or PassingNotice or ToolTipPopup)), top, ref foot);
        LayHand(parts, top, ref foot);
        foot += Gap - Between;
        var begins = top;
        LayWhatIsRead(parts, ref top, foot);
        Ornament.Node.Active = top == begins && foot - top > OrnamentSide + 2 * Between;
        Ornament.Picture = PuzzleDataManager.GetPuzzleIcon(Node.GetBelow<PuzzleRenderer>()!.puzzleType);
        Ornament.Rect.Place(ColumnLeft + (ColumnWidth - OrnamentSide) / 2, (top + foot - OrnamentSide) / 2, OrnamentSide, OrnamentSide);
    }

    /// <summary>What comes up for a moment leaves the board in sight.</summary>
    /// <param name="side">0 for the left of the column, 1 for the right.</param>
    private static void LayOverTheHand(RectTransform notice, float side) =>
        notice.Place(ColumnLeft + (ColumnWidth - notice.Width) * side, HandFoot + Gap / 2 - notice.Height, notice.Width, notice.Height);

    private static void LayHand(List<Node> parts, float top, ref float foot)
    {
        foreach (var part in Enumerable.Reverse(parts))
        {
            if (part.Get<IColumnPart>() is not { IsRead: false } hand || hand.LayIn(ColumnWidth, foot - top) is not (> 0 and var height)) continue;
            part.Rect.Place(ColumnLeft, foot - height, ColumnWidth, height);
            foot -= height + Gap;
        }
    }

    private static void LayWhatIsRead(List<Node> parts, ref float top, float foot)
    {
        foreach (var part in parts)
        {
            if (part.Get<IColumnPart>() is not { IsRead: true } read || read.LayIn(ColumnWidth, foot - top) is not (> 0 and var height)) continue;
            part.Rect.Place(ColumnLeft, top, ColumnWidth, height);
            top += height + Between;
        }
    }

    /// <summary>Parts that know nothing of the column keep their places to each other, at its foot.</summary>
    private static void LayAsTheyAre(List<Node> parts, float top, ref float foot)
    {
        var area = SKRect.Empty;
        foreach (var part in parts)
            if (part.Active) area = area.IsEmpty ? PageRect(part.Rect) : SKRect.Union(area, PageRect(part.Rect));
        if (area.IsEmpty) return;
        var scale = Math.Min(ColumnWidth / area.Width, (foot - top) / area.Height);
        foreach (var part in parts)
        {
            var place = PageRect(part.Rect);
            Ui.Pieces.Lay.Scaled(part.Rect, ColumnLeft + ColumnWidth / 2 + (place.Left - area.MidX) * scale, foot + (place.Top - area.Bottom) * scale, place.Width, place.Height, scale);
        }
        foot -= area.Height * scale + Gap;
    }

    private static void LayHelpers(List<Node> helpers, AutoCompleteButton? lives)
    {
        if (helpers.Count == 0) return;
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

    /// <summary>Where something lies on the page, from its top left corner.</summary>
    private static SKRect PageRect(RectTransform rect)
    {
        var page = new Vector2(World.Width, World.Height);
        var (low, size) = (rect.AnchorMin * page + rect.OffsetMin, rect.SizeOffset + (rect.AnchorMax - rect.AnchorMin) * page);
        return SKRect.Create(low.X, page.Y - low.Y - size.Y, size.X, size.Y);
    }
}
