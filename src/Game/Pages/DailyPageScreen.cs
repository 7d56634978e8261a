namespace Gridwise.Pages;

/// <summary>The screen that shows one page of the magazine. The player can turn pages, and open the puzzles on them.</summary>
public sealed partial class DailyPageScreen : PuzzleScreen
{
    private static readonly LiveComponent<DailyPageScreen> Live = new();

    private Puzzle_Panel? activePuzzlePanel;
    private (PuzzleType Type, int ID)? autoClick;
    private bool returningFromPuzzle;

    public static DailyPageScreen? instance => Live.Value;

    public static Issue? ActiveIssue => instance?.issue;

    public static PageDefinition? ActivePage => instance?.page;

    /// <summary>The view of the current page.</summary>
    public static DailyPage? ActivePageView => instance?.activeDailyPage;

    public required DailyPage dailyPage { get; init; }
    public required DailyPage dailyPage2 { get; init; }
    public required PageSwipe pageSwipe { get; init; }

    /// <summary>Blocks clicks on the tiles while a key or an arrow turns the page. The arrows still work, for turning several pages.</summary>
    public required Node TurningCover { get; init; }
    public required CanvasGroup canvasGroup { get; init; }

    /// <summary>Whether the page is fully visible.</summary>
    public bool totallyVisible { get; private set; }

    /// <summary>Whether the banner of a first visit covers the page.</summary>
    public bool IsHOTPActive => activeDailyPage?.HotOffThePress is { Node.ActiveInTree: true };

    private static bool IsActiveIssueDated => ActiveIssue?.HasDate != false;

    public static bool IsThisPageActive(PageDefinition page) => page == ActivePage;

    protected override void OnCreated()
    {
        Live.Value = this;
        pageSwipe.PageWidth = Rect.Width;
        IssueProgress.Paint = (painter, size) =>
        {
            if (issue is not null)
                HUBSpecialIssue.PaintMark(painter, issue, size.Width / 2, size.Height / 2, true);
        };
        pageSwipe.OnSwipeStarted += PageSwipeStarted;
        pageSwipe.OnSwipeEnded += PageSwipeFinished;
        pageSwipe.OnSwipeCancelled += PageSwipeCancelled;
        pageSwipe.Enable(false);
        if (dailyPage.HotOffThePress is { } banner)
            banner.Gone += BannerFinished;
    }

    protected override void OnStarted()
    {
        if (GameState.instance is { } state)
            state.DayHasChanged += DayHasChanged;
        World.Developer.Add("Daily page", DrawDeveloperPage);
    }

    /// <summary>Shows a page without an animation.</summary>
    public void SetPage(Issue issue, int pageIndex, PageDefinition page)
    {
        Firebase_Crashlytics.SetCustomKey("BUILDING_PAGE", $"{issue.Title}, Page {pageIndex}");
        dailyPage2.ClearPage();
        dailyPage.ClearPage();
        dailyPage2.Node.Active = false;
        dailyPage.Node.Active = true;
        dailyPage.Rect.X = 0;
        activeDailyPage = dailyPage;
        (this.issue, this.page) = (issue, page);
        // The player may come from the reward for a puzzle on another page.
        returningFromPuzzle = false;
        dailyPage.AssignPage(page, issue, true);
        EnteringSetupFooter();
    }

    /// <summary>Clears the page, as its issue was replaced by a new edition.</summary>
    public void ClearCurrentPage()
    {
        foreach (var view in Views)
            view.ClearPage();
        issue = null;
        page = null;
        activeDailyPage = null;
        activePuzzlePanel = null;
    }

    public int GetActivePageCode(out bool isSpecial)
    {
        isSpecial = false;
        return activeDailyPage?.GetActivePageID(out isSpecial) ?? 0;
    }

    public bool HasPageBeenCompleted() => activeDailyPage?.HasPageBeenCompleted() == true;

    public void SafeAreaChanged() => activeDailyPage?.SafeAreaChanged();

    /// <summary>Updates a page whose puzzles have changed. Pages are counted from 1.</summary>
    public void RecomputePage(Issue issue, int pageNumber)
    {
        if (issue != ActiveIssue)
            return;
        foreach (var view in Views)
            if (view.GetPageNumber() == pageNumber)
                view.Recompute();
    }

    public void UpdateHilights() => activeDailyPage?.UpdateHilights();

    /// <summary>Requests the page's miniatures, which are drawn over several frames.</summary>
    public bool BuildPuzzleTextures() => activeDailyPage?.BuildTextures() == true;

    public bool HasFinishedBuildingPuzzleTextures() => RenderPuzzlesToTextures.Instance?.UpdatesCompleted() != false;

    /// <summary>Opens the game for a tile's puzzle. False if there is none.</summary>
    public bool PlayPuzzle(Puzzle_Panel tile, Issue issue, PageDefinition page, PuzzleDifficulty difficulty)
    {
        var (puzzle, subType, puzzleID) =
            tile.PuzzleType == PuzzleType.PictureCrossColor ? (PuzzleType.PictureCross, 3, tile.PuzzleID) : (tile.PuzzleType, tile.SubType, tile.PuzzleID);
        if (ScreenTransitions.instance is not { } screens || screens.puzzleGames?.Find(puzzle) is null)
        {
            World.Log.Warn($"There is no game for {puzzle}.");
            return false;
        }
        activePuzzlePanel = tile;
        GameSaveManager.Stats.ActivePuzzleDate(page.Date);
        ManageIssues.instance?.ClearSinglePuzzleHilight(puzzle, puzzleID);
        if (!issue.HasDate)
        {
            GameSaveManager.instance?.IssueAccessed(issue.dbID, true);
            screens.screen_HUB?.UpdateContinuePlaying(issue);
        }
        CurrencyPanel.instance?.ColorForDaily();
        Firebase_Crashlytics.SetCustomKey("LAST_PUZZLE", $"{PuzzleDataManager.GetPuzzleName(puzzle, subType)}, {Numbers.OfPuzzle(puzzleID)}, {difficulty}");
        GameState.instance!.ActivePuzType = tile.DailyType;
        return screens.ShowPuzzle(puzzle, subType, puzzleID, false, difficulty);
    }

    /// <summary>Remembers a tile to open as soon as the page is visible.</summary>
    public void AutoClickPuzzle(PuzzleType type, int id) => autoClick = type != PuzzleType.Undefined && id > 0 ? (type, id) : null;

    /// <summary>Updates the prices after midnight. If a popup is open, the price it asks for stays valid.</summary>
    public void DayHasChanged(bool resumedFromPause)
    {
        if (!Layers.AwaitAnswer)
            activeDailyPage?.UpdatePrices();
        Column.Refresh();
    }

    public override void GoBack() => ScreenTransitions.instance?.GoHome();

    private IEnumerable<DailyPage> Views => [dailyPage, dailyPage2];
}
