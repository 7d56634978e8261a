namespace Gridwise.Rules.WordStack;

/// <summary>A printed word stack. The player opens boxes to uncover its letters, and then finds the words.</summary>
/// <param name="Boxes">How many boxes uncover the whole stack.</param>
/// <param name="Days">After how many days the next stack starts.</param>
/// <param name="Words">The words in capitals, each with the cells of its letters, counted from the bottom left.</param>
public sealed record StackPuzzle(string Title, int Boxes, int Days, int Width, int Height, IReadOnlyList<(string Word, (int Column, int Row)[] Cells)> Words)
{
    /// <summary>Each found word is stored as one bit.</summary>
    private const int MostWords = 32;

    private const byte Present = 1;
    private const byte Reserved = 0;
    private const byte Marker = 17;
    private const int Check = 1;

    /// <summary>The complete stack, before any word was found.</summary>
    public LetterStack Stack()
    {
        var letters = Words.SelectMany(static word => word.Cells.Zip(word.Word)).ToDictionary(static cell => cell.First, static cell => cell.Second);
        return new(
            Enumerable
                .Range(0, Width)
                .Select(x => string.Concat(Enumerable.Range(0, Height).Where(y => letters.ContainsKey((x, y))).Select(y => letters[(x, y)])))
        );
    }

    public static byte[] Write(IReadOnlyCollection<StackPuzzle> puzzles)
    {
        using var data = new MemoryStream();
        using (var writer = new BinaryWriter(data))
        {
            writer.Write((byte)puzzles.Count);
            foreach (var puzzle in puzzles)
                puzzle.Write(writer);
        }
        return data.ToArray();
    }

    /// <exception cref="IOException">The data is incomplete, or two letters have the same cell.</exception>
    public static List<StackPuzzle> Read(byte[] data)
    {
        using var reader = new BinaryReader(new MemoryStream(data));
        var puzzles = new List<StackPuzzle>();
        for (var left = reader.ReadByte(); left > 0; left--)
            puzzles.Add(Read(reader));
        return puzzles;
    }

    private static StackPuzzle Read(BinaryReader reader)
    {
        var (title, boxes, days, present) = (reader.ReadString(), reader.ReadByte(), reader.ReadByte(), reader.ReadByte());
        reader.ReadByte();
        var (check, marker, width, height, count) = (reader.ReadInt32(), reader.ReadByte(), reader.ReadByte(), reader.ReadByte(), reader.ReadByte());
        if (present == 0 || check < Check || marker != Marker || boxes == 0 || width == 0 || height == 0 || count is 0 or > MostWords)
            throw new InvalidDataException($"\"{title}\" is no stack of words.");
        var words = new (string, (int, int)[])[count];
        var taken = new HashSet<(int, int)>();
        for (var i = 0; i < count; i++)
        {
            var word = reader.ReadString().ToUpperInvariant();
            var cells = reader.ReadBytes(word.Length).Select(static place => (Column: place >> 4, Row: place & 15)).ToArray();
            if (word.Length == 0 || cells.Length < word.Length || !cells.All(cell => cell.Column < width && cell.Row < height && taken.Add(cell)))
                throw new InvalidDataException($"{word} doesn't fit into \"{title}\".");
            words[i] = (word, cells);
        }
        return new(title, boxes, days, width, height, words);
    }

    private void Write(BinaryWriter writer)
    {
        writer.Write(Title);
        writer.Write((byte)Boxes);
        writer.Write((byte)Days);
        writer.Write(Present);
        writer.Write(Reserved);
        writer.Write(Check);
        writer.Write(Marker);
        writer.Write((byte)Width);
        writer.Write((byte)Height);
        writer.Write((byte)Words.Count);
        foreach (var (word, cells) in Words)
        {
            writer.Write(word);
            foreach (var (column, row) in cells)
                writer.Write((byte)(column << 4 | row));
        }
    }
}
