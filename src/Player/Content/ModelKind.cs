namespace Gridwise.Player.Content;

/// <summary>Reads the puzzles of one kind from the content and the save.</summary>
public abstract class ModelKind
{
    /// <summary>The types of puzzle that this model handles. Sudoku's, for example, also handles Killer Sudoku.</summary>
    public abstract IReadOnlyList<PuzzleType> Types { get; }

    /// <summary>Builds the model from a content row, the player's saved bytes and the completion value; null if the row is invalid.</summary>
    public abstract PuzzleData? Read(PuzzleType type, int id, ContentRow row, byte[]? save, int completion);
}
