namespace Gridwise.Rules.WordSearch;

/// <summary>A word of the list and where its letters stand, from the first to the last. A blank in it takes no cell.</summary>
/// <param name="Cells">Numbered row by row.</param>
public sealed record HiddenWord(string Word, int[] Cells)
{
    /// <summary>Its letters without blanks.</summary>
    public static string LettersOf(string word) => word.Replace(" ", "");

    /// <summary>Whether a part of it stands on these cells, read as the word is, or the same both ways.</summary>
    public bool Holds(IReadOnlyList<int> cells)
    {
        var (first, last) = (Array.IndexOf(Cells, cells[0]), Array.IndexOf(Cells, cells[^1]));
        var step = first <= last ? 1 : -1;
        if (first < 0 || last < 0 || last - first != (cells.Count - 1) * step) return false;
        for (var place = 0; place < cells.Count; place++)
            if (Cells[first + place * step] != cells[place]) return false;
        var letters = LettersOf(Word);
        for (var place = 0; step < 0 && place < cells.Count; place++)
            if (letters[last + place] != letters[first - place]) return false;
        return true;
    }
}
