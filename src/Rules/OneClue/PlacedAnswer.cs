using Gridwise.Rules.Words;

namespace Gridwise.Rules.OneClue;

/// <summary>An answer and its position in the grid.</summary>
/// <param name="Text">The answer in capitals, with spaces between its words. A lower-case letter is given from the start.</param>
public sealed record PlacedAnswer(int X, int Y, bool Across, string Text)
{
    /// <summary>The letters in the grid, without spaces.</summary>
    public string Letters { get; } = Text.Replace(" ", "", StringComparison.Ordinal);

    /// <summary>The first column to the right of the answer.</summary>
    public int Right => Across ? X + Letters.Length : X + 1;

    public int Bottom => Across ? Y + 1 : Y + Letters.Length;

    /// <summary>Its cells in a grid of this width.</summary>
    public WordRun RunIn(int width) =>
        new(Across, [.. Enumerable.Range(0, Letters.Length).Select(place => Across ? Y * width + X + place : (Y + place) * width + X)]);
}
