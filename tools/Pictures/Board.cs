using SkiaSharp;

namespace Gridwise.Pictures;

/// <summary>A picture made of cells. 0 is an empty cell, other numbers are colours, counted from 1.</summary>
public sealed record Board(byte[,] Cells, IReadOnlyList<SKColor> Colors)
{
    public int Side => Cells.GetLength(0);

    public Board WithoutUnusedColors()
    {
        var used = Cells.Cast<byte>().Where(cell => cell > 0).Distinct().Order().ToArray();
        var cells = new byte[Side, Side];
        for (var row = 0; row < Side; row++)
        {
            for (var column = 0; column < Side; column++)
                cells[row, column] = (byte)(Array.IndexOf(used, Cells[row, column]) + 1);
        }
        return new(cells, [.. used.Select(color => Colors[color - 1])]);
    }
}
