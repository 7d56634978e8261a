namespace Gridwise.Rules.PictureCross;

/// <summary>Calculates the clues of a board from its solution.</summary>
public static class PictureCrossClues
{
    /// <summary>The lengths of the runs in each row, whatever their colours. An empty row has the single clue 0.</summary>
    public static byte[][] Rows(byte[,] pixels, bool colorPuzzle) =>
        Lines(pixels, colorPuzzle, byColumn: false, line => Runs(line, byColor: false).Select(run => (byte)run.Length).ToArray());

    public static byte[][] Columns(byte[,] pixels, bool colorPuzzle) =>
        Lines(pixels, colorPuzzle, byColumn: true, line => Runs(line, byColor: false).Select(run => (byte)run.Length).ToArray());

    /// <summary>For each row, a table with the length and palette index of its runs. An empty row has a single clue with length and colour 0.</summary>
    public static byte[][,] RowColors(byte[,] pixels) => Lines(pixels, colorPuzzle: true, byColumn: false, Table);

    public static byte[][,] ColumnColors(byte[,] pixels) => Lines(pixels, colorPuzzle: true, byColumn: true, Table);

    /// <summary>Finds the runs in a line of palette indices, where 0 is empty.</summary>
    public static List<(int Length, int Color)> Runs(ReadOnlySpan<byte> line, bool byColor)
    {
        var runs = new List<(int Length, int Color)>();
        for (var position = 0; position < line.Length; )
        {
            var first = position++;
            if (line[first] == 0)
                continue;
            while (position < line.Length && line[position] != 0 && (!byColor || line[position] == line[first]))
                position++;
            runs.Add((position - first, line[first]));
        }
        if (runs.Count == 0)
            runs.Add((0, 0));
        return runs;
    }

    private static byte[,] Table(byte[] line)
    {
        var runs = Runs(line, byColor: true);
        var table = new byte[runs.Count, 2];
        for (var index = 0; index < runs.Count; index++)
        {
            table[index, 0] = (byte)runs[index].Length;
            table[index, 1] = (byte)runs[index].Color;
        }
        return table;
    }

    private static T[] Lines<T>(byte[,] pixels, bool colorPuzzle, bool byColumn, Func<byte[], T> read)
    {
        var lines = new T[pixels.GetLength(byColumn ? 1 : 0)];
        var line = new byte[pixels.GetLength(byColumn ? 0 : 1)];
        var solution = PictureCrossCell.SolutionMask(colorPuzzle);
        for (var index = 0; index < lines.Length; index++)
        {
            for (var position = 0; position < line.Length; position++)
            {
                line[position] = (byte)(((byColumn ? pixels[position, index] : pixels[index, position]) & solution) >> 4);
            }
            lines[index] = read(line);
        }
        return lines;
    }
}
