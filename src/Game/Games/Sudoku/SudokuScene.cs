/*
 * Puts Sudoku's nodes together: Build furnishes a whole desk around one game and returns the
 * screen holding that game, while BuildMiniature makes a separate game with RenderingForTexture
 * set and its own board.
 */
using Gridwise.Games.Digits;

namespace Gridwise.Games.Sudoku;

/// <summary>The screen of Sudoku and Killer Sudoku.</summary>
public static class SudokuScene
{
    public static SudokuScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Sudoku");
        var game = desk.Add<SudokuGame>();
        DigitDesk.Furnish(desk, game, new SudokuBoard(), "ShowPencilMarksCost");
        return desk.Add<SudokuScreen>(screen => screen.Game = game);
    }

    /// <summary>The view that draws tiles.</summary>
    public static SudokuGame BuildMiniature(Node parent) => DigitDesk.BuildMiniature(parent, new SudokuGame { RenderingForTexture = true }, new SudokuBoard());
}
