/*
 * Assembles the nodes for playing the puzzle and for its miniature. Build creates the game with
 * its board first, then adds the paper, touch area, tools and help buttons and hands them to the
 * game. BuildMiniature needs just a board and a game that renders to a texture.
 */
namespace Gridwise.Puzzles.ChargeUp;

/// <summary>The screen of cars and chargers.</summary>
public static class ChargeUpScene
{
    private const float Left = 195;
    private const float Top = 226;
    private const float Width = 1146;
    private const float Height = 1462;

    public static CampsiteScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Charge up");
        var game = desk.Node.Add(new CampsiteGame { Board = new CampsiteBoard() });
        var screen = desk.Node.Add(new CampsiteScreen { Game = game });
        var paper = Lay.Card(desk.Board, "Board", Left, Top, Width, Height, 18).Node;
        paper.Add(game.Board);
        game.Touch = paper.Add(new TouchBox { RightDraws = true });
        game.InputBlocker = GameDesk.Blocker(paper);
        var tools = ToolRow.Build(desk);
        game.PieceTool = ToolKey.Build(
            tools,
            StringTable.Get("ChargeUp_car"),
            static painter =>
            {
                // The default side means no connection, so the icon is a car without a cable.
                painter.Canvas.Scale(0.8f);
                CarParkArt.PaintCar(painter, 0, default);
            },
            '1',
            game.Clicked_Fill
        );
        game.EmptyTool = ToolKey.Build(
            tools,
            StringTable.Get("ChargeUp_floor"),
            static painter =>
            {
                // The tarmac is drawn before the scaling, which therefore enlarges the cross
                // alone.
                painter.Canvas.DrawRoundRect(new(-40, -40, 40, 40), 10, 10, painter.Fill(CarParkArt.Tarmac));
                painter.Canvas.Scale(1.2f);
                CarParkArt.PaintFloor(painter);
            },
            '2',
            game.Clicked_Blank
        );
        // The list and the properties must hold the same buttons, because CanHelp compares a
        // helper with helpButton_HelpMe.
        game.Helpers =
        [
            game.helpButton_RevealErrors = GameDesk.ErrorCheck(desk, 0, 2, "helpme.errors", game.Clicked_CheckForErrors, ToolKey.HelpersTop, ToolKey.RowWidth),
            game.helpButton_HelpMe = GameDesk.HelpMe(desk, PuzzleType.ChargeUp, game.Clicked_HelpMe, ToolKey.HelpersTop, ToolKey.RowWidth),
        ];
        game.NoErrors = GameDesk.NoErrors(desk, Top + Height / 2);
        return screen;
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static CampsiteGame BuildMiniature(Node parent)
    {
        // This size is provisional: ShowBoard replaces it with MiniatureSize for the puzzle's
        // columns and rows.
        var node = Node.At("Charge up miniature", parent, 0, 0, Width, Height);
        node.Active = false;
        node.Add<Panel>();
        var board = node.Add(new CampsiteBoard { Miniature = true });
        return node.Add(new CampsiteGame { RenderingForTexture = true, Board = board });
    }
}
