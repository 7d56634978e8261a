namespace Gridwise.Rules.Slides;

/// <summary>Reads and writes the stored word slide: its cells, surrounded by the letters at the ends of the rows and columns.</summary>
public static class WordSlideContent
{
    public const int Side = 6;

    private const int Border = Side + 2;
    private const char NoLetter = '-';

    /// <summary>The edges of the grid. The letters are numbered in this order.</summary>
    public enum Edge
    {
        Left,
        Right,
        Top,
        Bottom,
    }

    public static Edge EdgeOf(int letter) => (Edge)(letter / Side);

    /// <summary>The number of the letter at this end of a cell's row or column.</summary>
    public static int NumberOf(Edge edge, int cell) => (int)edge * Side + (edge is Edge.Left or Edge.Right ? cell / Side : cell % Side);

    public static string Write(SlideGrid grid)
    {
        var lines = Enumerable.Range(0, Border).Select(static _ => new string(NoLetter, Border).ToCharArray()).ToArray();
        for (var cell = 0; cell < grid.Solution.Length; cell++)
            lines[cell / Side + 1][cell % Side + 1] = grid.Solution[cell];
        for (var letter = 0; letter < grid.Letters.Count; letter++)
        {
            var (x, y) = PlaceOf(letter);
            if (!grid.Letters[letter].IsEmpty)
                lines[y][x] = grid.Letters[letter].Letter;
        }
        return string.Join('\n', lines.Select(static line => new string(line)));
    }

    /// <summary>Reads the stored grid. False if it is invalid.</summary>
    public static bool TryRead(string? text, int size, out SlideGrid grid)
    {
        grid = SlideGrid.Empty;
        var lines = (text ?? "").Replace("\r", "").TrimEnd('\n').Split('\n');
        if (size != Side || lines.Length != Border || lines.Any(static line => line.Length != Border))
            return false;

        var letters = new WaitingLetter[4 * Side];
        for (var letter = 0; letter < letters.Length; letter++)
        {
            var (x, y) = PlaceOf(letter);
            if (!char.IsAsciiLetter(lines[y][x]))
                continue;
            letters[letter] = new(lines[y][x], letter % Side);
            if (letters[letter].AlongRow != EdgeOf(letter) is Edge.Left or Edge.Right)
                return false;
        }
        grid = new(Side, Side, string.Concat(lines[1..^1].Select(static line => line[1..^1])), letters);
        return grid.Solution.All(static sign => char.IsAsciiLetter(sign) || sign == SlideGrid.Blank) && grid.IsSound();
    }

    /// <summary>The position of a letter in the stored text.</summary>
    private static (int X, int Y) PlaceOf(int letter) =>
        EdgeOf(letter) switch
        {
            Edge.Left => (0, letter % Side + 1),
            Edge.Right => (Border - 1, letter % Side + 1),
            Edge.Top => (letter % Side + 1, 0),
            _ => (letter % Side + 1, Border - 1),
        };
}
