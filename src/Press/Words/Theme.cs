namespace Gridwise.Press.Words;

/// <summary>Words that belong together, under a title that hints at how. A word can hold blanks.</summary>
public sealed record Theme(string Title, IReadOnlyList<string> Words);
