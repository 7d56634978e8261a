namespace Gridwise.Games.Framework;

/// <summary>The screen that shows one page of the magazine.</summary>
public sealed class DailyPageScreen : PuzzleScreen
{
    private static readonly WorldLocal<bool> FourByFour = new(() => true);

    /// <summary>Which of a page's two grids is in use: 4 x 4, or 3 x 5 on narrow windows.</summary>
    public static bool GridIs4by4 { get => FourByFour.Value; set => FourByFour.Value = value; }

    public static Issue? ActiveIssue => null;

    /// <summary>The view of the page in front.</summary>
    public static DailyPage? ActivePageView => null;

    public static bool IsThisPageActive(PageDefinition page) => false;

    /// <summary>The page has come to rest in front of the player.</summary>
    public bool totallyVisible { get; private set; }

    /// <summary>The banner of a first visit covers the page.</summary>
    public bool IsHOTPActive => false;

    public int GetActivePageCode(out bool isSpecial)
    {
        isSpecial = false;
        return 0;
    }

    public int GetActiveIssueID(out bool isSpecial)
    {
        isSpecial = false;
        return 0;
    }

    public void OnVisible() { }
    public void SetPage(Issue issue, int pageIndex, PageDefinition page) { }
    public void BuildPuzzleTextures() { }
    public bool HasFinishedBuildingPuzzleTextures() => true;
    public void EnteringSetupFooter() { }
    public void AboutToShow() { }
    public void EnteringAfterPuzzleComplete() { }
    public void OnShowingPuzzleComplete() { }
    public bool HasPageBeenCompleted() => false;
    public void AnimateCompletedPuzzle(PuzzleType type, int id) { }

    /// <summary>True when this puzzle completed the page, whose celebration then runs.</summary>
    public bool AnimatePageCompleted() => false;

    /// <summary>Books a solved puzzle on its page; gives the achievements that the page brought.</summary>
    public string UpdateActivePuzzleCompleted(PuzzleType type, int id) => "";

    public void BlockPageSwiping() { }
    public void UnblockPageSwiping() { }
    public void EnablePageSwiping() { }
    public void EnsurePanelsEnabled() { }
    public void ClearCurrentPage() { }
    public void UpdateHilights() { }
    public void AutoClickPuzzle(PuzzleType type, int id) { }
    public void SafeAreaChanged() { }

    /// <summary>A page of an issue, counted from 1, has other puzzles now.</summary>
    public void RecomputePage(Issue issue, int pageNumber) { }
}
