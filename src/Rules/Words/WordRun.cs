namespace Gridwise.Rules.Words;

/// <summary>The position of a word in a grid. Its cells are in reading order, each numbered as row x width + column.</summary>
public sealed record WordRun(bool Across, IReadOnlyList<int> Cells)
{
    public int Start => Cells[0];

    /// <summary>The index of the letter in this cell; -1 if the cell isn't part of the word.</summary>
    public int PlaceOf(int cell)
    {
        for (var place = 0; place < Cells.Count; place++)
            if (Cells[place] == cell)
                return place;
        return -1;
    }

    /// <summary>Finds all words in a grid, in the order of their clues: first the horizontal ones from the top, then the vertical ones.</summary>
    public static IReadOnlyList<WordRun> Find(int width, int height, Func<int, bool> isLetter)
    {
        var runs = new List<WordRun>();
        foreach (var across in (bool[])[true, false])
        {
            var step = across ? 1 : width;
            for (var start = 0; start < width * height; start++)
            {
                if (!isLetter(start) || (across ? start % width > 0 : start >= width) && isLetter(start - step))
                    continue;
                var length = 1;
                var room = across ? width - start % width : height - start / width;
                while (length < room && isLetter(start + length * step))
                    length++;
                if (length > 1)
                    runs.Add(new(across, [.. Enumerable.Range(0, length).Select(place => start + place * step)]));
            }
        }
        return runs;
    }

    /// <summary>Reads all words in a grid, in the same order.</summary>
    /// <param name="cells">The letters in reading order, with any other sign in cells without one.</param>
    public static IEnumerable<string> Read(string cells, int width) =>
        Find(width, cells.Length / width, cell => char.IsAsciiLetter(cells[cell])).Select(run => string.Concat(run.Cells.Select(cell => cells[cell])));
}
