namespace Gridwise.Pictures;

/// <summary>How far the left side of a picture mirrors its right side. Faces and buildings should stay even.</summary>
public static class Symmetry
{
    /// <summary>The sum of a column and its mirror image: the axis lies in the middle of what is drawn.</summary>
    public static int Axis(byte[,] cells)
    {
        var side = cells.GetLength(0);
        var drawn = Enumerable.Range(0, side).Where(column => Enumerable.Range(0, side).Any(row => cells[row, column] > 0)).DefaultIfEmpty(0).ToArray();
        return drawn[0] + drawn[^1];
    }

    /// <summary>The share of drawn squares that have the colour of their mirror image.</summary>
    public static double Of(byte[,] cells)
    {
        int side = cells.GetLength(0), axis = Axis(cells), drawn = 0, even = 0;
        for (var row = 0; row < side; row++)
        {
            for (var column = 0; column < side; column++)
            {
                if (cells[row, column] == 0) continue;
                drawn++;
                if (cells[row, column] == cells[row, axis - column]) even++;
            }
        }
        return drawn == 0 ? 0 : (double)even / drawn;
    }
}
