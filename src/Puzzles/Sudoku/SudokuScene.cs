using Gridwise.Games.Digits;

namespace Gridwise.Games.Sudoku;

/// <summary>The screen of Sudoku and Killer Sudoku.</summary>
public static class SudokuScene
{
    public static SudokuScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Sudoku");
        var game = desk.Node.Add(new SudokuGame { Board = new SudokuBoard() });
        DigitDesk.Furnish(desk, game, "ShowPencilMarksCost");
        return desk.Node.Add(new SudokuScreen { Game = game });
    }

    /// <summary>The view that draws tiles.</summary>
    public static GameView<PuzzleData_Sudoku> BuildMiniature(Node parent) => DigitDesk.BuildMiniature(parent, new SudokuGame { RenderingForTexture = true, Board = new SudokuBoard() });
}
