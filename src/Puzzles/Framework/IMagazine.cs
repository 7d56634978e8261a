namespace Gridwise.Puzzles.Framework;

/// <summary>The functions of the magazine that games need. There is none if a game is started separately.</summary>
public interface IMagazine
{
    private static readonly LiveComponent<Component> Live = new();

    static IMagazine? Current
    {
        get => Live.Value as IMagazine;
        set => Live.Value = value as Component;
    }

    /// <summary>All games. Null until their scene has been loaded.</summary>
    Puzzles? puzzleGames { get; set; }

    /// <summary>The notice that the open puzzle was changed on another computer.</summary>
    Popup_CloudSavePuzzleUpdated? puzzleUpdated { get; }

    /// <summary>Called when a puzzle starts or restarts.</summary>
    void PuzzleStarted();

    /// <summary>Offers coins to a player who needs more.</summary>
    void ShowCoins();

    void DisplayPuzzleCompletePlaque(bool show);

    /// <summary>Called when the puzzle is solved. Shows the reward after the delay.</summary>
    void ExitGame_ShowPuzzleCompleted(
        PuzzleType puzzleType,
        int puzzleID,
        PuzzleData puzzleData,
        string puzzleTitle,
        Texture? thumbnail,
        float delay,
        int subType
    );

    /// <summary>Called when the player leaves with the game's own button.</summary>
    void ClickedLeaveGame();

    void HideGame(float delay);
}
