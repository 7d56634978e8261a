namespace Gridwise.Scenes;

/// <summary>The sheet that lies over the screen while a page is laid out behind it: a page that is still to be printed.</summary>
public static class BusyScene
{
    private const float WordsTop = 940, WordsHeight = 128, WordsWidth = 860;

    public static Node Build(Node parent)
    {
        var sheet = Node.Filling("Busy", parent);
        sheet.Add<Canvas>();
        sheet.Add<CanvasGroup>();
        sheet.Add<Panel>().Color = Theme.Page;
        Lay.Area(sheet, "Header", 0, 0, World.Width, Theme.HeaderHeight, Theme.Blue);
        for (var row = 0; row < 4; row++)
            for (var column = 0; column < 4; column++) Lay.Area(sheet, "Tile", 45 + 374 * column, 300 + 400 * row, 323, 384, Theme.Paper.Fade(0.45f), Theme.RadiusSmall);
        var card = Lay.Card(sheet, "Message", (World.Width - WordsWidth) / 2, WordsTop, WordsWidth, WordsHeight, WordsHeight / 2);
        Lay.Words(card.Node, StringTable.Get("page_busy"), 0, 0, WordsWidth, WordsHeight, Theme.Heading, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        sheet.Active = false;
        return sheet;
    }
}
