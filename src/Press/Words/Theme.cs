namespace Gridwise.Press.Words;

/// <summary>Words that belong together, under a title that hints at how. A word can hold blanks.</summary>
public sealed record Theme(string Title, IReadOnlyList<string> Words)
{
    /// <summary>Those that a dictionary could hold.</summary>
    public IEnumerable<string> SingleWords => Words.Where(static word => word.Length > 2 && word.All(char.IsAsciiLetterUpper));
}
