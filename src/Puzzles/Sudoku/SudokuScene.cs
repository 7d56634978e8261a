using Gridwise.Puzzles.Digits;

namespace Gridwise.Puzzles.Sudoku;

/// <summary>The screen of Sudoku and Killer Sudoku.</summary>
public static class SudokuScene
{
    public static SudokuScreen Build(Node parent)
    {
        var game = new SudokuGame { Board = new SudokuBoard() };
        return DigitDesk.Build(parent, "Sudoku", new SudokuScreen { Game = game }, game, "ShowPencilMarksCost");
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static GameView<PuzzleData_Sudoku> BuildMiniature(Node parent) =>
        DigitDesk.BuildMiniature(parent, new SudokuGame { RenderingForTexture = true, Board = new SudokuBoard() });
}
