using System.Globalization;

namespace Gridwise.Rules.ChargeUp;

public sealed partial class CampsiteSolver
{
    // Each line is stored as the bits of an integer.
    private const int LongestLine = 30;

    /// <summary>Reads a campsite from text: a line with its size, such as 8x11, then the rows with their numbers of tents at the end,
    /// then a line with the numbers of the columns. T is a tree, a point is grass, and anything else is blank. False if the text is invalid.</summary>
    public bool Setup(string? puzzle)
    {
        var lines = (puzzle ?? "").Replace(" ", "").Replace("\t", "").ToUpperInvariant().Split('\n');
        if (lines[0].Split('X') is not [var columnCount, var rowCount] || !IsNumber(columnCount, out var width) || !IsNumber(rowCount, out var height))
            return false;
        if (width is < 1 or > LongestLine || height is < 1 or > LongestLine || lines.Length < height + 2 || lines[height + 1].Length < width)
            return false;

        var columnNumbers = lines[height + 1].Take(width).Select(static digit => digit - '0').ToArray();
        var rowNumbers = new int[height];
        for (var y = 0; y < height; y++)
            if (lines[y + 1].Length <= width || !IsNumber(lines[y + 1][width..], out rowNumbers[y]))
                return false;
        var cells = string.Concat(lines.Skip(1).Take(height).Select(line => line[..width]));
        var pitches = cells.Count(static cell => cell is 'T' or '^');
        if (columnNumbers.Any(static number => number is < 0 or > 9) || pitches != rowNumbers.Sum() || pitches != columnNumbers.Sum())
            return false;

        Setup([], rowNumbers, columnNumbers);
        for (var cell = 0; cell < cells.Length; cell++)
            if (cells[cell] is 'T' or '.')
                Set(cell % width, cell / width, cells[cell] == 'T' ? CellType.Tree : CellType.Grass);
        return true;
    }

    private static bool IsNumber(string text, out int number) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);
}
