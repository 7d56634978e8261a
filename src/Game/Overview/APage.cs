using SkiaSharp;

namespace Gridwise.Overview;

/// <summary>A thumbnail of an issue's page, with its date or number and its tiles, which show the progress of the puzzles.</summary>
public sealed class APage : Graphic
{
    /// <summary>The size in which the thumbnail is designed. It is scaled to the actual width. A higher one leaves more space between its parts.</summary>
    public const float Width = 182;
    public const float Height = 230;

    private const float LargeWidth = 226;

    private const float Bar = 38;
    private const float Inset = 6;
    private const float Gap = 3;
    private const float SignSide = 30;
    private const float BigTile = 76;
    private const float BigSign = 62;
    private const float MarkRadius = 9;

    private static readonly Color Weekday = Color.Bytes(59, 134, 198);
    private static readonly Color Weekend = Color.Bytes(96, 125, 193);
    private static readonly Color Special = Color.Bytes(110, 62, 140);
    private static readonly Color Tile = Color.Bytes(225, 229, 238);
    private static readonly Color Offer = Color.Bytes(193, 204, 229);
    private static readonly Color Future = Color.Bytes(178, 186, 204);

    private string date = "";
    private DateTime? day;
    private bool active;
    private bool open;
    private bool completed;

    /// <summary>Opens the page; set by the scene.</summary>
    public Button Button { get; set; } = null!;

    public PageDefinition? pageDef { get; private set; }

    /// <summary>The index of the page in its issue.</summary>
    public int Index { get; private set; }

    /// <summary>Whether to frame the thumbnail, as its page is the current one.</summary>
    public bool ShowActive
    {
        get => active;
        set => Set(ref active, value);
    }

    private static DateTime Today => GameSaveManager.TimeNow().Date;

    /// <param name="when">The date of the page, or null. Pages in the future can't be opened.</param>
    public void AssignPageDefinition(Issue issue, int index, string label, DateTime? when)
    {
        (Index, date, day, pageDef) = (index, label, when, issue.GetPage(index));
        open = pageDef is not null && !(day > Today);
        Button.Interactable = open;
        ShowActive = pageDef is not null && DailyPageScreen.IsThisPageActive(pageDef);
        UpdateProgress();
        Node.Active = true;
    }

    /// <summary>Reads again which puzzles are solved.</summary>
    public void UpdateProgress()
    {
        foreach (var puzzle in pageDef?.Puzzles ?? [])
            if (!puzzle.IsPlaceholder)
                puzzle.cache_Completed = PuzzleDataManager.instance!.IsPuzzleAwarded(puzzle.Type, puzzle.ID, out puzzle.cache_InProgress);
        completed = open && pageDef!.Puzzles.TrueForAll(static puzzle => puzzle.IsPlaceholder || puzzle.cache_Completed);
        Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var canvas = painter.Canvas;
        var scale = size.Width / (size.Width > Width ? LargeWidth : Width);
        var paper = new SKRect(0, 0, size.Width / scale, size.Height / scale);
        var below = new SKRect(0, Bar, paper.Right, paper.Bottom);
        var bar =
            !open ? Future
            : active ? Theme.Chosen
            : day is not { } date ? Special
            : date.DayOfWeek is DayOfWeek.Saturday or DayOfWeek.Sunday ? Weekend
            : Weekday;
        canvas.Save();
        canvas.Scale(scale);
        canvas.Save();
        canvas.ClipRoundRect(paper, Theme.RadiusSmall);
        canvas.DrawRect(paper, painter.Fill(Theme.Paper));
        canvas.DrawRect(0, 0, paper.Right, Bar, painter.Fill(bar));
        canvas.Restore();
        painter.Write(this.date, SKRect.Create(0, 0, paper.Right, Bar), 26, active ? Theme.Ink : Theme.OnColour, Face.Figtree700);
        if (open)
            PaintTiles(painter, below);
        else if (day == Today.AddDays(1))
            painter.Write(StringTable.Get("overview_tomorrow"), below, 28, Theme.InkSoft, Face.Figtree600);
        if (completed)
        {
            Rosette.Paint(painter, below.MidX, below.MidY, 52);
            PuzzleMark.Paint(painter, below.MidX, below.MidY, 34, true, false, Theme.Done);
        }
        else if (open && day == Today && !pageDef!.Puzzles.Exists(static puzzle => puzzle.cache_Completed || puzzle.cache_InProgress))
            PaintNew(painter, below.MidX, below.MidY);
        var width =
            active ? 6
            : day == Today ? 5
            : 2;
        canvas.DrawRoundRect(
            SKRect.Inflate(paper, -width / 2f, -width / 2f),
            Theme.RadiusSmall,
            Theme.RadiusSmall,
            painter.Stroke(open && (active || day == Today) ? bar : Tile, width)
        );
        canvas.Restore();
    }

    /// <summary>Paints the label "new" around a point.</summary>
    public static void PaintNew(Painter painter, float x, float y)
    {
        const float width = 96;
        const float height = 46;
        var sign = SKRect.Create(x - width / 2, y - height / 2, width, height);
        painter.Canvas.DrawRoundRect(sign, height / 2, height / 2, painter.Fill(Theme.Action));
        painter.Write(StringTable.Get("suggestion_new"), sign, 28, Theme.OnColour, Face.Figtree700);
    }

    private void PaintTiles(Painter painter, SKRect room)
    {
        foreach (var puzzle in pageDef!.Puzzles)
        {
            var (position, layout) = (puzzle.getPosition(), puzzle.getLayoutSize());
            if (position == 0)
                continue;
            var tile = Area(room, position, layout);
            painter.Canvas.DrawRoundRect(tile, 4, 4, painter.Fill(ManageIssues.instance?.IsFound(puzzle) == true ? Theme.Chosen : Tile));
            if (puzzle.IsPlaceholder)
                continue;
            var side =
                PageGrid.InUse.Shape == PageShape.FiveByThree && Math.Min(tile.Width, tile.Height) > BigTile ? BigSign : Math.Min(SignSide, tile.Width - 2);
            var sign = SKRect.Create(tile.MidX - side / 2, tile.MidY - side / 2, side, side);
            World.Pictures[PuzzleDataManager.GetPuzzleIcon(puzzle.Type)].Drawing?.Paint(painter, sign, completed ? Theme.InkFaint : Theme.Ink);
            if (!completed && (puzzle.cache_Completed || puzzle.cache_InProgress))
                PuzzleMark.Paint(painter, tile.Right - MarkRadius, tile.Bottom - MarkRadius, MarkRadius, !puzzle.cache_InProgress, true, Tile);
        }
        if (pageDef.MoreGamesPosition == 0)
            return;
        var (cell, across, down) = pageDef.MoreGamesArea;
        painter.Canvas.DrawRoundRect(Area(room, cell, across * 10 + down), 4, 4, painter.Fill(Offer));
    }

    /// <summary>The area of a tile. Its first cell and its size are both stored as 10 * columns + rows.</summary>
    private static SKRect Area(SKRect room, int position, int layout)
    {
        var grid = PageGrid.InUse;
        var (across, down) = ((room.Width - 2 * Inset + Gap) / grid.Columns, (room.Height - 2 * Inset + Gap) / grid.Rows);
        return SKRect.Create(
            Inset + (position / 10 - 1) * across,
            Bar + Inset + (position % 10 - 1) * down,
            layout / 10 * across - Gap,
            layout % 10 * down - Gap
        );
    }
}
