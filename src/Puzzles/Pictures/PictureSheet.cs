namespace Gridwise.Puzzles.Pictures;

/// <summary>Creates the sheet for games in which a picture is uncovered. It fills the width of the page, and can be zoomed.</summary>
public static class PictureSheet
{
    public const float Left = 37;
    public const float Side = 1462;
    public const float HelpersTop = 1894;

    private const float Inset = 5;
    private const float HelpersGap = 24;

    /// <summary>The position of the sheet if there are no tools below it.</summary>
    public const float MiddleTop = 317;

    public static (ScrollRectPinchZoom Zoom, TouchBox Touch) Build(WideDesk desk, float top, Graphic board)
    {
        var sheet = Lay.Card(desk.Board, "Sheet", Left, top, Side, Side, 18).Node;
        return GameDesk.Zoomed(Node.At("View", sheet, Inset, Inset, Side - 2 * Inset, Side - 2 * Inset), board);
    }

    /// <summary>Creates the two paid helpers. The end of their row can be kept free for something else.</summary>
    public static (HelpButton Errors, HelpButton Help) Helpers(WideDesk desk, PuzzleType type, string costKey, Action errors, Action help, float besides = 0)
    {
        var spared = besides > 0 ? besides + HelpersGap : 0;
        return (
            GameDesk.ErrorCheck(desk, 0, 2, "check.errors", errors, HelpersTop, Side, spared, costKey),
            GameDesk.Helper(desk, 1, 2, StringTable.Of(type, "help.me"), "bulb", costKey, Transactions.Helper.Help, "help.me", help, HelpersTop, Side, spared)
        );
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles, with only the board.</summary>
    public static Node Miniature(Node parent, string name, Graphic board)
    {
        var node = Node.At(name, parent, 0, 0, Side - 2 * Inset, Side - 2 * Inset);
        node.Active = false;
        node.Add(board);
        return node;
    }
}
