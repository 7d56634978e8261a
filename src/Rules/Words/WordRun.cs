namespace Gridwise.Rules.Words;

/// <summary>The place of a word in a grid: its cells in reading order, each as row x width + column.</summary>
public sealed record WordRun(bool Across, IReadOnlyList<int> Cells)
{
    public int Start => Cells[0];

    /// <summary>Which letter of the word a cell holds; -1 for a cell outside it.</summary>
    public int PlaceOf(int cell)
    {
        for (var place = 0; place < Cells.Count; place++)
            if (Cells[place] == cell) return place;
        return -1;
    }

    /// <summary>All runs of letters, in the order of their clues: those across from the top, then those down from the top.</summary>
    public static IReadOnlyList<WordRun> Find(int width, int height, Func<int, bool> isLetter)
    {
        var runs = new List<WordRun>();
        foreach (var across in (bool[])[true, false])
        {
            var step = across ? 1 : width;
            for (var start = 0; start < width * height; start++)
            {
                if (!isLetter(start) || (across ? start % width > 0 : start >= width) && isLetter(start - step)) continue;
                var length = 1;
                var room = across ? width - start % width : height - start / width;
                while (length < room && isLetter(start + length * step)) length++;
                if (length > 1) runs.Add(new(across, [.. Enumerable.Range(0, length).Select(place => start + place * step)]));
            }
        }
        return runs;
    }
}
