namespace Gridwise.Puzzles.Circuit;

/// <summary>The screen of circuits.</summary>
public static class CircuitScene
{
    private const float Left = 37;
    private const float Top = 317;
    private const float Side = 1462;

    public static CircuitScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Circuits");
        var game = desk.Node.Add(new CircuitGame { Board = new() });
        var screen = desk.Node.Add(new CircuitScreen { Game = game });
        var ground = Lay.Card(desk.Board, "Board", Left, Top, Side, Side, 18).Node;
        ground.Add(game.Board);
        game.Touch = ground.Add<TouchBox>();
        game.InputBlocker = GameDesk.Blocker(ground);
        game.Helpers =
        [
            game.helpButton_RevealErrors = GameDesk.ErrorCheck(desk, 0, 2, "helpme.errors", game.Clicked_CheckForErrors, ToolKey.HelpersTop, ToolKey.RowWidth),
            game.helpButton_HelpMe = GameDesk.HelpMe(desk, PuzzleType.Circuit, game.Clicked_HelpMe, ToolKey.HelpersTop, ToolKey.RowWidth),
        ];
        game.NoErrors = GameDesk.NoErrors(desk, Top + Side / 2);
        return screen;
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static CircuitGame BuildMiniature(Node parent)
    {
        var node = Node.At("Circuits miniature", parent, 0, 0, Side, Side);
        node.Active = false;
        var board = node.Add(new CircuitBoard { Miniature = true });
        return node.Add(new CircuitGame { RenderingForTexture = true, Board = board });
    }
}
