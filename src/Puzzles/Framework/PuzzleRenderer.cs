using System.Numerics;

namespace Gridwise.Puzzles.Framework;

/// <summary>The view of a puzzle. Each kind has one view for playing, and another one without keys, which only draws miniatures for page tiles.</summary>
public abstract class PuzzleRenderer : Component
{
    private static readonly WorldLocal<bool> Cleanup = new();

    /// <summary>Whether to save memory: views for miniatures are destroyed when all are drawn, and created again when needed.</summary>
    public static bool CleanupViews
    {
        get => Cleanup.Value;
        set => Cleanup.Value = value;
    }

    /// <summary>The kind of the current puzzle.</summary>
    public PuzzleType puzzleType { get; set; }

    public int puzzleID { get; set; }

    /// <summary>Whether this view only draws miniatures.</summary>
    public bool RenderingForTexture { get; init; }

    /// <summary>The size of the content when it is drawn for a tile. It is then scaled down.</summary>
    public virtual Vector2 SizeForTile(TileRecord.GridSize gridSize) => Rect.Size;

    /// <summary>Shows the current state of a puzzle without changing it. False if there is nothing to draw.</summary>
    public abstract bool StartRenderingToTexture(TileRecord.GridSize gridSize);

    /// <summary>Whether a key was pressed in this frame, and nothing covers the board.</summary>
    protected bool HasNewKeys => !RenderingForTexture && World.Input.IdleSeconds <= 0 && World.Pointers.IsReachable(Node);

    public virtual void MorePanelAppearing() { }

    /// <summary>Ends what the player is drawing or dragging, without checking whether that solves the puzzle.
    /// Called before undo, redo, a helper or a restart changes the board, and when the player leaves.</summary>
    public virtual void CutStroke() { }

    public virtual void RedoUndoDone() { }

    /// <summary>Shows what another computer has changed in this puzzle. False if there is nothing, or the player is in the middle of something.</summary>
    public virtual bool ShowRemoteChange() => false;

    public virtual void RestartPressed() { }

    public virtual bool CanDoDifficultyReveal() => false;

    public virtual void DoDifficultyReveal() { }

    // For the developer panel

    /// <summary>Solves the open puzzle, optionally except for the last move.</summary>
    public virtual void _Solve(bool butOneMove) { }

    /// <summary>Shows the solution. The next call shows the player's entries again.</summary>
    public virtual void _ShowSolution() { }

    /// <summary>Draws this game's additional controls on the developer panel's page "Game".</summary>
    public virtual void DrawDeveloperEntries() { }

    public abstract void GetProgressForAnalytics(out bool completed, out PuzzleDifficulty difficulty, out float filledPercentage, out float errorPercentage);
}
