using System.Globalization;

namespace Gridwise.PlayerServices;

/// <summary>The way to the help desk, for all that offer help: its pages, and the letter.</summary>
public static class Help
{
    /// <summary>Articles have this number and that of their kind of puzzle.</summary>
    private const int FirstArticle = 100;

    /// <summary>The player reads a page, or writes to the help desk.</summary>
    public static bool IsOpen => PopupController.Instance2?.GetActive() is HelpPages or ContactSupport;

    /// <summary>Opens the list of all pages, or one of them by its name: "#cloud", "cloud-data", or the number of an article. "#feedback" is the letter.</summary>
    public static void Show(string? faqID, PuzzleType pt = PuzzleType.Undefined, int subType = 0, int puzzleID = 0)
    {
        if (faqID is null) HelpPages.instance?.ShowList();
        else if (faqID == "#feedback") ShowConversation(pt, subType, puzzleID);
        else if (int.TryParse(faqID, NumberStyles.None, CultureInfo.InvariantCulture, out var article)) GetHelp.ShowInPuzzle((PuzzleType)(article - FirstArticle), 0);
        else HelpPages.instance?.Show(faqID.TrimStart('#'));
    }

    /// <summary>Whether there is such a page; without a name it is the list.</summary>
    public static bool Has(string faqID) => faqID is "" or "#feedback" || int.TryParse(faqID, NumberStyles.None, CultureInfo.InvariantCulture, out _) || HelpPages.Read(faqID.TrimStart('#')) is not null;

    /// <summary>Opens the letter, about the puzzle that lies before the player.</summary>
    public static void ShowConversation()
    {
        if (PopupController.Instance?.GetActivePopup() is { puzzleID: > 0 } popup) ShowConversation(popup.puzzleType, popup.puzzleSubType, popup.puzzleID);
        else if (GameState.currentState == GameState.STATE.ShowingPuzzle && ScreenTransitions.instance is { } screens) ShowConversation(screens.screenActivePuzzleType, screens.screenActivePuzzleSubType, screens.screenActivePuzzleID);
        else ShowConversation(PuzzleType.Undefined, 0, 0);
    }

    public static void ShowConversation(PuzzleType puzzleType, int subType, int puzzleID) => ContactSupport.instance?.Show((puzzleType, subType, puzzleID));
}
