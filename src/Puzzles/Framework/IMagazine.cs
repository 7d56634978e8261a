namespace Gridwise.Puzzles.Framework;

/// <summary>What a game asks of the magazine around it. A game that runs alone has none.</summary>
public interface IMagazine
{
    private static readonly LiveComponent<Component> Live = new();

    static IMagazine? Current { get => Live.Value as IMagazine; set => Live.Value = value as Component; }

    /// <summary>All games, once their scene has been loaded.</summary>
    Puzzles? puzzleGames { get; set; }

    /// <summary>Tells over the board that another computer has gone on with it.</summary>
    Popup_CloudSavePuzzleUpdated? puzzleUpdated { get; }

    /// <summary>The board takes moves, at first or anew.</summary>
    void PuzzleStarted();

    /// <summary>Offers coins to whoever lacks them.</summary>
    void ShowCoins();

    void DisplayPuzzleCompletePlaque(bool show);

    /// <summary>The puzzle is solved; leads on to its reward once the delay is over.</summary>
    void ExitGame_ShowPuzzleCompleted(PuzzleType puzzleType, int puzzleID, PuzzleData puzzleData, string puzzleTitle, Texture? thumbnail, float delay, int subType);

    /// <summary>The player leaves by the game's own button.</summary>
    void ClickedLeaveGame();

    void HideGame(float delay);
}
