namespace Gridwise.Rules.WordSearch;

/// <summary>A word of the list, with the cells of its letters in order. A space in the word has no cell.</summary>
/// <param name="Cells">The cells, numbered row by row.</param>
public sealed record HiddenWord(string Word, int[] Cells)
{
    /// <summary>The word without spaces.</summary>
    public static string LettersOf(string word) => word.Replace(" ", "");

    /// <summary>Whether these cells contain a part of the word, in the word's direction. The other direction counts, too, if the part reads the same.</summary>
    public bool Holds(IReadOnlyList<int> cells)
    {
        var (first, last) = (Array.IndexOf(Cells, cells[0]), Array.IndexOf(Cells, cells[^1]));
        var step = first <= last ? 1 : -1;
        if (first < 0 || last < 0 || last - first != (cells.Count - 1) * step)
            return false;
        for (var place = 0; place < cells.Count; place++)
            if (Cells[first + place * step] != cells[place])
                return false;
        var letters = LettersOf(Word);
        for (var place = 0; step < 0 && place < cells.Count; place++)
            if (letters[last + place] != letters[first - place])
                return false;
        return true;
    }
}
