namespace Gridwise.AppFrame;

/// <summary>Opens the help pages about the game.</summary>
public static class GetHelp
{
    private const string General = "Gridwise";
    private const string About = "About";

    /// <summary>Opens the help for a screen: "hub.screen", "daily.screen", "game.screen" or "puzzlecomplete.screen".</summary>
    public static void ShowFor(string screenName)
    {
        if (screenName == "game.screen" && ScreenTransitions.instance is { } screens)
            ShowInPuzzle(screens.screenActivePuzzleType, screens.screenActivePuzzleSubType);
        else
            ShowGuide();
    }

    /// <summary>Opens the general page on the magazine: its pages, the wallet and suggestions.</summary>
    public static void ShowGuide() => HelpPages.instance?.Show(General);

    /// <summary>Opens the rules for a kind of puzzle.</summary>
    public static void ShowInPuzzle(PuzzleType type, int subType) => HelpPages.instance?.Show(Kinds.CountsAs(PuzzleKinds.MeasuredAs(type, subType)).ToString());

    /// <summary>Opens the page with the game's credits and licenses.</summary>
    public static void ShowAbout() => HelpPages.instance?.Show(About);
}
