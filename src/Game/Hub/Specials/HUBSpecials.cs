using System.Collections;
using System.Numerics;

namespace Gridwise.Hub;

/// <summary>The panel with the special issues: on top those in progress, and below them all issues, on a shelf for each kind.</summary>
public sealed class HUBSpecials : Component, ISpecialShelf
{
    private const int SeenWhenClosed = 4;
    private const float ShelfMargin = 300;
    private const float AboveShelf = 24;

    private readonly List<HUBSpecialIssueContainer> issueShelves = [];
    private readonly List<HUBShelf> shelfViews = [];
    private readonly List<(int Row, int Column, int Columns)> places = [];
    private readonly List<Issue> continuePlaying = [];
    private IReadOnlyList<Issue> inRow = [];
    private PageDefinition? selectedPage;
    private float laidOut = -1;
    private bool ready;

    // Set by the scene.
    public required HUBPanel panel { get; init; }
    public required ScrollView Scroller { get; init; }
    public CoverRow continueRow { get; set; } = null!;
    public required Text title { get; init; }
    public required Text continueTitle { get; init; }
    public Func<Node, HUBShelf> MakeShelf { get; set; } = null!;

    /// <summary>The distance between the tops of two shelves.</summary>
    public float ShelfStep { get; set; }

    /// <summary>The top of the first shelf within the content.</summary>
    public float ShelvesTop { get; set; }

    /// <summary>The distance by which the content moves down when the panel opens, to make space for the close button.</summary>
    public float OpenShift { get; set; }

    /// <summary>The distance by which the row's title moves up at the same time.</summary>
    public float TitleRise { get; set; }

    /// <summary>The parts that stay in the wide sheet's column while the panel is open.</summary>
    public (Node Card, Text Title, CoverRow Row) InColumn { get; set; }

    public HUBPopupSelectSpecialPage? popupSelectPage { get; set; }
    public HUBPopupSelectSpecialPage? popuIssueLocked { get; set; }

    /// <summary>All shelves with issues, in display order.</summary>
    public IReadOnlyList<HUBSpecialIssueContainer> Shelves => issueShelves;

    /// <summary>The issues in progress: first the one with the most progress, then the others, last played first.</summary>
    public IReadOnlyList<Issue> ContinuePlaying => continuePlaying;

    /// <summary>The issue in progress with the most progress, or null.</summary>
    public Issue? MostCompleteSpecialIssue => continuePlaying.FirstOrDefault();

    protected override void OnCreated()
    {
        Scroller.Moved += _ => ShowShelves();
        panel.Opening += () =>
        {
            Scroller.ByHand = true;
            if (ManageIssues.instance is { } issues)
                issues.HasNewSpecialIssue = false;
            // Scroll to the top again: if the player left the home screen while it was scrolling back, it has stopped halfway.
            Scroller.ScrollTo(Vector2.Zero, 0);
        };
        panel.Closing += () =>
        {
            Scroller.ByHand = false;
            Scroller.ScrollTo(Vector2.Zero, Theme.PanelTime);
        };
    }

    /// <summary>Adds an issue to its shelf, or replaces an older edition of it.</summary>
    public void AddIssue(Issue issue, string shelf, bool free, Issue? replaced)
    {
        // The new edition may belong on another shelf.
        if (replaced is not null)
            TakeOff(replaced);
        var kind = PuzzleDataManager.GetPuzzleType(shelf, out var subType);
        var (icon, type) = shelf switch
        {
            "vary" => (PuzzleType.Undefined, PuzzleType.Custom),
            "intro" or "devl" => (PuzzleType.Custom, PuzzleType.Custom),
            _ => (kind, kind),
        };
        issue.SetPuzzleTypes(type, icon, subType, free);
        if (type != PuzzleType.Undefined)
            PutOn(issue);
        ShowAll();
    }

    public void FinalizeSetup()
    {
        ready = true;
        UpdateProgress();
    }

    /// <summary>Recalculates the progress of all issues, after the save of another computer was merged.</summary>
    public void UpdateProgress()
    {
        foreach (var shelf in issueShelves)
            shelf.FinalizeLayout();
        ShowAll();
    }

    /// <summary>Updates an issue of which a puzzle was begun or solved.</summary>
    public void UpdateProgress(Issue issue)
    {
        FindShelf(issue)?.UpdateProgress(issue);
        ShowAll();
    }

    /// <summary>Updates an issue when the player opens or leaves one of its pages.</summary>
    public void UpdateContinuePlaying(Issue issue)
    {
        if (!issue.HasDate)
            UpdateProgress(issue);
    }

    /// <summary>Updates a page after some of its puzzles were hidden.</summary>
    public void RecomputePage(Issue issue, int page) => popupSelectPage?.Recompute(issue, page);

    public void HideIssue(Issue issue)
    {
        TakeOff(issue);
        ShowAll();
    }

    /// <summary>Unlocks all issues until the game is closed.</summary>
    public void debug_UnlockAllIssues()
    {
        foreach (var shelf in issueShelves)
            shelf.debug_Unlocked = true;
        UpdateProgress();
    }

    /// <summary>Opens the panel, scrolls to the first shelf with one of these issues, and highlights their covers for a moment.</summary>
    public void ShowShelfOf(IReadOnlyCollection<Issue> wanted)
    {
        panel.Screen.Open(panel);
        var shelf = issueShelves.FindIndex(shelf => shelf.Issues.Any(wanted.Contains));
        if (shelf >= 0)
            Run(Find());

        IEnumerator Find()
        {
            yield return Wait.Seconds(Theme.PanelTime);
            Scroller.ScrollTo(new(0, ShelvesTop + places[shelf].Row * ShelfStep - AboveShelf));
            yield return Wait.Seconds(Theme.PanelTime);
            shelfViews.ElementAtOrDefault(shelf)?.Row.Reveal(issueShelves[shelf].Issues.First(wanted.Contains));
            yield return Wait.Seconds(Theme.PanelTime);
            var covers = Scroller
                .Content!.GetAllBelow<HUBSpecialIssue>(inactiveToo: false)
                .Where(cover => cover is { issue: { } issue, Piled: false } && wanted.Contains(issue))
                .ToList();
            foreach (var cover in covers)
                cover.Mark();
            foreach (var pile in Scroller.Content!.GetAllBelow<HUBCompletedSpecialsStack>(inactiveToo: false))
                pile.Mark(wanted);
            if (covers.Find(static cover => cover.issue is { Locked: false }) is { } open && !Layers.AwaitAnswer)
                World.Focus.LeadTo(open.Node);
        }
    }

    /// <summary>Whether an issue is in progress.</summary>
    public bool IsStillActive(Issue issue) => continuePlaying.Contains(issue);

    /// <summary>Lets the player choose a page of an issue, with one page highlighted.</summary>
    public void ShowPage(Issue issue, PageDefinition page)
    {
        selectedPage = page;
        Clicked_Issue(issue);
    }

    /// <summary>Lets the player choose a page of an issue. For a locked one, shows the issue to complete first.</summary>
    public void Clicked_Issue(Issue issue)
    {
        if (popupSelectPage is null)
            return;
        panel.Screen.Open(panel);
        if (Tutorial.IsHUBTutorialActive())
            return;
        if (issue.Locked && popuIssueLocked is not null)
        {
            popuIssueLocked.Configure(issue, null);
            popuIssueLocked.ConfigurePreviousIssue(FindShelf(issue)?.GetPreviousIssue(issue));
            PopupController.Instance?.ShowCustomPopup(popuIssueLocked);
            return;
        }
        popupSelectPage.Configure(issue, selectedPage);
        if (PopupController.Instance?.ShowCustomPopup(popupSelectPage) is { } asked)
            Run(LeadToPage(asked, issue));
    }

    private IEnumerator LeadToPage(Popup asked, Issue issue)
    {
        yield return asked.NextAnswer();
        if (asked.Answer != PopupButton.SelectPage)
            yield break;
        ManageIssues.instance?.HUBClearSearch();
        if (issue.GetPage(asked.AnswerData - 1) is not { } page)
            yield break;
        Remember(issue, page);
        ScreenTransitions.instance?.HideHUBSelectPage(issue, asked.AnswerData - 1, page);
    }

    /// <summary>Selects the page behind the home screen, as if the player had chosen it.</summary>
    public void SetupToViewPage(Issue issue, int page)
    {
        if (issue.GetPage(page) is not { } definition)
            return;
        Remember(issue, definition);
        ScreenTransitions.instance?.SelectPage(issue, page, definition);
    }

    /// <summary>Lays the panel out again after the window has changed to the other sheet.</summary>
    public void SheetTurned() => laidOut = -1;

    protected override void OnFrame()
    {
        if (panel.Openness == laidOut)
            return;
        laidOut = panel.Openness;
        FitSheet();
        Scroller.Rect.Y = -OpenShift * laidOut;
        continueTitle.Rect.Shift = new Vector2(0, TitleRise * laidOut);
        ShowShelves();
    }

    /// <summary>Adapts to the panel's size: closed, it is narrower in the wide sheet's column; open, it is lower than on the page.</summary>
    private void FitSheet()
    {
        const float moved = 44;
        const float rowLeft = 288;
        const float atPage = 1088;
        const float pageHeight = 1830;
        var isWide = WideSheet.IsShown;
        var (left, margin, width) = isWide ? (moved * (1 - laidOut), 40 - 12 * (1 - laidOut), 260 - 28 * (1 - laidOut)) : (0, 40, 260);
        continueRow.Rect.X = rowLeft - left;
        continueRow.Width = isWide ? panel.Rect.Width - rowLeft + left - 36 - 12 * (1 - laidOut) : atPage;
        if (panel.ClosedContent?.Rect is { } closed)
            closed.Place(margin - 40, 0, closed.Width, closed.Height);
        title.Rect.Place(margin, 36, width, 60);
        continueTitle.Rect.Place(margin, 102, width, 88);
        continueTitle.Size = isWide ? Theme.Caption : 30;
        Scroller.Rect.Height = (isWide ? PanelLayer.Side : pageHeight + World.Longer) - OpenShift;
        var (card, words, row) = InColumn;
        if (card.Active == (isWide && laidOut > 0))
            return;
        card.Active = isWide && laidOut > 0;
        if (!card.Active)
            return;
        words.Value = continueTitle.Value;
        row.Show(inRow);
    }

    private void Remember(Issue issue, PageDefinition page)
    {
        selectedPage = page;
        panel.Screen.SetDefaultMode(HUBMode.Specials, issue, page);
        ManageIssues.instance?.HilightSinglePuzzle(PuzzleType.Undefined, 0);
    }

    private HUBSpecialIssueContainer? FindShelf(Issue issue) =>
        issueShelves.Find(shelf => shelf.Type == issue.puzzleType_Container && shelf.SubType == issue.puzzleType_Sub);

    private void PutOn(Issue issue)
    {
        var shelf = FindShelf(issue);
        if (shelf is null)
        {
            issueShelves.Add(shelf = new HUBSpecialIssueContainer(issue.puzzleType_Container, issue.puzzleType_Sub));
            issueShelves.Sort(static (a, b) => (a.Type != PuzzleType.Custom, a.Title).CompareTo((b.Type != PuzzleType.Custom, b.Title)));
        }
        shelf.AddIssue(issue);
        if (ready)
            shelf.FinalizeLayout();
    }

    private void TakeOff(Issue issue)
    {
        if (FindShelf(issue) is { } shelf && shelf.HideIssue(issue))
        {
            if (shelf.Issues.Count == 0)
                issueShelves.Remove(shelf);
            else
                shelf.FinalizeLayout();
        }
        if (popupSelectPage?.isThisIssue(issue) == true)
            PopupController.Instance?.RemoveCustomPopup(popupSelectPage);
    }

    private void ShowAll()
    {
        if (!ready)
            return;
        var focused = World.Focus is { Visible: true, Current: { } control } ? control.Get<HUBSpecialIssue>() : null;
        var (chosen, isInRow) = (focused?.issue, focused?.Node.GetAbove<CoverRow>() == continueRow);
        var all = issueShelves.SelectMany(static shelf => shelf.Issues).ToList();
        // An issue whose tag fits no shelf can still have been begun.
        var unshelved = ManageIssues.instance?.SpecialIssues.Where(static issue => issue.puzzleType_Container == PuzzleType.Undefined).ToList() ?? [];
        unshelved.ForEach(HUBSpecialIssueContainer.Recompute);
        continuePlaying.Clear();
        continuePlaying.AddRange(
            all.Concat(unshelved)
                .Where(static issue => issue.PercentComplete is >= 0 and < 100)
                .OrderByDescending(static issue => issue.LastAccessTime)
                .ThenByDescending(static issue => issue.PercentComplete)
        );
        if (continuePlaying.MaxBy(static issue => issue.PercentComplete) is { } best)
        {
            continuePlaying.Remove(best);
            continuePlaying.Insert(0, best);
        }
        // Fill the rest of the row with issues that haven't been begun.
        var toBegin = all.Where(static issue => issue is { PercentComplete: < 0, Locked: false })
            .OrderByDescending(static issue => issue.Intro)
            .Take(SeenWhenClosed - continuePlaying.Count);
        inRow = [.. continuePlaying, .. toBegin];
        continueTitle.Value =
            inRow.Count == 0 ? ""
            : continuePlaying.Count == 0 ? StringTable.Get("specials_start")
            : continuePlaying.Count < SeenWhenClosed ? StringTable.Get("specials_ready")
            : StringTable.Get("specials_recent");
        continueRow.Show(inRow);
        if (InColumn.Card is { Active: true })
            InColumn.Row.Show(inRow);
        ArrangeShelves();
        foreach (var (index, view) in shelfViews.Index())
        {
            if (index >= issueShelves.Count || panel.Openness <= 0)
                view.Node.Active = false;
            else if (view.Node.Active)
                view.Show(issueShelves[index]);
        }
        ShowShelves();
        if (chosen is not null && (focused!.issue != chosen || !focused.Node.ActiveInTree))
            Follow(chosen, isInRow);
    }

    /// <summary>Moves the keyboard focus to the cover that now shows the focused issue.</summary>
    private void Follow(Issue chosen, bool isInRow)
    {
        var covers = Scroller.Content!.GetAllBelow<HUBSpecialIssue>(inactiveToo: false).FindAll(cover => cover.issue == chosen);
        if ((covers.Find(cover => cover.Node.GetAbove<CoverRow>() == continueRow == isInRow) ?? covers.FirstOrDefault()) is { } cover)
            World.Focus.Show(cover.Node);
    }

    /// <summary>Puts short shelves side by side in one row, as many as fit. A shelf with a spread pile gets its own row.</summary>
    private void ArrangeShelves()
    {
        places.Clear();
        var (row, column) = (0, 0);
        foreach (var (index, shelf) in issueShelves.Index())
        {
            var columns = index < shelfViews.Count && shelfViews[index].IsSpread ? HUBShelf.Columns : HUBShelf.ColumnsOf(shelf);
            if (column + columns > HUBShelf.Columns)
                (row, column) = (row + 1, 0);
            places.Add((row, column, columns));
            column += columns;
        }
    }

    private HUBShelf AddShelf()
    {
        var view = MakeShelf(Scroller.Content!);
        view.WidthChanged += () =>
        {
            ArrangeShelves();
            ShowShelves();
            if (view.IsSpread)
                ScrollDownTo(places[shelfViews.IndexOf(view)].Row);
        };
        return view;
    }

    /// <summary>Scrolls just far enough to make a row completely visible. A pile that spreads out can move to a row below the visible ones.</summary>
    private void ScrollDownTo(int row)
    {
        var top = ShelvesTop + (row + 1) * ShelfStep - Scroller.Rect.Height;
        if (top > Scroller.Position.Y)
            Scroller.ScrollTo(new(0, top));
    }

    /// <summary>Fills the visible shelves, if the panel is open.</summary>
    private void ShowShelves()
    {
        if (!ready || panel.Openness <= 0)
            return;
        var content = Scroller.Content!;
        content.Rect.SizeOffset = content.Rect.SizeOffset with { Y = ShelvesTop + (places.Count == 0 ? 0 : places[^1].Row + 1) * ShelfStep };
        var top = Scroller.Position.Y - ShelvesTop;
        var (first, last) = ((top - ShelfMargin) / ShelfStep - 1, (top + Scroller.Rect.Height + ShelfMargin) / ShelfStep);
        for (var i = 0; i < places.Count; i++)
        {
            if (i == shelfViews.Count)
            {
                if (places[i].Row > last)
                    break;
                shelfViews.Add(AddShelf());
            }
            var (view, place) = (shelfViews[i], places[i]);
            view.Place(place.Column, ShelvesTop + place.Row * ShelfStep, place.Columns, ShelfStep);
            if (view.Node.Active || place.Row < first || place.Row > last)
                continue;
            view.Node.Active = true;
            view.Show(issueShelves[i]);
        }
    }
}
