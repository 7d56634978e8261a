namespace Gridwise.Press.Words;

/// <summary>A saying to be found in a puzzle.</summary>
/// <param name="Title">The author or the subject.</param>
public sealed record Saying(string Title, string Text)
{
    public int Letters { get; } = Text.Count(char.IsAsciiLetter);

    /// <summary>The letters of a saying. They are the same however the text is broken into lines.</summary>
    public static string LettersOf(string text) => string.Concat(text.Where(char.IsAsciiLetter)).ToUpperInvariant();
}
