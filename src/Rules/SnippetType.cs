namespace Gridwise.Rules;

/// <summary>The kinds of small daily extras on a page. The numbers are stored in the content.</summary>
public enum SnippetType
{
    NotAssigned = -1,
    Anagram = 1,

    /// <summary>A picture puzzle that represents a saying.</summary>
    Dingbat = 2,
    WordOfTheDay = 3,
    Riddle = 4,
    NumericalSequence = 5,
    Question = 6,
    OnThisDay = 7,
    MissingLetters = 8,
    WonderfulWords = 9,
}
