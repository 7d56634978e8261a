namespace Gridwise.Content;

/// <summary>How a kind of puzzle comes from its content row into a model. Each game brings one; <see cref="PuzzleKinds"/> lists them.</summary>
/// <param name="Type">The number its slots and saves carry.</param>
/// <param name="Make">An empty model.</param>
/// <param name="Create">Fills the model from the content row, the player's saved bytes and the completion value; false when the row makes no sense.</param>
public sealed record PuzzleKind(PuzzleType Type, Func<PuzzleData> Make, Func<PuzzleData, ContentRow, byte[]?, int, bool> Create)
{
    /// <summary>Saves whenever asked, changed or not.</summary>
    public bool SavesAlways { get; init; }

    /// <summary>The kind of a model class, with its creation typed.</summary>
    public static PuzzleKind Of<T>(PuzzleType type, Func<T, ContentRow, byte[]?, int, bool> create) where T : PuzzleData, new() =>
        new(type, () => new T(), (model, row, save, completion) => create((T)model, row, save, completion));
}
