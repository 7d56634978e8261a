namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>The screen of noughts and crosses.</summary>
public static class NoughtsScene
{
    private const float Side = 1326;
    private const float Left = (World.Width - Side) / 2;
    private const float Middle = 1043;

    public static NoughtXScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Noughts and crosses");
        var game = desk.Node.Add(new NoughtXGame { Board = new() });
        var screen = desk.Node.Add(new NoughtXScreen { Game = game });
        desk
            .Node.Add<Button>(ground =>
            {
                ground.Tints = Tints.None;
                ground.TakesFocus = false;
            })
            .Clicked += game.BackgroundClick;

        var paper = Lay.Card(desk.Board, "Board", Left, Middle - Side / 2, Side, Side).Node;
        paper.Add(game.Board);
        game.Touch = paper.Add<TouchBox>();
        game.InputBlocker = GameDesk.Blocker(paper);
        game.NoughtAndCrossObject = Chooser(paper, game);
        game.Helpers =
        [
            game.revealCell = GameDesk.Helper(
                desk,
                0,
                2,
                StringTable.Get("NoughtsCrosses_solve.cell"),
                "wand",
                "SolveCellCost",
                Transactions.Helper.SolveCell,
                "solve.cell",
                game.Clicked_SolveCell
            ),
            game.checkForErrors = GameDesk.ErrorCheck(desk, 1, 2, "check.errors", game.Clicked_CheckForErrors),
        ];
        game.NoErrors = GameDesk.NoErrors(desk, Middle);
        return screen;
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static NoughtXGame BuildMiniature(Node parent)
    {
        var node = Node.At("Noughts and crosses miniature", parent, 0, 0, Side, Side);
        node.Active = false;
        var board = node.Add(new NoughtXBoard { Miniature = true });
        return node.Add(new NoughtXGame { RenderingForTexture = true, Board = board });
    }

    /// <summary>Creates the chooser. One half of the cell is for O, the other for X.</summary>
    private static SymbolChooser Chooser(Node board, NoughtXGame game)
    {
        const float side = 240;
        const float gap = 12;
        const float half = (side - 3 * gap) / 2;
        const float sign = 84;
        var card = Lay.Card(board, "O or X", 0, 0, side, side, side / 9).Node;
        card.Active = false;
        return card.Add(
            new SymbolChooser
            {
                NoughtButton = Half(SymbolChooser.Nought, gap, game.Clicked_OButton),
                CrossButton = Half(SymbolChooser.Cross, 2 * gap + half, game.ClickedXButton),
                NoughtAndCrossInputAnimator = card.Add<Tween>(tween => tween.Duration = Theme.Press),
            }
        );

        Button Half(string name, float left, Action pressed)
        {
            var ground = Lay.Area(card, name, left, gap, half, side - 2 * gap, Theme.Action, side / 9 - gap / 2);
            var node = Node.At("Sign", ground.Node, (half - sign) / 2, (side - 2 * gap - sign) / 2, sign, sign);
            node.Add(new SymbolSign { IsCross = name == SymbolChooser.Cross, TakesHits = false });
            var button = ground.Node.Add<Button>(button =>
            {
                button.Target = ground;
                button.TakesFocus = false;
            });
            button.Clicked += pressed;
            return button;
        }
    }
}
