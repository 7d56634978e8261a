using System.Globalization;

namespace Gridwise.PlayerServices;

/// <summary>Opens the help pages and the letter to the help desk.</summary>
public static class Help
{
    /// <summary>An article's number is this plus its kind of puzzle.</summary>
    private const int FirstArticle = 100;

    /// <summary>Whether a help page or the letter is open.</summary>
    public static bool IsOpen => PopupController.Instance2?.GetActive() is HelpPages or ContactSupport;

    /// <summary>Opens a help page by name, such as "#cloud", "cloud-data" or the number of an article.
    /// "#feedback" opens the letter, and null the list of all pages.</summary>
    public static void Show(string? faqID, PuzzleType pt = PuzzleType.Undefined, int subType = 0, int puzzleID = 0)
    {
        if (faqID is null)
            HelpPages.instance?.ShowList();
        else if (faqID == "#feedback")
            ShowConversation(pt, subType, puzzleID);
        else if (int.TryParse(faqID, NumberStyles.None, CultureInfo.InvariantCulture, out var article))
            GetHelp.ShowInPuzzle((PuzzleType)(article - FirstArticle), 0);
        else
            HelpPages.instance?.Show(faqID.TrimStart('#'));
    }

    /// <summary>Whether there is a help page with this name. The empty name stands for the list of pages.</summary>
    public static bool Has(string faqID) =>
        faqID is "" or "#feedback"
        || int.TryParse(faqID, NumberStyles.None, CultureInfo.InvariantCulture, out var article) && Kinds.Find((PuzzleType)(article - FirstArticle)) is not null
        || HelpPages.Read(faqID.TrimStart('#')) is not null;

    /// <summary>Opens the letter to the help desk, about the puzzle on screen if there is one.</summary>
    public static void ShowConversation()
    {
        if (PopupController.Instance?.GetActivePopup() is { puzzleID: > 0 } popup)
            ShowConversation(popup.puzzleType, popup.puzzleSubType, popup.puzzleID);
        else if (GameState.currentState == GameState.STATE.ShowingPuzzle && ScreenTransitions.instance is { } screens)
            ShowConversation(screens.screenActivePuzzleType, screens.screenActivePuzzleSubType, screens.screenActivePuzzleID);
        else
            ShowConversation(PuzzleType.Undefined, 0, 0);
    }

    public static void ShowConversation(PuzzleType puzzleType, int subType, int puzzleID) => ContactSupport.instance?.Show((puzzleType, subType, puzzleID));
}
