namespace Gridwise.Rules.Sudoku;

/// <summary>The stored grid of a Sudoku: a byte per cell, with its digit in the low half, and in the high half the difficulties at which the digit is
/// given.</summary>
public static class SudokuContent
{
    /// <summary>When a digit is given: never, always, at medium and easy, or only at easy.</summary>
    public const byte Hidden = 0;
    public const byte Always = 1;
    public const byte FromMedium = 2;
    public const byte OnlyEasy = 3;

    public static byte Digit(byte cell) => (byte)(cell & 15);

    public static bool IsGiven(byte cell, PuzzleDifficulty difficulty)
    {
        var level = cell >> 4;
        return level > 0
            && level
                <= difficulty switch
                {
                    PuzzleDifficulty.Easy => OnlyEasy,
                    PuzzleDifficulty.Medium => FromMedium,
                    _ => Always,
                };
    }

    public static byte[] Write(ReadOnlySpan<byte> solution, ReadOnlySpan<byte> levels)
    {
        var grid = new byte[solution.Length];
        for (var cell = 0; cell < grid.Length; cell++)
            grid[cell] = (byte)(levels[cell] << 4 | solution[cell]);
        return grid;
    }

    /// <summary>Whether the data is a complete and correctly solved grid of this size.</summary>
    public static bool IsSound(ReadOnlySpan<byte> grid, int side)
    {
        if (!SudokuShape.Exists(side) || grid.Length != side * side)
            return false;
        var solution = new byte[grid.Length];
        for (var cell = 0; cell < grid.Length; cell++)
            solution[cell] = Digit(grid[cell]);
        return SudokuShape.For(side).IsSolved(solution);
    }
}
