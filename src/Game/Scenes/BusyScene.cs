namespace Gridwise.Scenes;

/// <summary>Builds the screen that is shown while a page is being laid out. It looks like a page that isn't printed yet.</summary>
public static class BusyScene
{
    private const float WordsMiddle = 1004;

    public static Node Build(Node parent)
    {
        var sheet = Node.Filling("Busy", parent);
        sheet.Add<Canvas>();
        sheet.Add<CanvasGroup>();
        sheet.Add<Panel>().Color = Theme.Page;
        var wide = WideSheet.Build(sheet, Theme.Page);
        var both = SheetLayer.Build("Page", sheet);
        var page = both.Node;
        wide.Turned += () => page.Active = !wide.IsWide;
        for (var tile = 0; tile < 15; tile++)
            Lay.Area(wide.Paper, "Tile", 48 + 406 * (tile % 5), 48 + 486 * (tile / 5), 368, 466, Theme.Paper.Fade(0.45f), Theme.RadiusSmall);
        Message(wide.Paper, 1032, 768);
        Lay.Area(page, "Header", 0, 0, World.Width, Theme.HeaderHeight, Theme.Blue);
        var tiles = Enumerable.Range(0, 16).Select(_ => Lay.Area(page, "Tile", 0, 0, 10, 10, Theme.Paper.Fade(0.45f), Theme.RadiusSmall)).ToArray();
        Message(MiddleLayer.Build(page), World.Width / 2, WordsMiddle);
        both.LayoutChanged += LayTiles;
        LayTiles();
        sheet.Active = false;
        return sheet;

        void LayTiles()
        {
            var grid = DailyPageScene.Grid;
            foreach (var (place, tile) in tiles.Index())
            {
                var (column, row) = (place % grid.Columns, place / grid.Columns);
                tile.Node.Active = row < grid.Rows;
                var (left, top, width, height) = grid.CellArea(column + 1, row + 1, 1, 1);
                if (World.Current.Longer > 0)
                    Lay.Scaled(tile.Rect, left * grid.Scale, DailyPageScene.TilesTop + top * grid.Scale, width, height, grid.Scale);
                else
                    Lay.Scaled(tile.Rect, 45 + 374 * column, 300 + 400 * row, 323, 384, 1);
            }
        }
    }

    private static void Message(Node parent, float x, float y)
    {
        const float width = 860;
        const float height = 128;
        var card = Lay.Card(parent, "Message", x - width / 2, y - height / 2, width, height, height / 2);
        Lay.Words(card.Node, StringTable.Get("page_busy"), 0, 0, width, height, Theme.Heading, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
    }
}
