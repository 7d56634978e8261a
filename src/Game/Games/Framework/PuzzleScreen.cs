namespace Gridwise.Games.Framework;

/// <summary>The screen of a game.</summary>
public abstract partial class PuzzleScreen : Component
{
    /// <summary>Each second while the game is on screen.</summary>
    public virtual void Tick() { }
}
