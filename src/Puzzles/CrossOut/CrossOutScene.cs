namespace Gridwise.Puzzles.CrossOut;

/// <summary>The screen of cross out.</summary>
public static class CrossOutScene
{
    private const float Side = 1312;
    private const float Top = 332;
    private const float MessageHeight = 60;
    private const float MessageGap = 36;

    public static CrossOutScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Cross out");
        var game = desk.Node.Add(new CrossOutGame { Board = new() });
        var screen = desk.Node.Add(new CrossOutScreen { Game = game });
        var board = Node.At("Board", desk.Board, (World.Width - Side) / 2, Top, Side, Side);
        board.Add(game.Board);
        game.Touch = board.Add<TouchBox>();
        game.InputBlocker = GameDesk.Blocker(board);
        game.Message = GameDesk.Line(desk, Top + Side + MessageGap, MessageHeight, 48);
        game.Helpers =
        [
            game.helpButton_HelpMe = GameDesk.Helper(
                desk,
                0,
                1,
                StringTable.Get("Puzzle_solve.cell"),
                "wand",
                "HelperCost",
                Transactions.Helper.Help,
                "helpme.advanced",
                game.Clicked_HelpMe
            ),
        ];
        return screen;
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static CrossOutGame BuildMiniature(Node parent)
    {
        var node = Node.At("Cross out miniature", parent, 0, 0, Side, Side);
        node.Active = false;
        var board = node.Add(new CrossOutBoard { Miniature = true });
        return node.Add(new CrossOutGame { RenderingForTexture = true, Board = board });
    }
}
