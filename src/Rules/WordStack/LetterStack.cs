namespace Gridwise.Rules.WordStack;

/// <summary>Letters stacked in columns. If some are removed, the letters above them fall down, and empty columns disappear.</summary>
public sealed class LetterStack
{
    /// <summary>The four reading directions, as steps to the right and up.</summary>
    private static readonly (int X, int Y)[] ways = [(0, -1), (0, 1), (1, 0), (-1, 0)];

    private readonly string[] columns;

    /// <param name="columns">The columns from left to right, each from bottom to top. Lower-case letters are still covered, and can't be used in words.</param>
    public LetterStack(IEnumerable<string> columns) => this.columns = [.. columns.Where(static column => column.Length > 0)];

    public IReadOnlyList<string> Columns => columns;

    public int Height => columns.Length == 0 ? 0 : columns.Max(static column => column.Length);

    /// <summary>Reads the stored format: a byte per cell, row by row from the bottom, 0 for an empty one.</summary>
    public static LetterStack Read(byte[] cells, int width) =>
        new(
            Enumerable
                .Range(0, width)
                .Select(x => string.Concat(cells.Where((cell, place) => place % width == x && cell != 0).Select(static cell => (char)cell)))
        );

    public byte[] Write(int width, int height)
    {
        var cells = new byte[width * height];
        for (var x = 0; x < columns.Length; x++)
        for (var y = 0; y < columns[x].Length; y++)
            cells[y * width + x] = (byte)columns[x][y];
        return cells;
    }

    /// <summary>Returns the stack with all letters covered.</summary>
    public LetterStack Cover() => new(columns.Select(static column => column.ToLowerInvariant()));

    /// <summary>Uncovers this many letters, column by column from the left, each from bottom to top.</summary>
    public LetterStack Uncover(int letters, out List<(int Column, int Row)> cells)
    {
        cells =
        [
            .. columns
                .SelectMany(static (column, x) => Enumerable.Range(0, column.Length).Where(y => char.IsAsciiLetterLower(column[y])).Select(y => (x, y)))
                .Take(letters),
        ];
        var next = Array.ConvertAll(columns, static column => column.ToCharArray());
        foreach (var (x, y) in cells)
            next[x][y] = char.ToUpperInvariant(next[x][y]);
        return new(next.Select(static column => new string(column)));
    }

    /// <summary>Finds all places where a word can be read.</summary>
    public IEnumerable<StackedWord> Find(string word)
    {
        for (var x = 0; x < columns.Length; x++)
        for (var y = columns[x].IndexOf(word[0]); y >= 0; y = columns[x].IndexOf(word[0], y + 1))
            foreach (var (stepX, stepY) in ways)
            {
                var place = new StackedWord(x, y, stepX, stepY, word.Length);
                if (Reads(word, place))
                    yield return place;
            }
    }

    public LetterStack Without(StackedWord word)
    {
        var left = (string[])columns.Clone();
        if (word.StepX == 0)
            left[word.Column] = left[word.Column].Remove(word.StepY > 0 ? word.Row : word.Row - word.Length + 1, word.Length);
        else
            foreach (var (x, y) in word.Cells)
                left[x] = left[x].Remove(y, 1);
        return new(left);
    }

    /// <summary>Whether all of these words can be removed in any order, even if they are read in a place that wasn't intended.</summary>
    /// <param name="isFine">An additional condition for the stack, and for everything that can be left of it on the way.</param>
    public bool AnyOrderClears(IReadOnlyList<string> words, Predicate<LetterStack>? isFine = null)
    {
        var known = new HashSet<string>();
        return Clears(this, (1 << words.Count) - 1);

        bool Clears(LetterStack stack, int left)
        {
            if (left == 0 || !known.Add($"{(char)left}{string.Join('|', stack.columns)}"))
                return true;
            if (isFine?.Invoke(stack) == false)
                return false;
            var hasWay = false;
            for (var word = 0; word < words.Count; word++)
            {
                if ((left & 1 << word) == 0)
                    continue;
                foreach (var place in stack.Find(words[word]))
                {
                    hasWay = true;
                    if (!Clears(stack.Without(place), left & ~(1 << word)))
                        return false;
                }
            }
            return hasWay;
        }
    }

    private bool Reads(string word, StackedWord place)
    {
        var (x, y) = (place.Column, place.Row);
        foreach (var letter in word)
        {
            if ((uint)x >= (uint)columns.Length || (uint)y >= (uint)columns[x].Length || columns[x][y] != letter)
                return false;
            (x, y) = (x + place.StepX, y + place.StepY);
        }
        return true;
    }
}
