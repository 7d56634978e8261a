namespace Gridwise.Rules.PictureSweep;

/// <summary>The cells that a number refers to: its own and up to eight around it, with their state on the player's board.</summary>
/// <param name="Cells">The cells, row by row.</param>
/// <param name="Filled">How many of them are filled.</param>
/// <param name="Crossed">How many of them are crossed out.</param>
public readonly record struct SweepSquare(IReadOnlyList<int> Cells, int Filled, int Crossed)
{
    public int Open => Cells.Count - Filled - Crossed;

    public static SweepSquare Around(int cell, int width, int height, Func<int, bool> isFilled, Func<int, bool> isCrossed)
    {
        var cells = new List<int>(9);
        var (row, column) = (cell / width, cell % width);
        for (var y = Math.Max(row - 1, 0); y <= Math.Min(row + 1, height - 1); y++)
        for (var x = Math.Max(column - 1, 0); x <= Math.Min(column + 1, width - 1); x++)
            cells.Add(y * width + x);
        return new(cells, cells.Count(isFilled), cells.Count(isCrossed));
    }

    /// <summary>Whether all open cells must be filled.</summary>
    public bool Fills(int number) => number > 0 && (Cells.Count == number || Cells.Count - Crossed == number);

    /// <summary>Whether all open cells must be empty.</summary>
    public bool Crosses(int number) => number > 0 && Filled == number;
}
