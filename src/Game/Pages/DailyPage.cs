namespace Gridwise.Pages;

/// <summary>The view of one page, with its puzzles as tiles. The screen has two such views, for turning pages.</summary>
public sealed partial class DailyPage : Component
{
    private readonly List<Puzzle_Panel> activePanels = [];
    private PageGrid? laidOutFor;

    // Set by the scene.
    public required Node puzzleContainer { get; init; }

    /// <summary>As many tiles as the larger grid has cells.</summary>
    public IReadOnlyList<Puzzle_Panel> panelsPool { get; set; } = [];
    public required DailySnippet dailySnippet { get; init; }
    public required MoreGamePanel moreGamesPanel { get; set; }
    public required Panel pageBackdrop { get; init; }
    public required ColumnRules Rules { get; set; }
    public Canvas? screenCanvas { get; set; }
    public Header? header { get; set; }

    public Issue? ActiveIssue { get; private set; }

    public PageDefinition? ActivePage { get; private set; }

    /// <summary>The tiles in use, including fillers, in the order of the page's slots.</summary>
    public IReadOnlyList<Puzzle_Panel> ActivePanels => activePanels;

    public Puzzle_Panel.PuzType puzpanelType { get; private set; }

    public bool todaysPage => puzpanelType == Puzzle_Panel.PuzType.Todays;

    /// <summary>Whether the issue lets the player choose a difficulty.</summary>
    public bool SpeedPlayAvailable => ActiveIssue?.AllowDifficulties != false;

    private static PuzzleDataManager Content => PuzzleDataManager.instance!;

    private IEnumerable<Puzzle_Panel> PuzzleTiles => activePanels.Where(tile => tile.HasPuzzle);

    /// <summary>Selects the grid that matches the size of this view.</summary>
    public void ComputeGridSize()
    {
        var grid = PageGrid.For(Rect.Size);
        if (laidOutFor == grid)
            return;
        laidOutFor = PageGrid.InUse = grid;
        puzzleContainer.Rect.Size = Rect.Size / grid.Scale;
        PlaceContainer(showingPageCompleted ? 1 : 0);
    }

    /// <summary>Moves the tiles after the size of the view has changed. Each tile keeps its puzzle, so that an open popup still belongs to it.</summary>
    public void SafeAreaChanged()
    {
        ComputeGridSize();
        if (ActivePage is null)
            return;
        foreach (var filler in activePanels.FindAll(static tile => tile.puzzleOnAPage is null))
        {
            filler.Clear();
            activePanels.Remove(filler);
        }
        LayTiles(ActivePage);
        ShowDate();
        // A popup may be showing a tile's miniature, so leave them as they are.
        if (!Layers.AwaitAnswer)
            BuildTextures();
    }

    /// <summary>Shows a page. The discount on today's page is applied at once, unless a banner will announce it.
    /// While pages turn, there is no banner, and the date is shown at the end.</summary>
    public void AssignPage(PageDefinition page, Issue issue, bool showDate)
    {
        ActiveIssue = issue;
        pageHasBeenCompleted = false;
        if (HotOffThePress is not null)
            HotOffThePress.Node.Active = false;
        destroyPage();
        ComputeGridSize();
        ActivePage = page;
        dailySnippet.Hide();
        LayTiles(page);
        for (var i = activePanels.Count; i < panelsPool.Count; i++)
            panelsPool[i].Clear();
        pageBackdrop.Color = page.Date == 0 ? Theme.PageSpecial : Theme.Page;
        Rules.Color = page.Date == 0 ? Theme.RuleSpecial : Theme.Rule;
        UpdatePrices();
        if (todaysPage && !showDate)
            ReducePrices(false);
        if (page.Date == 0)
            PuzzleEvents.ShowingSpecialIssue_Page(issue, this);
        else
            PuzzleEvents.ShowingIssue_Page(issue, this);
        UpdateProgress(false);
        UpdateHilights();
        if (showDate)
            ShowDate();
        puzzleContainer.Get<ArrowList>()?.Entrance = PuzzleTiles.FirstOrDefault()?.Node;
    }

    /// <summary>Places all slots on the current grid, row by row, as that is the order for the Tab key.</summary>
    private void LayTiles(PageDefinition page)
    {
        var taken = new bool[PageGrid.InUse.Columns, PageGrid.InUse.Rows];
        var rules = new bool[taken.GetLength(0), taken.GetLength(1)];
        foreach (var slot in page.Puzzles.OrderBy(static slot => (slot.getPosition() % 10, slot.getPosition() / 10)))
        {
            Occupy(slot.getPosition(), slot.getLayoutSize() / 10, slot.getLayoutSize() % 10, taken, rules);
            if (slot.Type == PuzzleType.Custom)
                dailySnippet.Show(slot, page.Date);
            else if (activePanels.Find(tile => tile.puzzleOnAPage == slot) is { } tile)
                tile.LayAnew();
            else if (slot.Type != PuzzleType.Undefined)
                ShowPuzzle(slot);
        }
        moreGamesPanel.Hide();
        if (page.MoreGamesPosition != 0)
            ShowOffers(taken, rules);
        Fill(taken);
        Rules.Show(rules);
    }

    /// <summary>Lays the page out again after its puzzles have changed.</summary>
    public void Recompute()
    {
        if (ActivePage is not { } page || ActiveIssue is not { } issue)
            return;
        AssignPage(page, issue, false);
        BuildTextures();
    }

    public void ClearPage()
    {
        destroyPage();
        ActiveIssue = null;
        ActivePage = null;
    }

    /// <summary>Shows the page's date in the header, or the issue's name and the page number.</summary>
    public void ShowDate()
    {
        if (ActivePage is not { } page || ActiveIssue is not { } issue)
            return;
        // On the wide sheet, the issue's name and the month are shown below the column.
        if (WideSheet.IsShown)
            header?.SetDate(
                page.Date != 0 ? StringTable.Date(Statistics.ConvertCompressedDate(page.Date), "ddd, MMM dd") : StringTable.Get("page_number", page.PageNumber)
            );
        else if (page.Date != 0)
            header?.SetDate(page.Date);
        else
            header?.SetDate(Text.Escape(StringTable.Get("page_title", issue.GetDisplayTitle(), page.PageNumber)));
    }

    public int GetPageNumber() => ActivePage?.PageNumber ?? -1;

    /// <summary>The number that identifies the page in statistics and saves.</summary>
    public int GetActivePageID(out bool isSpecial)
    {
        isSpecial = ActivePage is { Date: 0 };
        return ActivePage is { } page && ActiveIssue is { } issue ? Statistics.PageCode(issue, page) : 0;
    }

    private static Puzzle_Panel.PuzType KindOf(PageDefinition page) =>
        page.Date == 0 ? Puzzle_Panel.PuzType.Special
        : IsToday(page) ? Puzzle_Panel.PuzType.Todays
        : Puzzle_Panel.PuzType.PreviousDays;

    private static bool IsToday(PageDefinition page) => page.Date == Statistics.GetCompressedDate(GameSaveManager.TimeNow());

    private void destroyPage()
    {
        foreach (var tile in activePanels)
            tile.Clear();
        activePanels.Clear();
    }

    private void ShowPuzzle(PuzzleOnAPage slot)
    {
        if (NextTile() is not { } tile)
            return;
        if (ActivePage is { Date: not 0, DailyDiscountGiven: false } page)
            page.DailyDiscountGiven = Content.IsPuzzleCompleted(slot.Type, slot.ID, out var inProgress) || inProgress;
        tile.Show(slot);
    }

    /// <summary>Takes a free tile. Null if the page has more puzzles than there are cells.</summary>
    private Puzzle_Panel? NextTile()
    {
        if (panelsPool.FirstOrDefault(tile => !activePanels.Contains(tile)) is not { } tile)
            return null;
        activePanels.Add(tile);
        tile.Node.ToFront();
        return tile;
    }

    /// <summary>Places the tile with offers. If there are none, drawings fill its cells.</summary>
    private void ShowOffers(bool[,] taken, bool[,] joined)
    {
        if (!Settings.Service_MoreGames.Value)
            return;
        var (cell, across, down) = ActivePage!.MoreGamesArea;
        Occupy(cell, across, down, taken, joined);
        moreGamesPanel.Show(cell / 10, cell % 10, across, down);
    }

    /// <summary>Marks cells as occupied, and those joined to their left neighbour, between which there is no line.</summary>
    private static void Occupy(int cell, int across, int down, bool[,] taken, bool[,] joined)
    {
        var (column, row) = (cell / 10 - 1, cell % 10 - 1);
        for (var y = row; y < row + down; y++)
        {
            for (var x = column; x < column + across; x++)
            {
                if (x < 0 || y < 0 || x >= taken.GetLength(0) || y >= taken.GetLength(1))
                    continue;
                taken[x, y] = true;
                joined[x, y] = x > column;
            }
        }
    }

    /// <summary>Fills empty cells with drawings, two cells at a time where possible.</summary>
    private void Fill(bool[,] taken)
    {
        for (var row = 0; row < taken.GetLength(1); row++)
        {
            for (var column = 0; column < taken.GetLength(0); column++)
            {
                if (taken[column, row] || NextTile() is not { } tile)
                    continue;
                taken[column, row] = true;
                var tall = row + 1 < taken.GetLength(1) && !taken[column, row + 1];
                if (tall)
                    taken[column, row + 1] = true;
                tile.DisplayFill(column + 1, row + 1, tall ? Puzzle_Panel.GridSize.Width1Height2 : Puzzle_Panel.GridSize.Width1Height1);
            }
        }
    }
}
