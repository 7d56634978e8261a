using System.Text.Json.Nodes;

namespace Gridwise.Press.Kinds;

/// <summary>A finished puzzle: the columns of its database row (all but the id), and a description.</summary>
/// <param name="Columns">Column names and values, in the table's order. A value is a long, a string, a byte[] or null.</param>
/// <param name="Title">The puzzle's title, or empty if its kind has none.</param>
/// <param name="Hardness">From 0 (easy) to 1 (hard) within its kind and size, so that pages can get harder towards the weekend.</param>
public sealed record PrintedPuzzle(IReadOnlyList<KeyValuePair<string, object?>> Columns, string Title, double Hardness)
{
    /// <summary>Describes the puzzle as JSON, with its size, its solution and what is given.</summary>
    public required Func<JsonObject> Describe { get; init; }
}
