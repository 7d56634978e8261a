namespace Gridwise.Press.Words;

/// <summary>A sentence worth finding out.</summary>
/// <param name="Title">Says whose it is, or what it is about.</param>
public sealed record Saying(string Title, string Text)
{
    public int Letters { get; } = Text.Count(char.IsAsciiLetter);

    /// <summary>The same for a saying however its lines are broken.</summary>
    public static string LettersOf(string text) => string.Concat(text.Where(char.IsAsciiLetter)).ToUpperInvariant();
}
