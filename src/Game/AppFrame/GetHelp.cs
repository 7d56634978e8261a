namespace Gridwise.AppFrame;

/// <summary>Opens the pages that explain the game.</summary>
public static class GetHelp
{
    /// <summary>Help for the screen in front: "hub.screen", "daily.screen", "game.screen" or "puzzlecomplete.screen".</summary>
    /// <summary>How to play a kind of puzzle.</summary>
    public static void ShowInPuzzle(PuzzleType type, int subType) { }

    public static void ShowFor(string screenName) { }
}
