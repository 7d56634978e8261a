namespace Gridwise.Games.Digits;

/// <summary>The screen that games of digits have in common: the board, the keys below it, and three helpers.</summary>
public static class DigitDesk
{
    /// <summary>The side of every board.</summary>
    public const float BoardSide = 1326;

    private const float Left = 105, Top = 232, KeysTop = 1588;

    /// <summary>Lays the desk of a game whose components stand on it already.</summary>
    /// <param name="pencilCost">The content setting that holds the price of pencil marks.</param>
    public static void Furnish<TModel, TCell>(Node desk, DigitGame<TModel, TCell> game, DigitBoard<TModel, TCell> board, string pencilCost) where TModel : DigitPuzzle where TCell : DigitSquare, new()
    {
        desk.Add<Button>(ground =>
        {
            ground.Tints = Tints.None;
            ground.TakesFocus = false;
        }).Clicked += () => game.Clicked_Cell(-1);

        var paper = Lay.Card(desk, "Board", Left, Top, BoardSide, BoardSide, 18).Node;
        game.Board = paper.Add(board);
        game.Touch = paper.Add<TouchBox>();
        game.InputBlocker = GameDesk.Blocker(paper);
        game.Keys = DigitKeys.Build(desk, Left, KeysTop, BoardSide, game.Clicked_Pen, game.Clicked_Pencil, game.Clicked_Pencil_Long);
        game.Helpers =
        [
            game.helpButton_ShowPencil = GameDesk.Helper(desk, 0, 3, StringTable.Get("Puzzle_show.pencil"), "pencil", pencilCost, Transactions.Helper.ShowPencils, "show.pencil", game.Clicked_ShowPencilNumbers),
            game.helpButton_CheckErrors = GameDesk.Helper(desk, 1, 3, StringTable.Get("Puzzle_check.errors"), "eye", "CheckForErrorsCost", Transactions.Helper.CheckForErrors, "check.errors", game.Clicked_CheckForErrors),
            game.helpButton_SolveCell = GameDesk.Helper(desk, 2, 3, StringTable.Get("Puzzle_solve.cell"), "wand", "SolveCellCost", Transactions.Helper.SolveCell, "solve.cell", game.Clicked_SolveCell),
        ];
        game.NoErrors = GameDesk.NoErrors(desk, Top + BoardSide / 2);
    }

    /// <summary>The view that draws tiles.</summary>
    public static TGame BuildMiniature<TGame, TModel, TCell>(Node parent, TGame game, DigitBoard<TModel, TCell> board) where TGame : DigitGame<TModel, TCell> where TModel : DigitPuzzle where TCell : DigitSquare, new()
    {
        var node = Node.At("Miniature", parent, 0, 0, BoardSide, BoardSide);
        node.Active = false;
        node.Add<Panel>(paper => paper.Radius = 18);
        game.Board = node.Add(board);
        return node.Add(game);
    }
}
