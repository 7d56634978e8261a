namespace Gridwise.Pictures;

/// <summary>Measures how symmetric a picture is. Faces and buildings should stay symmetric.</summary>
public static class Symmetry
{
    /// <summary>The position of the symmetry axis, as the sum of a column and its mirrored one. The axis is in the middle of the drawing.</summary>
    public static int Axis(byte[,] cells)
    {
        var side = cells.GetLength(0);
        var drawn = Enumerable.Range(0, side).Where(column => Enumerable.Range(0, side).Any(row => cells[row, column] > 0)).DefaultIfEmpty(0).ToArray();
        return drawn[0] + drawn[^1];
    }

    /// <summary>The share of filled cells with the same colour as their mirrored cell.</summary>
    public static double Of(byte[,] cells)
    {
        int side = cells.GetLength(0);
        int axis = Axis(cells);
        int drawn = 0;
        int even = 0;
        for (var row = 0; row < side; row++)
        {
            for (var column = 0; column < side; column++)
            {
                if (cells[row, column] == 0)
                    continue;
                drawn++;
                if (cells[row, column] == cells[row, axis - column])
                    even++;
            }
        }
        return drawn == 0 ? 0 : (double)even / drawn;
    }
}
