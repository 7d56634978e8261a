namespace Gridwise.Puzzles.Framework;

/// <summary>A screen with the header above it, as the screen flow sees it: the games, the daily page and the home screen.</summary>
public abstract class PuzzleScreen : Component
{
    /// <summary>The header this screen drives; set by the scene.</summary>
    public Header? ScreenHeader { get; set; }

    /// <summary>The header's look while this screen shows.</summary>
    public Header.BarMode barMode { get; set; } = Header.BarMode.Game;

    /// <summary>The puzzle shown; written before entering.</summary>
    public int PuzzleID { get; set; }

    public PuzzleDifficulty puzzleDifficulty { get; set; }

    /// <summary>The view that plays, or null on a screen without a puzzle.</summary>
    public PuzzleRenderer? puzzleRenderer { get; protected set; }

    /// <summary>Tells a screen that plays several kinds which of them comes now.</summary>
    public virtual void PrepareKind(PuzzleType type, int subType) { }

    /// <summary>The screen is about to show. With reset, the puzzle starts afresh.</summary>
    public virtual void OnEntering(bool reset) { }

    /// <summary>The screen is fully in view.</summary>
    public virtual void OnEntered() { }

    /// <summary>The player leaves. It may come twice.</summary>
    public virtual void OnExiting() { }

    /// <summary>The screen is out of view.</summary>
    public virtual void OnExited() { }

    /// <summary>Escape was pressed, and nothing lies over the screen.</summary>
    public virtual void GoBack() => IMagazine.Current?.ClickedLeaveGame();

    /// <summary>Each second while the screen is the game in play.</summary>
    public virtual void Tick() { }

    public virtual void RestartPressed() => puzzleRenderer?.RestartPressed();

    public virtual void MorePanelAppearing() => puzzleRenderer?.MorePanelAppearing();

    /// <summary>An undo or redo is about to change the model.</summary>
    public void UndoOrRedoComes() => puzzleRenderer?.UndoOrRedoComes();

    /// <summary>An undo or redo has changed the model.</summary>
    public virtual void RedoUndoDone() => puzzleRenderer?.RedoUndoDone();

    public virtual bool CanDoDifficultyReveal() => puzzleRenderer?.CanDoDifficultyReveal() == true;

    /// <summary>Gives the player the cells that the difficulty reveals, and opens the board.</summary>
    public virtual void DoDifficultyReveal() => puzzleRenderer?.DoDifficultyReveal();

    public virtual void GetProgressForAnalytics(out bool completed, out PuzzleDifficulty difficulty, out float filledPercentage, out float errorPercentage)
    {
        if (puzzleRenderer is { } view)
        {
            view.GetProgressForAnalytics(out completed, out difficulty, out filledPercentage, out errorPercentage);
            return;
        }
        (completed, difficulty, filledPercentage, errorPercentage) = (false, puzzleDifficulty, 0, 0);
    }

    /// <summary>Puts the header into this screen's look and service.</summary>
    protected void Starting()
    {
        if (ScreenHeader is not { } header) return;
        header.Node.Active = true;
        header.SetMode(barMode, 0);
        header.SetGameScreen(this);
    }
}
