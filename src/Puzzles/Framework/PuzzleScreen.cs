namespace Gridwise.Puzzles.Framework;

/// <summary>The base class of screens with a header: the games, the daily page and the home screen.</summary>
public abstract class PuzzleScreen : Component
{
    /// <summary>The screen's header; set by the scene.</summary>
    public Header? ScreenHeader { get; set; }

    /// <summary>The look of the header on this screen.</summary>
    public Header.BarMode barMode { get; set; } = Header.BarMode.Game;

    /// <summary>The puzzle to show. Set it before the screen is entered.</summary>
    public int PuzzleID { get; set; }

    public PuzzleDifficulty puzzleDifficulty { get; set; }

    /// <summary>The view in which the game is played. Null on a screen without a puzzle.</summary>
    public PuzzleRenderer? puzzleRenderer { get; protected set; }

    /// <summary>Sets the kind of puzzle that is shown next, for screens that support several.</summary>
    public virtual void PrepareKind(PuzzleType type, int subType) { }

    /// <summary>Called before the screen is shown. With reset, the puzzle starts from the beginning.</summary>
    public virtual void OnEntering(bool reset) { }

    /// <summary>Called when the screen is completely visible.</summary>
    public virtual void OnEntered() { }

    /// <summary>Called when the player leaves. It may be called twice.</summary>
    public virtual void OnExiting() { }

    /// <summary>Called when the screen is no longer visible.</summary>
    public virtual void OnExited() { }

    /// <summary>Called when Escape is pressed and nothing covers the screen.</summary>
    public virtual void GoBack() => IMagazine.Current?.ClickedLeaveGame();

    /// <summary>Called every second while this screen's game is open.</summary>
    public virtual void Tick() { }

    public virtual void RestartPressed() => puzzleRenderer?.RestartPressed();

    public virtual void MorePanelAppearing() => puzzleRenderer?.MorePanelAppearing();

    /// <summary>Called before undo or redo.</summary>
    public void CutStroke() => puzzleRenderer?.CutStroke();

    /// <summary>Called after undo or redo.</summary>
    public virtual void RedoUndoDone() => puzzleRenderer?.RedoUndoDone();

    public virtual bool CanDoDifficultyReveal() => puzzleRenderer?.CanDoDifficultyReveal() == true;

    /// <summary>Reveals the cells of the chosen difficulty, and opens the board for input.</summary>
    public virtual void DoDifficultyReveal() => puzzleRenderer?.DoDifficultyReveal();

    public virtual void GetProgressForAnalytics(out bool completed, out PuzzleDifficulty difficulty, out float filledPercentage, out float errorPercentage)
    {
        if (puzzleRenderer is { } view)
        {
            view.GetProgressForAnalytics(out completed, out difficulty, out filledPercentage, out errorPercentage);
            return;
        }
        completed = false;
        difficulty = puzzleDifficulty;
        filledPercentage = 0;
        errorPercentage = 0;
    }

    /// <summary>Prepares the header for this screen.</summary>
    protected void Starting()
    {
        if (ScreenHeader is not { } header)
            return;
        header.Node.Active = true;
        header.SetMode(barMode, 0);
        header.SetGameScreen(this);
    }
}
