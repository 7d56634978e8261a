using Gridwise.Rules.Words;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Words;

/// <summary>A group of related words. The title hints at what they have in common. Words may contain blanks.</summary>
public sealed record Theme(string Title, IReadOnlyList<string> Words)
{
    /// <summary>The words for word searches, which contain no rude word in either direction.</summary>
    public IReadOnlyList<string> Searchable =>
        field ??= [
            .. Words.Where(static word =>
                HiddenWord.LettersOf(word) is var text && text.All(char.IsAsciiLetterUpper) && !RudeWords.Contains(text) && !RudeWords.AreBackwardsIn(text)
            ),
        ];

    /// <summary>Those that are single words, as in a dictionary.</summary>
    public IEnumerable<string> SingleWords => Words.Where(static word => word.Length > 2 && word.All(char.IsAsciiLetterUpper));
}
