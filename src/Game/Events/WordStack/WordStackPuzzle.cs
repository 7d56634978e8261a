using Gridwise.Rules.WordStack;

namespace Gridwise.Events.WordStack;

/// <summary>One stack of an event. Boxes uncover its letters; then the player finds its words and removes them.</summary>
public sealed class WordStackPuzzle(StackPuzzle printed, int index)
{
    private uint wordsFound;

    public int Index => index;

    public string Title => printed.Title;

    public int BoxesToPlay => printed.Boxes;

    public int DurationInDays => printed.Days;

    public int Width => printed.Width;

    public int Height => printed.Height;

    public int TotalBlocks { get; } = printed.Words.Sum(static word => word.Word.Length);

    public IReadOnlyList<string> Words { get; } = [.. printed.Words.Select(static word => word.Word)];

    /// <summary>The current letters. Lower-case ones are still covered.</summary>
    public LetterStack PlayerGrid { get; private set; } = printed.Stack().Cover();

    /// <summary>The letters before the last box was opened, and the blocks that it has uncovered.</summary>
    public LetterStack PlayerGrid_PreReveal { get; private set; } = new([]);

    public IReadOnlyList<(int Column, int Row)> RevealedBlocks { get; private set; } = [];

    public int BoxesCollected { get; private set; }

    public bool Completed { get; private set; }

    /// <summary>Whether its date has come, or boxes were won for it.</summary>
    public bool Available { get; set; }

    public int CollectedBlocks { get; private set; }

    public bool CanPlay => !Completed && BoxesCollected == BoxesToPlay;

    public bool InProgress => CanPlay && wordsFound != 0;

    public int WordsFound => Enumerable.Range(0, Words.Count).Count(HasFoundWord);

    public bool HasFoundWord(int word) => (wordsFound & 1u << word) != 0;

    /// <summary>Opens one more box, which uncovers its share of the letters. The last box uncovers the rest.</summary>
    public void RevealBlocks()
    {
        var (hidden, boxesLeft) = (TotalBlocks - CollectedBlocks, BoxesToPlay - BoxesCollected);
        if (boxesLeft == 0)
            return;
        PlayerGrid_PreReveal = PlayerGrid;
        PlayerGrid = PlayerGrid.Uncover(hidden / boxesLeft, out var cells);
        RevealedBlocks = cells;
        CollectedBlocks += cells.Count;
        BoxesCollected++;
    }

    /// <summary>Removes the word in this place, if it is still to be found. Returns its number, or -1.</summary>
    public int FindWord(StackedWord place)
    {
        var letters = string.Concat(place.Cells.Select(cell => PlayerGrid.Columns[cell.Column][cell.Row]));
        for (var word = Words.Count - 1; word >= 0; word--)
        {
            if (HasFoundWord(word) || Words[word] != letters)
                continue;
            wordsFound |= 1u << word;
            PlayerGrid = PlayerGrid.Without(place);
            Completed = WordsFound == Words.Count;
            return word;
        }
        return -1;
    }

    /// <summary>Finds all words that can be removed now.</summary>
    public List<StackedWord> FindWords() => [.. Words.Where((_, word) => !HasFoundWord(word)).SelectMany(PlayerGrid.Find)];

    /// <summary>Puts all letters back, with no word found.</summary>
    public void Restart()
    {
        PlayerGrid = printed.Stack().Cover().Uncover(CollectedBlocks, out _);
        (wordsFound, Completed) = (0, false);
    }

    public void Write(BinaryWriter writer)
    {
        writer.Write((byte)index);
        writer.Write(Completed);
        if (Completed)
            return;
        writer.Write(Available);
        writer.Write((byte)BoxesCollected);
        writer.Write((byte)CollectedBlocks);
        writer.Write(wordsFound);
        writer.Write(PlayerGrid.Write(Width, Height));
    }

    /// <summary>Reads the saved state.</summary>
    public void Read(BinaryReader reader) => Take(ReadState(reader));

    /// <summary>Takes over another computer's state if it has more progress.</summary>
    public bool Merge(BinaryReader reader)
    {
        var other = ReadState(reader);
        if (Completed || !other.Completed && !(other.Boxes > BoxesCollected || other.Boxes == BoxesToPlay && Count(other.Words) > WordsFound))
            return false;
        Take(other);
        return true;
    }

    private static int Count(uint words) => System.Numerics.BitOperations.PopCount(words);

    private State ReadState(BinaryReader reader)
    {
        if (reader.ReadByte() != index)
            throw new InvalidDataException("The stacks are in another order.");
        if (reader.ReadBoolean())
            return new(true, false, BoxesToPlay, TotalBlocks, 0, []);
        State state = new(false, reader.ReadBoolean(), reader.ReadByte(), reader.ReadByte(), reader.ReadUInt32(), reader.ReadBytes(Width * Height));
        return state.Cells.Length == Width * Height ? state : throw new EndOfStreamException();
    }

    private void Take(State state)
    {
        (Completed, BoxesCollected, RevealedBlocks) = (state.Completed, Math.Min(state.Boxes, BoxesToPlay), []);
        CollectedBlocks = BoxesCollected == BoxesToPlay ? TotalBlocks : Math.Min(state.Blocks, TotalBlocks);
        (Available, wordsFound) = (state.Available || BoxesCollected > 0, state.Words);
        PlayerGrid = LetterStack.Read(state.Cells, Width);
        if (Completed)
            wordsFound = uint.MaxValue;
        // If the letters don't match the remaining words, because the stack was updated or the save is damaged, it can't be solved. Start it again.
        else if (!Letters(PlayerGrid.Columns).SequenceEqual(Letters(Words.Where((_, word) => !HasFoundWord(word)))))
            Restart();
    }

    private static IEnumerable<char> Letters(IEnumerable<string> parts) => parts.SelectMany(static part => part.ToUpperInvariant()).Order();

    private sealed record State(bool Completed, bool Available, int Boxes, int Blocks, uint Words, byte[] Cells);
}
