/*
 * Scans the cells inside the revealed border, either up to the first mark or to the end with three
 * counts, reading each byte through PictureCrossCell; no count is kept between calls and the board
 * isn't changed.
 */
namespace Gridwise.Rules.PictureCross;

/// <summary>Measures the player's progress. Only cells that aren't revealed by the difficulty count.</summary>
public static class PictureCrossProgress
{
    public static bool IsBlank(byte[,] pixels, bool colorPuzzle, PuzzleDifficulty difficulty)
    {
        var rings = PictureCrossReveal.Rings(difficulty);
        // If a side is at most twice the rings, no cell is visited and the board counts as blank:
        // with 2 rings and 4 rows, the loop would start at 2 and end below 2.
        for (var row = rings; row < pixels.GetLength(0) - rings; row++)
        {
            for (var column = rings; column < pixels.GetLength(1) - rings; column++)
            {
                if (PictureCrossCell.PlayerState(pixels[row, column], colorPuzzle) != pixelstate.blank)
                    return false;
            }
        }
        return true;
    }

    /// <summary>The filled cells and the mistakes, both as percentages of the cells that have to be filled.</summary>
    public static (float Filled, float Errors) Measure(byte[,] pixels, bool colorPuzzle, PuzzleDifficulty difficulty)
    {
        var rings = PictureCrossReveal.Rings(difficulty);
        int toFill = 0;
        int filled = 0;
        int errors = 0;
        for (var row = rings; row < pixels.GetLength(0) - rings; row++)
        {
            for (var column = rings; column < pixels.GetLength(1) - rings; column++)
            {
                var cell = pixels[row, column];
                if ((cell & PictureCrossCell.SolutionMask(colorPuzzle)) != 0)
                    toFill++;
                // Wrongly filled cells count as well, so 12 filled cells where 10 belong give 120
                // percent.
                if (PictureCrossCell.PlayerState(cell, colorPuzzle) >= pixelstate.filled)
                    filled++;
                if (PictureCrossCell.IsMistake(cell, colorPuzzle))
                    errors++;
            }
        }
        // Avoids a division by zero. Mistakes are then reported as 0 too.
        return toFill == 0 ? (0, 0) : (filled * 100f / toFill, errors * 100f / toFill);
    }
}
