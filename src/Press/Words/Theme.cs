using Gridwise.Rules.Words;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Words;

/// <summary>Words that belong together, under a title that hints at how. A word can hold blanks.</summary>
public sealed record Theme(string Title, IReadOnlyList<string> Words)
{
    /// <summary>Those that can be looked for among letters: nobody reads a rude word in them, from either end.</summary>
    public IReadOnlyList<string> Searchable => field ??= [.. Words.Where(static word => HiddenWord.LettersOf(word) is var text && text.All(char.IsAsciiLetterUpper) && !RudeWords.Contains(text) && !RudeWords.AreBackwardsIn(text))];

    /// <summary>Those that a dictionary could hold.</summary>
    public IEnumerable<string> SingleWords => Words.Where(static word => word.Length > 2 && word.All(char.IsAsciiLetterUpper));
}
