namespace Gridwise.AppFrame;

/// <summary>The sheet that covers a board for a moment while the difficulty's cells are filled in.</summary>
public sealed class DifficultyWipe : Component
{
    /// <summary>Covers the board, calls back, and goes.</summary>
    public void Show(PuzzleDifficulty difficulty, Action covered) => covered();
}
