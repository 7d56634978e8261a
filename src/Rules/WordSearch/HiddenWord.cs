namespace Gridwise.Rules.WordSearch;

/// <summary>A word of the list and where its letters stand, from the first to the last. A blank in it takes no cell.</summary>
/// <param name="Cells">Numbered row by row.</param>
public sealed record HiddenWord(string Word, int[] Cells)
{
    /// <summary>Its letters without blanks.</summary>
    public static string LettersOf(string word) => word.Replace(" ", "");
}
