namespace Gridwise.Rules.Sudoku;

/// <summary>The stored grid of a Sudoku: a byte for each cell, with the digit in the low half and how freely it is given away in the high half.</summary>
public static class SudokuContent
{
    /// <summary>Levels of giving a digit away: never, always, at Medium and Easy, at Easy only.</summary>
    public const byte Hidden = 0, Always = 1, FromMedium = 2, OnlyEasy = 3;

    public static byte Digit(byte cell) => (byte)(cell & 15);

    public static bool IsGiven(byte cell, PuzzleDifficulty difficulty)
    {
        var level = cell >> 4;
        return level > 0 && level <= difficulty switch { PuzzleDifficulty.Easy => OnlyEasy, PuzzleDifficulty.Medium => FromMedium, _ => Always };
    }

    public static byte[] Write(ReadOnlySpan<byte> solution, ReadOnlySpan<byte> levels)
    {
        var grid = new byte[solution.Length];
        for (var cell = 0; cell < grid.Length; cell++) grid[cell] = (byte)(levels[cell] << 4 | solution[cell]);
        return grid;
    }

    /// <summary>Whether these bytes hold a whole and rightly filled grid of this size.</summary>
    public static bool IsSound(ReadOnlySpan<byte> grid, int side)
    {
        if (!SudokuShape.Exists(side) || grid.Length != side * side) return false;
        var solution = new byte[grid.Length];
        for (var cell = 0; cell < grid.Length; cell++) solution[cell] = Digit(grid[cell]);
        return SudokuShape.For(side).IsSolved(solution);
    }
}
