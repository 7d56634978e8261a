namespace Gridwise.Ui;

/// <summary>The bar at the top of every screen.</summary>
public sealed class Header : Component
{
    public enum BarMode
    {
        HUB = 0,
        Game = 1,
        Daily = 2,
        Special = 3,
    }

    /// <summary>Changes the bar's look, gliding from colour to colour.</summary>
    public void SetMode(BarMode mode, float duration) { }

    /// <summary>The screen that the bar's buttons speak to.</summary>
    public void SetGameScreen(PuzzleScreen screen) { }

    /// <summary>Names a game, its number and its difficulty.</summary>
    public void SetTitle(string title, int puzzleID, PuzzleDifficulty difficulty) { }

    /// <summary>Binds undo and redo to a model; null switches them off. Call it after <see cref="SetMode"/>.</summary>
    public void EnableUndo(PuzzleData? model) { }

    public void HideMorePanel() { }
}
