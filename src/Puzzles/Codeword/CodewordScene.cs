using Gridwise.Puzzles.Letters;

namespace Gridwise.Puzzles.Codeword;

/// <summary>The screen of the codeword.</summary>
public static class CodewordScene
{
    private const float Side = 1236;
    private const float Top = 226;
    private const float KeysTop = 1480;
    private const float KeysHeight = 382;

    public static Codeword Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Codeword");
        var game = desk.Node.Add(new CodewordGame { Board = new() { IsCode = true } });
        var screen = desk.Node.Add(new Codeword { Game = game });
        var board = Node.At("Board", desk.Board, (World.Width - Side) / 2, Top, Side, Side);
        board.Add(game.Board);
        game.Touch = board.Add<TouchBox>();
        game.InputBlocker = GameDesk.Blocker(board);
        var keys = LetterKeys.Build<CodewordLetterButton>(desk.Column, KeysTop, KeysHeight, 26, key => game.Clicked_Letter(game.Keys[key].SelectedLetter));
        (keys.RowHeight, keys.RowStep) = (120, 131);
        (keys.LongestRow, keys.InColumn) = (7, (176, 100));
        game.Helpers =
        [
            game.checkForErrors = GameDesk.ErrorCheck(desk, 0, 2, "check.errors", game.Clicked_CheckForErrors),
            game.revealCell = GameDesk.Helper(
                desk,
                1,
                2,
                StringTable.Get("Codeword_solve.cell"),
                "wand",
                "SolveCellCost",
                Transactions.Helper.SolveCell,
                "solve.cell",
                game.Clicked_SolveCell
            ),
        ];
        game.NoErrors = GameDesk.NoErrors(desk, Top + Side / 2);
        return screen;
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static CodewordGame BuildMiniature(Node parent)
    {
        var node = Node.At("Codeword miniature", parent, 0, 0, Side, Side);
        node.Active = false;
        var board = node.Add(new CrosswordBoard { IsCode = true, Miniature = true });
        return node.Add(new CodewordGame { RenderingForTexture = true, Board = board });
    }
}
