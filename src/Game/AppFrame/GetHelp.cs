namespace Gridwise.AppFrame;

/// <summary>Opens the pages that explain the game.</summary>
public static class GetHelp
{
    /// <summary>Help for the screen in front: "hub.screen", "daily.screen", "game.screen" or "puzzlecomplete.screen".</summary>
    public static void ShowFor(string screenName) { }
}
