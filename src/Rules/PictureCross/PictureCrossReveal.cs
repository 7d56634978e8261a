namespace Gridwise.Rules.PictureCross;

/// <summary>Reveals the outermost rows and columns of the board at the easier difficulties.</summary>
public static class PictureCrossReveal
{
    public static int Rings(PuzzleDifficulty difficulty) =>
        difficulty switch
        {
            PuzzleDifficulty.Easy => 2,
            PuzzleDifficulty.Medium => 1,
            _ => 0,
        };

    /// <summary>Marks all cells in the outermost rows and columns as in the solution.</summary>
    public static void Apply(byte[,] pixels, bool colorPuzzle, int rings)
    {
        int height = pixels.GetLength(0);
        int width = pixels.GetLength(1);
        for (var row = 0; row < height; row++)
        {
            for (var column = 0; column < width; column++)
            {
                var ring = Math.Min(Math.Min(row, height - 1 - row), Math.Min(column, width - 1 - column));
                if (ring < rings)
                    pixels[row, column] = PictureCrossCell.Resolved(pixels[row, column], colorPuzzle);
            }
        }
    }
}
