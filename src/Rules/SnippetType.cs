namespace Gridwise.Rules;

/// <summary>What the small daily extra of a page is; the numbers stand in the content.</summary>
public enum SnippetType
{
    NotAssigned = -1,
    Anagram = 1,
    /// <summary>A picture that stands for a saying.</summary>
    Dingbat = 2,
    WordOfTheDay = 3,
    Riddle = 4,
    NumericalSequence = 5,
    Question = 6,
    OnThisDay = 7,
    MissingLetters = 8,
    WonderfulWords = 9,
}
