using Gridwise.Rules.Words;

namespace Gridwise.Rules.OneClue;

/// <summary>An answer with its place in the grid.</summary>
/// <param name="Text">In capitals, with blanks between its words; a small letter is printed from the start.</param>
public sealed record PlacedAnswer(int X, int Y, bool Across, string Text)
{
    /// <summary>What stands in the grid, where blanks take no cell.</summary>
    public string Letters { get; } = Text.Replace(" ", "", StringComparison.Ordinal);

    /// <summary>The first column and row behind it.</summary>
    public int Right => Across ? X + Letters.Length : X + 1;

    public int Bottom => Across ? Y + 1 : Y + Letters.Length;

    /// <summary>Its cells in a grid of so many columns.</summary>
    public WordRun RunIn(int width) => new(Across, [.. Enumerable.Range(0, Letters.Length).Select(place => Across ? Y * width + X + place : (Y + place) * width + X)]);
}
