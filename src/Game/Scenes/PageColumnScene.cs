using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the column beside the tiles on the wide sheet, with the month or the special issue.</summary>
public static class PageColumnScene
{
    private const float Top = 388;
    private const float Width = PageHead.Width;
    private const float MonthHeight = 594;
    private const float IssueHeight = 960;
    private const float Inset = 16;
    private const float Gap = 8;

    public static PageColumn Build(Node paper, DailyPageScreen screen)
    {
        var node = Node.Filling("Column", paper);
        var month = Lay.Area(node, "Month", PageHead.Left, Top, Width, MonthHeight, Color.White, Theme.RadiusLarge);
        month.Gradient = Gradient.Down(Color.Bytes(40, 62, 106), Color.Bytes(48, 73, 121));
        const float side = 64;
        var name = Lay.Words(month.Node, "", Inset + side, 16, Width - 2 * (Inset + side), side, 44, Theme.OnColour, Face.Fraunces700, TextAlign.Centre);
        name.ShrinkTo = 30;
        var (earlier, later) = (Arrow("left", "Previous month", Inset), Arrow("right", "Next month", Width - Inset - side));
        var days = CalendarScene.Month(day => node.Get<PageColumn>()!.Clicked_Day(day));
        days.Measures = (52, 86, 432);
        days.Node.SetParent(month.Node);
        days.Rect.Place(Inset, 88, Width - 2 * Inset, MonthHeight - 88 - Inset);

        var special = Lay.Area(node, "Issue", PageHead.Left, Top, Width, IssueHeight, Theme.DeepGreen, Theme.RadiusLarge);
        const float coverWidth = 320;
        const float coverHeight = 450;
        var cover = Node.At("Cover", special.Node, (Width - coverWidth) / 2, PageColumn.CoverTop, coverWidth, coverHeight)
            .Add<HUBSpecialIssue>(static cover => (cover.Plain, cover.TakesHits) = (true, false));
        var pages = Pages(special.Node, out var grid);

        var column = node.Add(
            new PageColumn
            {
                Screen = screen,
                Month = month.Node,
                MonthName = name,
                Earlier = earlier,
                Later = later,
                Days = days,
                Special = special.Rect,
                Cover = cover,
                Pages = pages,
                MakePage = () => Page(grid),
                Heights = (IssueHeight, MonthHeight),
            }
        );
        earlier.Clicked += () => column.Clicked_Month(-1);
        later.Clicked += () => column.Clicked_Month(1);
        return column;

        Button Arrow(string sign, string called, float left)
        {
            var arrow = Node.At(called, month.Node, left, 16, side, side);
            arrow.Add<HitArea>();
            var glyph = Lay.Glyph(arrow, sign, 12, 12, 40, Theme.OnColour.Fade(0.8f));
            return arrow.Add<Button>(button => button.Target = glyph);
        }
    }

    private static ScrollView Pages(Node special, out Node grid)
    {
        const float top = 504;
        var view = Node.At("Pages", special, 0, top, Width, IssueHeight - top - Gap);
        view.Add<Mask>().Radius = Theme.RadiusMedium;
        var content = grid = new Node("Content", view);
        content.Add<ArrowList>();
        content.Rect.Attach(new Vector2(0, 1), new Vector2(0, 1), default, new Vector2(Width, 10));
        content.Add<GridGroup>(static grid =>
        {
            grid.Columns = 2;
            grid.CellSize = new Vector2(264, 212);
            grid.Spacing = new Vector2(Gap);
            grid.Padding = new Padding(Gap, Gap, Gap, 0);
        });
        content.Add<FitContent>(static fit => fit.Height = Fit.Preferred);
        return view.Add<ScrollView>(scroll => scroll.Content = content);
    }

    /// <summary>Builds the button for one page of the issue, with its ring and its number.</summary>
    private static HUBSpecialPage Page(Node grid)
    {
        const float width = 264;
        const float ring = 124;
        const float edge = 6;
        var tile = Lay.Area(grid, "Page", 0, 0, width, 212, Color.White.Fade(0.12f), Theme.RadiusMedium);
        var frame = Node.Filling("Frame", tile.Node)
            .Add<Shape>(static frame =>
                (frame.TakesHits, frame.Paint) = (false, static (painter, size) =>
                    painter.Canvas.DrawRoundRect(
                        edge / 2,
                        edge / 2,
                        size.Width - edge,
                        size.Height - edge,
                        Theme.RadiusMedium - edge / 2,
                        Theme.RadiusMedium - edge / 2,
                        painter.Stroke(Theme.Chosen, edge)
                    )
                )
            );
        var day = Node.At("Ring", tile.Node, (width - ring) / 2, 14, ring, ring).Add<HUBDay>(static day => day.TakesHits = false);
        var title = Lay.Words(tile.Node, "", 0, 150, width, 44, 30, Theme.OnColour, align: TextAlign.Centre);
        var pieces = Node.Filling("Pieces", tile.Node).Add<EventTileContainer>(static pieces => pieces.First = new(358, 197));
        tile.Node.Add<Button>(button => button.Target = tile);
        return tile.Node.Add(
            new HUBSpecialPage
            {
                Day = day,
                Title = title,
                Pieces = pieces,
                Frame = frame,
            }
        );
    }
}
