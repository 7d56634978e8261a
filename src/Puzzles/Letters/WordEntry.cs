using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.Letters;

/// <summary>The word that the player is filling in: the letters in its open cells, the keys they came from, and the cell for the next letter.</summary>
public sealed class WordEntry
{
    private readonly Func<int, bool> isDone;
    private readonly char[] letters;
    private readonly int[] keys;
    private readonly List<int> order = [];

    /// <param name="isDone">Whether a cell of the board already has its permanent letter.</param>
    public WordEntry(WordRun word, Func<int, bool> isDone)
    {
        (Word, this.isDone) = (word, isDone);
        (letters, keys) = (new char[word.Cells.Count], new int[word.Cells.Count]);
        Array.Fill(keys, -1);
        GoTo(0);
    }

    public WordRun Word { get; }

    public int Length => letters.Length;

    /// <summary>The position in the word for the next letter.</summary>
    public int Next { get; private set; }

    public int NextCell => Word.Cells[Next];

    /// <summary>Whether every cell has a letter.</summary>
    public bool IsFull => FindOpen(0) < 0;

    /// <summary>The player's letter at a position; 0 if there is none.</summary>
    public char this[int place] => IsDone(place) ? '\0' : letters[place];

    public bool IsDone(int place) => isDone(Word.Cells[place]);

    public int PlaceOf(int cell) => Word.PlaceOf(cell);

    /// <summary>The index of the key that the last letter of a position came from, even if it was taken back; -1 if there was none.</summary>
    public int KeyAt(int place) => keys[place];

    /// <summary>Puts a letter into the next open cell, and moves on to the one after it.</summary>
    public void Put(char letter, int key)
    {
        var place = Next;
        (letters[place], keys[place]) = (letter, key);
        order.Add(place);
        GoTo(place + 1);
    }

    /// <summary>Removes a letter. Its cell becomes the next one to fill.</summary>
    public void TakeBack(int place)
    {
        letters[place] = '\0';
        order.Remove(place);
        Next = place;
    }

    /// <summary>The position of the last letter that was entered; -1 if there is none.</summary>
    public int Last => order.FindLastIndex(place => this[place] != 0) is >= 0 and var at ? order[at] : -1;

    /// <summary>Moves to the first open cell from a position on. After the end of the word, continues at its start.</summary>
    public void GoTo(int place)
    {
        var open = FindOpen(place % Length);
        if (open < 0)
            open = FindOpen(0);
        if (open >= 0)
            Next = open;
    }

    private int FindOpen(int from)
    {
        for (var place = from; place < Length; place++)
            if (!IsDone(place) && letters[place] == 0)
                return place;
        return -1;
    }
}
