namespace Gridwise.Press.Words;

/// <summary>A sentence worth finding out.</summary>
/// <param name="Title">Says whose it is, or what it is about.</param>
public sealed record Saying(string Title, string Text)
{
    public int Letters { get; } = Text.Count(char.IsAsciiLetter);
}
