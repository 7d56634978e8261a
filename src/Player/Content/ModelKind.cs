namespace Gridwise.Player.Content;

/// <summary>A kind of puzzle as saves and content know it: how it is read.</summary>
public abstract class ModelKind
{
    /// <summary>The kinds of puzzle this game plays: Sudoku also plays Killer Sudoku.</summary>
    public abstract IReadOnlyList<PuzzleType> Types { get; }

    /// <summary>Saves whenever asked, changed or not.</summary>
    public virtual bool SavesAlways => false;

    /// <summary>A model from its content row, the player's saved bytes and the completion value; null when the row makes no sense.</summary>
    public abstract PuzzleData? Read(PuzzleType type, int id, ContentRow row, byte[]? save, int completion);
}
