namespace Gridwise.Puzzles.Digits;

/// <summary>Creates the screen that all games with digits share: the board, the keys below it, and three helpers.</summary>
public static class DigitDesk
{
    /// <summary>The width and height of every board.</summary>
    public const float BoardSide = 1326;

    private const float Left = 105;
    private const float Top = 232;
    private const float KeysTop = 1588;

    /// <param name="pencilCost">The name of the content setting with the price of pencil marks.</param>
    public static TScreen Build<TScreen, TModel, TCell>(Node parent, string name, TScreen screen, DigitGame<TModel, TCell> game, string pencilCost)
        where TScreen : GameScreen<TModel>
        where TModel : DigitPuzzle
        where TCell : DigitSquare, new()
    {
        var desk = GameDesk.Build(parent, name);
        desk.Node.Add(game);
        desk
            .Node.Add<Button>(ground =>
            {
                ground.Tints = Tints.None;
                ground.TakesFocus = false;
            })
            .Clicked += () => game.Clicked_Cell(-1);

        var paper = Lay.Card(desk.Board, "Board", Left, Top, BoardSide, BoardSide, 18).Node;
        (game.Zoom, game.Touch) = GameDesk.Zoomed(Node.At("View", paper, 0, 0, BoardSide, BoardSide), game.Board);
        game.InputBlocker = GameDesk.Blocker(paper);
        game.Keys = DigitKeys.Build(desk.Column, Left, KeysTop, BoardSide, game.Clicked_Pen, game.Clicked_Pencil, game.Clicked_Pencil_Long);
        game.Helpers =
        [
            game.helpButton_ShowPencil = GameDesk.Helper(
                desk,
                0,
                3,
                StringTable.Get("Puzzle_show.pencil"),
                "pencil",
                pencilCost,
                Transactions.Helper.ShowPencils,
                "show.pencil",
                game.Clicked_ShowPencilNumbers
            ),
            game.helpButton_CheckErrors = GameDesk.ErrorCheck(desk, 1, 3, "check.errors", game.Clicked_CheckForErrors),
            game.helpButton_SolveCell = GameDesk.Helper(
                desk,
                2,
                3,
                StringTable.Get("Puzzle_solve.cell"),
                "wand",
                "SolveCellCost",
                Transactions.Helper.SolveCell,
                "solve.cell",
                game.Clicked_SolveCell
            ),
        ];
        game.NoErrors = GameDesk.NoErrors(desk, Top + BoardSide / 2);
        return desk.Node.Add(screen);
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static GameView<TModel> BuildMiniature<TModel, TCell>(Node parent, DigitGame<TModel, TCell> game)
        where TModel : DigitPuzzle
        where TCell : DigitSquare, new()
    {
        var node = Node.At("Miniature", parent, 0, 0, BoardSide, BoardSide);
        node.Active = false;
        node.Add<Panel>(paper => paper.Radius = 18);
        node.Add(game.Board);
        return node.Add(game);
    }

    /// <summary>Shows the example board of a help page, as large as possible.</summary>
    public static void BuildHelp<TModel, TCell>(Node page, DigitBoard<TModel, TCell> board, TCell[] cells, int columns)
        where TModel : DigitPuzzle
        where TCell : DigitSquare
    {
        var node = Node.At("Worked board", page, (page.Rect.Width - BoardSide) / 2, (page.Rect.Height - BoardSide) / 2, BoardSide, BoardSide);
        node.Rect.Scale = new(page.Rect.Width / BoardSide);
        node.Add(board).Show(cells, columns, cells.Length / columns);
    }

    /// <summary>Reads a cell of a help page: a given digit, one that the explained step has written, pencil marks, or nothing.</summary>
    public static TCell ReadCell<TCell>(string signs)
        where TCell : DigitSquare, new()
    {
        var cell = new TCell();
        var digits = signs.Where(char.IsAsciiDigit).Select(static digit => digit - '0').ToArray();
        if (digits.Length == 0)
            return cell;
        if (signs[0] == ':')
            cell.PencilNumbers(digits);
        else if (signs[0] == '+')
            cell.PenNumber(digits[0], false);
        else
            cell.Load(NumberCell.Fixed, digits[0]);
        if (signs[0] == '+')
            cell.Hilight(digits[0]);
        return cell;
    }
}
