/*
 * Builds the node tree and wires it together: the game gets the board it drives, the touch area,
 * the tools and the helpers, and the screen gets the game. The full screen has two layouts,
 * between which the desk's SheetTurned event switches. The miniature has just a panel, a board and
 * a game, so the game's fleet list and help buttons stay null there.
 */
using Gridwise.Rules.Armada;

namespace Gridwise.Puzzles.Armada;

/// <summary>The screen of battleships.</summary>
public static class ArmadaScene
{
    private const float Left = 37;
    private const float Top = 226;
    private const float Width = 1462;
    private const float Height = 1454;

    public static ArmadaScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Armada");
        var board = new ArmadaBoard();
        var game = desk.Node.Add(new ArmadaGame { Board = board });
        var screen = desk.Node.Add(new ArmadaScreen { Game = game });
        var paper = Lay.Card(desk.Board, "Board", Left, Top, Width, Height, 18).Node;
        paper.Add(board);
        // Board and paper must change together, since IsAlone selects a sea rectangle made for the
        // square paper. On the page, the board paints the fleet itself and needs the space above
        // the sea.
        desk.SheetTurned += () =>
        {
            board.IsAlone = desk.IsWide;
            paper.Rect.Place(Left, Top, desk.IsWide ? WideDesk.Side : Width, desk.IsWide ? WideDesk.Side : Height);
        };
        game.Touch = paper.Add(new TouchBox { RightDraws = true });
        game.InputBlocker = GameDesk.Blocker(paper);
        var fleet = Lay.Card(desk.Column, "Fleet", 0, 0, 0, 0, 18).Node;
        // The list starts hidden and without size. FleetList.LayIn activates it for the wide sheet
        // and LayOnPage hides it again, so the fleet isn't shown twice.
        fleet.Active = false;
        game.Fleet = fleet.Add<FleetList>();
        var tools = ToolRow.Build(desk);
        game.PieceTool = ToolKey.Build(
            tools,
            StringTable.Get("Armada_boat"),
            static painter =>
            {
                // Scaling comes first, so the moves below are in cell units. The ends are centred
                // at -50 and 50 and together span -86 to 86, which is about 95 wide after scaling.
                painter.Canvas.Scale(0.55f);
                painter.Canvas.Translate(-SeaArt.CellSide / 2, 0);
                SeaArt.PaintPiece(painter, aCellState.Boat_Left, GameSaveManager.InkColor);
                painter.Canvas.Translate(SeaArt.CellSide, 0);
                SeaArt.PaintPiece(painter, aCellState.Boat_Right, GameSaveManager.InkColor);
            },
            '1',
            game.Clicked_Fill
        );
        game.EmptyTool = ToolKey.Build(
            tools,
            StringTable.Get("Armada_water"),
            static painter =>
            {
                // The moves add up: the first wave lies 12 above the centre, the second 12 below
                // it.
                painter.Canvas.Translate(0, -12);
                SeaArt.PaintWave(painter);
                painter.Canvas.Translate(0, 24);
                SeaArt.PaintWave(painter);
            },
            '2',
            game.Clicked_Blank
        );
        // Each button is stored in its property as well as in the list, because CanHelp recognises
        // the help button by comparing it with that property.
        game.Helpers =
        [
            game.helpButton_RevealErrors = GameDesk.ErrorCheck(desk, 0, 2, "helpme.errors", game.Clicked_CheckForErrors, ToolKey.HelpersTop, ToolKey.RowWidth),
            game.helpButton_HelpMe = GameDesk.HelpMe(desk, PuzzleType.Armada, game.Clicked_HelpMe, ToolKey.HelpersTop, ToolKey.RowWidth),
        ];
        game.NoErrors = GameDesk.NoErrors(desk, Top + Height / 2);
        return screen;
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static ArmadaGame BuildMiniature(Node parent)
    {
        var node = Node.At("Armada miniature", parent, 0, 0, ArmadaBoard.MiniatureSide, ArmadaBoard.MiniatureSide);
        node.Active = false;
        // Open cells are white like paper, whatever the colour of their tile.
        node.Add<Panel>();
        var board = node.Add(new ArmadaBoard { Miniature = true });
        return node.Add(new ArmadaGame { RenderingForTexture = true, Board = board });
    }
}
