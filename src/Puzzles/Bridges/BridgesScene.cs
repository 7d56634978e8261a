using System.Numerics;

namespace Gridwise.Puzzles.Bridges;

/// <summary>The screen of bridges.</summary>
public static class BridgesScene
{
    private const float Top = 226;
    private const float CountTop = 1786;
    private const float CountHeight = 88;
    private const float HelpersTop = 1894;

    public static BridgesScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Bridges");
        var game = desk.Node.Add(new BridgesGame { Board = new() });
        var screen = desk.Node.Add(new BridgesScreen { Game = game });

        var card = Lay.Card(desk.Board, "Board", 0, 0, BridgesBoard.LargestWidth, BridgesBoard.LargestHeight, 18);
        card.Rect.Attach(new(0.5f, 1), new(0.5f, 1), new(0, -Top), card.Rect.Size);
        card.Node.Add(game.Board);
        game.Touch = card.Node.Add<TouchBox>();
        game.InputBlocker = GameDesk.Blocker(card.Node);
        game.bridgeCount = GameDesk.Line(desk, CountTop, CountHeight, Theme.Body, Face.Figtree700);

        game.Helpers =
        [
            game.helpButton_RevealErrors = GameDesk.Helper(
                desk,
                0,
                2,
                StringTable.Get("Bridges_helpme.errors"),
                "eye",
                "CheckForErrorsCost",
                Transactions.Helper.CheckForErrors,
                "helpme.errors",
                game.Clicked_CheckForErrors,
                HelpersTop,
                BridgesBoard.LargestWidth
            ),
            game.helpButton_HelpMe = GameDesk.HelpMe(desk, PuzzleType.Bridges, game.Clicked_HelpMe, HelpersTop, BridgesBoard.LargestWidth),
        ];
        game.NoErrors = GameDesk.NoErrors(desk, Top + BridgesBoard.LargestHeight / 2);
        return screen;
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static BridgesGame BuildMiniature(Node parent)
    {
        var node = Node.At("Bridges miniature", parent, 0, 0, BridgesBoard.LargestHeight, BridgesBoard.LargestHeight);
        node.Active = false;
        node.Add<Panel>(water => (water.Color, water.Radius) = (BridgesBoard.Tile, 18));
        var place = Node.At("Board", node, 0, 0, BridgesBoard.LargestWidth, BridgesBoard.LargestHeight);
        place.Rect.Attach(new(0.5f), new(0.5f), Vector2.Zero, place.Rect.Size);
        return node.Add(new BridgesGame { RenderingForTexture = true, Board = place.Add(new BridgesBoard { Miniature = true }) });
    }
}
