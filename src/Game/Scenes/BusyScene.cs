namespace Gridwise.Scenes;

/// <summary>The sheet that lies over the screen while a page is laid out behind it.</summary>
public static class BusyScene
{
    public static Node Build(Node parent)
    {
        var sheet = Node.Filling("Busy", parent);
        sheet.Add<Canvas>();
        sheet.Add<CanvasGroup>();
        sheet.Add<Panel>().Color = Theme.Page;
        // An empty page: its cards are there already, its puzzles are on their way.
        for (var row = 0; row < 4; row++)
            for (var column = 0; column < 4; column++) Lay.Area(sheet, "Card", 45 + 374 * column, 300 + 400 * row, 323, 384, Theme.Paper.Fade(0.45f), Theme.RadiusSmall);
        Lay.Words(sheet, "Laying out the page", 0, 960, World.Width, 110, Theme.Title, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        sheet.Active = false;
        return sheet;
    }
}
