using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.Letters;

/// <summary>The word that the player is filling in: what stands in its open cells, from which keys, and where the next letter goes.</summary>
public sealed class WordEntry
{
    private readonly Func<int, bool> isDone;
    private readonly char[] letters;
    private readonly int[] keys;
    private readonly List<int> order = [];

    /// <param name="isDone">Whether a cell of the board holds its letter for good.</param>
    public WordEntry(WordRun word, Func<int, bool> isDone)
    {
        (Word, this.isDone) = (word, isDone);
        (letters, keys) = (new char[word.Cells.Count], new int[word.Cells.Count]);
        GoTo(0);
    }

    public WordRun Word { get; }

    public TypingHand Hand { get; } = new();

    public int Length => letters.Length;

    /// <summary>The place in the word that takes the next letter.</summary>
    public int Next { get; private set; }

    public int NextCell => Word.Cells[Next];

    /// <summary>Every cell shows a letter.</summary>
    public bool IsFull => FindOpen(0) < 0;

    /// <summary>The player's letter at a place; 0 where there is none.</summary>
    public char this[int place] => IsDone(place) ? '\0' : letters[place];

    public bool IsDone(int place) => isDone(Word.Cells[place]);

    public int PlaceOf(int cell) => Word.PlaceOf(cell);

    /// <summary>The key a letter came from.</summary>
    public int KeyAt(int place) => keys[place];

    /// <summary>Puts a letter into the next open cell and goes on to the one after it.</summary>
    public void Put(char letter, int key)
    {
        var place = Next;
        (letters[place], keys[place]) = (letter, key);
        order.Add(place);
        GoTo(place + 1);
    }

    /// <summary>Takes a letter out of the word; its cell is the next one to be filled.</summary>
    public void TakeBack(int place)
    {
        (letters[place], keys[place]) = ('\0', 0);
        order.Remove(place);
        Next = place;
        // With all letters gone, the player may write the word from its beginning.
        Hand.GoTo(Last < 0 ? 0 : place);
    }

    /// <summary>The place of the letter that was put last; -1 when there is none.</summary>
    public int Last => order.FindLastIndex(place => this[place] != 0) is >= 0 and var at ? order[at] : -1;

    /// <summary>The first open cell from a place on, round the end of the word.</summary>
    public void GoTo(int place)
    {
        var open = FindOpen(place % Length);
        if (open < 0) open = FindOpen(0);
        if (open >= 0) Next = open;
    }

    private int FindOpen(int from)
    {
        for (var place = from; place < Length; place++)
            if (!IsDone(place) && letters[place] == 0) return place;
        return -1;
    }
}
