namespace Gridwise.Games.Framework;

/// <summary>The screen of a game, as the screen flow sees it.</summary>
public abstract class PuzzleScreen : Component
{
    /// <summary>The puzzle shown; written before entering.</summary>
    public int PuzzleID { get; set; }

    public PuzzleDifficulty puzzleDifficulty { get; set; }

    /// <summary>Tells a screen that plays several kinds which of them comes now.</summary>
    public virtual void PrepareKind(PuzzleType type, int subType) { }

    public virtual void OnEntering(bool reset) { }

    public virtual void OnEntered() { }

    public virtual void OnExiting() { }

    public virtual void OnExited() { }

    /// <summary>Each second while the game is on screen.</summary>
    public virtual void Tick() { }

    public virtual bool CanDoDifficultyReveal() => false;

    /// <summary>Gives the player the cells that the difficulty reveals, and opens the board.</summary>
    public virtual void DoDifficultyReveal() { }

    public virtual void GetProgressForAnalytics(out bool completed, out PuzzleDifficulty difficulty, out float filled, out float errors)
    {
        completed = false;
        difficulty = puzzleDifficulty;
        filled = errors = 0;
    }
}
