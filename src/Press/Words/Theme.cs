using Gridwise.Rules.Words;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Words;

/// <summary>Words that belong together, under a title that hints at how. A word can hold blanks.</summary>
public sealed record Theme(string Title, IReadOnlyList<string> Words)
{
    /// <summary>The words that are fit for a word search: nobody can read a rude word in them, forwards or backwards.</summary>
    public IReadOnlyList<string> Searchable => field ??= [.. Words.Where(static word => HiddenWord.LettersOf(word) is var text && text.All(char.IsAsciiLetterUpper) && !RudeWords.Contains(text) && !RudeWords.AreBackwardsIn(text))];

    /// <summary>The single words among them, which a dictionary could list.</summary>
    public IEnumerable<string> SingleWords => Words.Where(static word => word.Length > 2 && word.All(char.IsAsciiLetterUpper));
}
