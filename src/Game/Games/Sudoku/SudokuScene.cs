namespace Gridwise.Games.Sudoku;

/// <summary>The screen of Sudoku and Killer Sudoku.</summary>
public static class SudokuScene
{
    private const float Left = 105, Top = 232, BoardSide = 9 * SudokuBoard.cellSize + 2 * SudokuBoard.Frame;
    private const float KeysTop = 1588, KeyWidth = 134, KeyGap = 15, PenHeight = 164, PencilHeight = 96, SignRoom = 65;

    public static SudokuScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Sudoku");
        var game = desk.Add<SudokuGame>();
        var screen = desk.Add<SudokuScreen>(screen => screen.Game = game);
        desk.Add<Button>(ground =>
        {
            ground.Tints = Tints.None;
            ground.TakesFocus = false;
        }).Clicked += () => game.Clicked_Cell(-1);

        game.Board = Board(desk, game);
        game.numberButtons = Keys<SudokuNumberButton>(desk, "Pen", KeysTop, PenHeight, game.Clicked_Pen, null, out var pen);
        game.pencilButtons = Keys<SudokuPencilButton>(desk, "Pencil", KeysTop + PenHeight + 4, PencilHeight, game.Clicked_Pencil, game.Clicked_Pencil_Long, out var pencil);
        PenOrPencil(game, pen, pencil);

        game.Helpers =
        [
            game.helpButton_ShowPencil = GameDesk.Helper(desk, 0, 3, StringTable.Get("Puzzle_show.pencil"), "pencil", "ShowPencilMarksCost", Transactions.Helper.ShowPencils, "show.pencil", game.Clicked_ShowPencilNumbers),
            game.helpButton_CheckErrors = GameDesk.Helper(desk, 1, 3, StringTable.Get("Puzzle_check.errors"), "eye", "CheckForErrorsCost", Transactions.Helper.CheckForErrors, "check.errors", game.Clicked_CheckForErrors),
            game.helpButton_SolveCell = GameDesk.Helper(desk, 2, 3, StringTable.Get("Puzzle_solve.cell"), "wand", "SolveCellCost", Transactions.Helper.SolveCell, "solve.cell", game.Clicked_SolveCell),
        ];
        game.NoErrors = GameDesk.NoErrors(desk, Top + BoardSide / 2);
        return screen;
    }

    /// <summary>The view that draws tiles.</summary>
    public static SudokuGame BuildMiniature(Node parent)
    {
        var node = Node.At("Sudoku miniature", parent, 0, 0, BoardSide, BoardSide);
        node.Active = false;
        node.Add<Panel>(paper => paper.Radius = 18);
        var board = node.Add<SudokuBoard>();
        return node.Add(new SudokuGame { RenderingForTexture = true, Board = board });
    }

    private static SudokuBoard Board(Node desk, SudokuGame game)
    {
        var paper = Lay.Card(desk, "Board", Left, Top, BoardSide, BoardSide, 18).Node;
        var board = paper.Add<SudokuBoard>();
        var touch = paper.Add<TouchBox>();
        touch.onTouchBegan += at => Touch(at, at.tapCount == 2 ? game.DoubleClicked_Cell : game.Clicked_Cell);
        touch.onTouchHeld += at => Touch(at, game.LongPress_Cell);
        game.InputBlocker = GameDesk.Blocker(paper);
        return board;

        void Touch(TouchData at, Action<int> act)
        {
            if (!board.TryFindCell(at.localPosition, out var x, out var y)) return;
            game.TouchedByHand();
            act(x + 16 * y);
        }
    }

    /// <summary>A row of keys with its sign before them. The keys stand in the middle, however many there are.</summary>
    private static List<T> Keys<T>(Node desk, string name, float top, float height, Action<int> pressed, Action<int>? held, out Icon sign) where T : DigitKey, new()
    {
        var row = Node.At(name, desk, Left - SignRoom - KeyGap, top, BoardSide + 2 * (SignRoom + KeyGap), height);
        row.Add<HorizontalGroup>(group =>
        {
            group.Align = Align.MiddleCentre;
            group.Spacing = KeyGap;
        });
        var place = Node.At("Sign", row, 0, 0, SignRoom, height);
        sign = Lay.Glyph(place, name.ToLowerInvariant(), 0, (height - 56) / 2, 56);
        sign.TakesHits = true;
        var keys = new List<T>();
        for (var number = 1; number <= 9; number++)
        {
            var digit = number;
            var node = Node.At($"{name} {digit}", row, 0, 0, KeyWidth, height);
            var key = node.Add(new T { Digit = digit });
            key.Button = node.Add<ButtonEx>(button => button.Target = key);
            key.Button.Clicked += () => pressed(digit);
            key.Button.LongPressed += () => (held ?? pressed)(digit);
            keys.Add(key);
        }
        Node.At("Balance", row, 0, 0, SignRoom, height);
        return keys;
    }

    /// <summary>The brighter sign tells which row typed digits press; a press on a sign changes it.</summary>
    private static void PenOrPencil(SudokuGame game, Icon pen, Icon pencil)
    {
        pen.Node.Add<Button>(button => button.TakesFocus = false).Clicked += () => game.Pencilling = false;
        pencil.Node.Add<Button>(button => button.TakesFocus = false).Clicked += () => game.Pencilling = true;
        game.PencillingChanged += Show;
        Show(false);

        void Show(bool pencilling) => (pen.Color, pencil.Color) = pencilling ? (Theme.InkFaint, Theme.Action) : (Theme.Action, Theme.InkFaint);
    }
}
