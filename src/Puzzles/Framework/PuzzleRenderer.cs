using System.Numerics;

namespace Gridwise.Puzzles.Framework;

/// <summary>The view of a puzzle. One of each kind plays on its screen; a second one, without keys, only draws the miniatures of the tiles.</summary>
public abstract class PuzzleRenderer : Component
{
    private static readonly WorldLocal<bool> Cleanup = new();

    /// <summary>Little memory: the views that draw miniatures go when all are drawn, and are built again when they are needed.</summary>
    public static bool CleanupViews { get => Cleanup.Value; set => Cleanup.Value = value; }

    /// <summary>The kind and the puzzle it draws now.</summary>
    public PuzzleType puzzleType { get; set; }

    public int puzzleID { get; set; }

    /// <summary>True for the view that only draws miniatures.</summary>
    public bool RenderingForTexture { get; init; }

    /// <summary>The size of the view's content when it is drawn for a tile; the miniature is this, made small.</summary>
    public virtual Vector2 SizeForTile(TileRecord.GridSize gridSize) => Rect.Size;

    /// <summary>Lays a puzzle out as it stands now, changing nothing of it; false when there is nothing to draw.</summary>
    public abstract bool StartRenderingToTexture(TileRecord.GridSize gridSize);

    /// <summary>Whether a key was pressed in this frame, with nothing above the board that it could be meant for.</summary>
    protected bool HasNewKeys => !RenderingForTexture && World.Input.IdleSeconds <= 0 && World.Pointers.IsReachable(Node);

    public virtual void MorePanelAppearing() { }

    /// <summary>The moment to hand a move that is still under way to the model, so that it is the one taken back.</summary>
    public virtual void UndoOrRedoComes() { }

    public virtual void RedoUndoDone() { }

    public virtual void RestartPressed() { }

    public virtual bool CanDoDifficultyReveal() => false;

    public virtual void DoDifficultyReveal() { }

    // For the developer panel.

    /// <summary>Solves the open puzzle, or all of it but one move.</summary>
    public virtual void _Solve(bool butOneMove) { }

    /// <summary>Shows the solution, and what the player had on the next call.</summary>
    public virtual void _ShowSolution() { }

    /// <summary>What only this game has to offer on the developer panel's page "Game".</summary>
    public virtual void DrawDeveloperEntries() { }

    public abstract void GetProgressForAnalytics(out bool completed, out PuzzleDifficulty difficulty, out float filledPercentage, out float errorPercentage);
}
