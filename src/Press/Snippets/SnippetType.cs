namespace Gridwise.Press.Snippets;

/// <summary>What a snippet is; the numbers stand in the content.</summary>
public enum SnippetType
{
    Anagram = 1,
    WordOfTheDay = 3,
    Riddle = 4,
    NumericalSequence = 5,
    Question = 6,
    OnThisDay = 7,
    MissingLetters = 8,
    WonderfulWords = 9,
}
