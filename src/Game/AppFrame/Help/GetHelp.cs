namespace Gridwise.AppFrame;

/// <summary>Opens the pages that explain the game.</summary>
public static class GetHelp
{
    private const string General = "Gridwise", About = "About";

    /// <summary>Help for the screen in front: "hub.screen", "daily.screen", "game.screen" or "puzzlecomplete.screen".</summary>
    public static void ShowFor(string screenName)
    {
        if (screenName == "game.screen" && ScreenTransitions.instance is { } screens) ShowInPuzzle(screens.screenActivePuzzleType, screens.screenActivePuzzleSubType);
        else ShowGuide();
    }

    /// <summary>The magazine as a whole: pages, purse and suggestions.</summary>
    public static void ShowGuide() => HelpPages.instance?.Show(General);

    /// <summary>How to play a kind of puzzle.</summary>
    public static void ShowInPuzzle(PuzzleType type, int subType) =>
        HelpPages.instance?.Show(Kinds.CountsAs(PuzzleKinds.MeasuredAs(type, subType)).ToString());

    /// <summary>What the game is made of, and whose work is in it.</summary>
    public static void ShowAbout() => HelpPages.instance?.Show(About);
}
