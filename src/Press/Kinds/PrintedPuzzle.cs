using System.Text.Json.Nodes;

namespace Gridwise.Press.Kinds;

/// <summary>One puzzle ready for print: the columns of its row (all but the id) and what a reader of the board needs to know.</summary>
/// <param name="Columns">Column name and value, in the table's order; a value is a long, a string, a byte[] or null.</param>
/// <param name="Title">The puzzle's title, or empty where its kind has none.</param>
/// <param name="Hardness">0 (gentle) to 1 (demanding) within its kind and size, so that pages can grow harder towards the weekend.</param>
public sealed record PrintedPuzzle(IReadOnlyList<KeyValuePair<string, object?>> Columns, string Title, double Hardness)
{
    /// <summary>What a reader of the board has to know, such as its size, its solution and what the player is given.</summary>
    public required Func<JsonObject> Describe { get; init; }
}
