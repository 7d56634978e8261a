using Gridwise.Rules.Slides;

namespace Gridwise.Puzzles.Slides;

/// <summary>The parts that the screens of both slide games share.</summary>
public static class SlideDesk
{
    /// <summary>Adds the board and the two helpers.</summary>
    public static void AddParts<TModel>(WideDesk desk, SlideGame<TModel> game, float top, float height)
        where TModel : SlidePuzzle
    {
        var node = Node.At("Board", desk.Board, (World.Width - SlideBoard.Width) / 2, top, SlideBoard.Width, height);
        node.Add(game.Board);
        desk.Printed = () => game.Board.Printed;
        game.Touch = node.Add<TouchBox>();
        game.InputBlocker = GameDesk.Blocker(node);
        game.Helpers =
        [
            game.CheckForErrorsButton = GameDesk.ErrorCheck(desk, 0, 2, "check.errors", game.Clicked_CheckForErrors),
            game.SolveCell = GameDesk.Helper(
                desk,
                1,
                2,
                StringTable.Get("Puzzle_solve.cell"),
                "wand",
                "SolveCellCost",
                Transactions.Helper.SolveCell,
                "solve.cell",
                game.Clicked_SolveCell
            ),
        ];
        game.NoErrors = GameDesk.NoErrors(desk, top + height / 2);
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static TGame BuildMiniature<TGame, TModel>(Node parent, string name, TGame game)
        where TGame : SlideGame<TModel>
        where TModel : SlidePuzzle
    {
        var node = Node.At(name, parent, 0, 0, SlideBoard.Width, SlideBoard.Width);
        node.Active = false;
        node.Add<Panel>();
        Node.Filling("Board", node).Add(game.Board);
        return node.Add(game);
    }

    /// <summary>Converts the rows of an example board to the stored format of a puzzle. # is a blank cell, and a letter with a plus has been placed.</summary>
    public static string ReadHelp(IEnumerable<string[]> rows) =>
        string.Join('\n', rows.Select(static row => string.Concat(row.Select(static sign => sign == "#" ? SlideGrid.Blank : sign[^1]))));

    /// <summary>Shows an example board, centred and as large as possible.</summary>
    /// <param name="squares">The signs of the grid, without the letters outside.</param>
    public static void ShowHelp(Node place, SlideBoard board, SlidePuzzle model, IEnumerable<string> squares)
    {
        foreach (var (cell, sign) in squares.Index())
            if (sign[0] == '+')
                model.SetPlayerCell(cell, model.FindSolution(cell));
        var node = Node.Filling("Slide", place);
        node.Add(board).Lay(model);
        node.Rect.Attach(new(0.5f), new(0.5f), default, board.ContentSize);
        node.Rect.Scale = new(Math.Min(place.Rect.Width / board.ContentSize.X, place.Rect.Height / board.ContentSize.Y));
        board.ShowLetters(model, false);
    }
}
