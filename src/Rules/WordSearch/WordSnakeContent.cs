namespace Gridwise.Rules.WordSearch;

/// <summary>Reads and writes the stored path of a word snake: for each cell, the step at which the path reaches it,
/// followed by the first step of each word.</summary>
public static class WordSnakeContent
{
    /// <summary>Marks a cell without a letter.</summary>
    public const char Blank = '-';

    private const byte NoStep = 255;

    /// <param name="words">The words in their order along the path.</param>
    public static byte[] Write(IReadOnlyList<HiddenWord> words, int cells)
    {
        var stored = new byte[cells + words.Count];
        Array.Fill(stored, NoStep, 0, cells);
        byte step = 0;
        for (var word = 0; word < words.Count; word++)
        {
            stored[cells + word] = step;
            foreach (var cell in words[word].Cells)
                stored[cell] = step++;
        }
        return stored;
    }

    /// <summary>Reads the words in their order. Null if the data is invalid, or if the path has gaps or words overlap.
    /// A word that consists only of hyphens is a placeholder.</summary>
    public static HiddenWord[]? Read(int width, int height, string grid, string words, byte[]? stored)
    {
        var (entries, cells) = (words.Split(','), width * height);
        if (!WordSearchContent.IsGrid(width, height, grid) || stored is null || stored.Length < cells + entries.Length)
            return null;
        var cellOf = new Dictionary<int, int>();
        for (var cell = cells - 1; cell >= 0; cell--)
            if (grid[cell] != Blank)
                cellOf[stored[cell]] = cell;
        var read = new List<HiddenWord>();
        foreach (var (place, entry) in entries.Index())
        {
            if (entry.Length > 0 && entry.All(static sign => sign == Blank))
                continue;
            var steps = Enumerable.Range(stored[cells + place], HiddenWord.LettersOf(entry).Length).ToArray();
            if (steps.Length < 2 || !steps.All(cellOf.ContainsKey))
                return null;
            int[] way = [.. steps.Select(step => cellOf[step])];
            if (way.Zip(way.Skip(1)).Any(step => Math.Abs(step.First % width - step.Second % width) + Math.Abs(step.First / width - step.Second / width) != 1))
                return null;
            read.Add(new(entry, way));
        }
        var ways = read.SelectMany(static word => word.Cells).ToArray();
        return ways.Length > 0 && ways.Distinct().Count() == ways.Length ? [.. read] : null;
    }
}
