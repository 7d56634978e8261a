using System.Collections;

namespace Gridwise.Hub;

/// <summary>The monthly issues as a calendar that shows one month at a time. The player swipes, or clicks the arrows.
/// Three month views are reused for any number of months.</summary>
public sealed class HUBScrollableCalendar : Component, IMonthShelf
{
    public const float TitleSize = 50;

    private const string MonthPattern = "MMMM yyyy";
    private const string DayPattern = "ddd\nMMM d\nyyyy";

    private readonly SortedList<DateTime, Issue> months = [];
    private int current = -1;
    private bool isTurning;
    private PuzzleSearch search = PuzzleSearch.Nothing;

    // Set by the scene.
    public HorizontalScrollSnapEx2 Pager { get; set; } = null!;
    public IReadOnlyList<HUBCalendarMonth> Views { get; set; } = [];
    public Text Title { get; set; } = null!;
    public Button PrevMonth { get; set; } = null!;
    public Button NextMonth { get; set; } = null!;
    public Text PrevMonthText { get; set; } = null!;
    public Text NextMonthText { get; set; } = null!;
    public Button playToday { get; set; } = null!;
    public HUBDay playTodayDay { get; set; } = null!;
    public Text playTodayText { get; set; } = null!;

    /// <summary>The format of the date on today's button.</summary>
    public string TodayPattern
    {
        get;
        set
        {
            field = value;
            WriteToday();
        }
    } = "";

    /// <summary>Shown in place of today's button if there is no page to play, with the reason.</summary>
    public Text NothingToday { get; set; } = null!;
    public Text Hint { get; set; } = null!;
    public Text HintDetail { get; set; } = null!;

    /// <summary>Contains the large button for today. On the wide sheet, the <see cref="OpenDay"/> is shown instead.</summary>
    public Node TodayPart { get; set; } = null!;

    /// <summary>The legend for the marks around the days.</summary>
    public Node Key { get; set; } = null!;

    /// <summary>Contains everything below the buttons for the kinds of puzzle.</summary>
    public Node Foot { get; set; } = null!;

    /// <summary>The day that the wide sheet shows large beside the month.</summary>
    public OpenDay? OpenDay { get; set; }

    /// <summary>Whether that day is visible. If so, clicking a day in the month selects it there.</summary>
    public Func<bool> ShowsOpenDay { get; set; } = static () => false;

    public HUBPopupConfirmPage? confirmPagePopup { get; set; }
    public HUBStats? monthlyStats { get; set; }
    public HUBSubSearch? subSearch { get; set; }

    /// <summary>Shown in place of the hint during a search for a kind that has several difficulties.</summary>
    public RadioButtons? Difficulties { get; set; }

    public Issue? TodaysIssue { get; private set; }
    public int TodaysPage { get; private set; } = -1;

    /// <summary>The page that was last played or shown. It is highlighted in its month.</summary>
    public Issue? SelectedIssue { get; private set; }
    public int SelectedPage { get; private set; } = -1;

    /// <summary>The issue of the visible month.</summary>
    public Issue? ActiveIssue => current >= 0 ? months.Values[current] : null;

    public HUBCalendarMonth? ActiveCalMonth => current < 0 ? null : Views.FirstOrDefault(view => view.Node.Parent == Pager.CurrentPageObject);

    /// <summary>The visible month. Don't store its index, which changes when earlier months are added.</summary>
    private DateTime? ShownMonth => current >= 0 ? months.Keys[current] : null;

    /// <summary>Whether clicks may open a page. Also true during the transition to a page, for a second click on the button.</summary>
    private static bool LeadsToPages =>
        !Tutorial.IsHUBTutorialActive() && GameState.currentState is (GameState.STATE.ShowingHUB or GameState.STATE.SwitchingToHUB);

    /// <summary>The month views in use.</summary>
    private IEnumerable<HUBCalendarMonth> Lent => Views.Where(static view => view.Node.Parent is not null);

    protected override void OnCreated()
    {
        Pager.OnPageVisible += FillMonth;
        Pager.OnPageNotVisible += (_, page) => EmptyMonth(page);
        Pager.OnSelectionPageChanged += NameMonth;
        Pager.OnSelectionGoalChanged += WriteMonth;
        Pager.OnSelectionChangeStart += () =>
        {
            isTurning = true;
            monthlyStats?.Hide();
        };
        Pager.OnSelectionChangeEnd += month =>
        {
            isTurning = false;
            WriteMonth(month);
            ShowStats();
        };
    }

    public void ClearSelectionMonthlyContainers()
    {
        months.Clear();
        LayOut(null);
    }

    /// <summary>Adds a monthly issue, or replaces an earlier edition of the same month. It is shown once its month has begun.</summary>
    public void AddSelectonMonthlyContainer(DateTime month, Issue issue, bool isNew)
    {
        var shown = ShownMonth ?? month;
        if (SelectedIssue is not null && months.GetValueOrDefault(month) == SelectedIssue)
            SelectedIssue = issue;
        if (OpenDay?.Issue is { } large && months.GetValueOrDefault(month) == large)
        {
            OpenDay.Show(issue, OpenDay.Page);
            ShowOpenDay();
        }
        months[month] = issue;
        if (isNew)
            LayOut(shown);
    }

    public void FinalizeSetup()
    {
        ShowHint();
        LayOut(SelectedIssue?.Date);
        checkPlayTodayVisibility();
    }

    /// <summary>Sets today's page: the large button opens it, and the calendar scrolls to its month.</summary>
    public void SelectToday(Issue issue, int dayIndex, bool setupDP)
    {
        // If only the print is new, the player may go on looking at another day or month.
        var isKnown = !setupDP && TodaysIssue?.dbID == issue.dbID && TodaysPage == dayIndex;
        (TodaysIssue, TodaysPage) = (issue, dayIndex);
        WriteToday();
        playTodayDay.Show(dayIndex + 1, issue.GetPage(dayIndex), true, isToday: true);
        if (!isKnown)
            SelectIssue(issue, dayIndex);
        checkPlayTodayVisibility();
        if (!isKnown)
            OpenToday();
        if (setupDP)
            ConfigureDailyPageToShow(dayIndex);
    }

    /// <summary>Today has no page, at least not yet.</summary>
    public void ForgetToday()
    {
        TodaysIssue = null;
        OpenToday();
        checkPlayTodayVisibility();
    }

    private void WriteToday()
    {
        if (TodaysIssue is not null)
            playTodayText.Value = StringTable.Date(TodaysIssue.Date.AddDays(TodaysPage), TodayPattern);
    }

    /// <summary>Selects a page, and scrolls to its month.</summary>
    public void SelectIssue(Issue? issue, int page)
    {
        (SelectedIssue, SelectedPage) = (issue, page);
        LayOut(issue?.Date);
    }

    /// <summary>Sets the daily page behind the home screen to a page of the selected issue.</summary>
    public void ConfigureDailyPageToShow(int page)
    {
        if (SelectedIssue?.GetPage(page) is { } definition)
            ScreenTransitions.instance?.SelectPage(SelectedIssue, page, definition);
    }

    /// <summary>Enables the new day after midnight, and adds its month if that is new, too.</summary>
    public void CheckDayExists()
    {
        foreach (var view in Views)
            view.ConfigureVisibleDays();
        LayOut(ShownMonth);
    }

    public void HideIssue(Issue issue)
    {
        var shown = ShownMonth;
        if (months.IndexOfValue(issue) is >= 0 and var index)
            months.RemoveAt(index);
        if (TodaysIssue == issue)
            TodaysIssue = null;
        if (OpenDay?.Issue == issue)
            OpenToday();
        LayOut(shown);
        checkPlayTodayVisibility();
    }

    public void UpdateProgress()
    {
        foreach (var view in Views)
            view.UpdateProgress();
        ProgressChanged();
    }

    public void UpdateProgress(Issue issue, int page)
    {
        foreach (var view in Views)
            if (view.ActiveIssue == issue)
                view.UpdateProgress(page);
        ProgressChanged();
    }

    /// <summary>Updates a page after some of its puzzles were hidden.</summary>
    public void RecomputePage(Issue issue, int page)
    {
        UpdateProgress(issue, page);
        if (confirmPagePopup is { } popup && popup.activeIssue == issue && popup.activePage == page && FindDay(issue, page) is { } day)
            popup.Recompute(day);
    }

    public void HighlightPage(Issue? issue, int page)
    {
        (SelectedIssue, SelectedPage) = (issue, page);
        MarkDay();
    }

    /// <summary>Highlights the day that the player continues with. Called when the sheet has turned, or another day is shown large.</summary>
    public void MarkDay()
    {
        foreach (var view in Lent)
            MarkDay(view);
    }

    public void SheetTurned()
    {
        PlaceTitle();
        ShowOpenDay();
        MarkDay();
    }

    /// <summary>Shows today's puzzles large, on the wide sheet.</summary>
    public void OpenToday() => Open(TodaysIssue, TodaysPage);

    public void RemoveHighlight() => HighlightPage(null, -1);

    /// <summary>Shows the search results in the days and in the strip below. An empty search ends it.</summary>
    public void HilightPuzzles(PuzzleSearch wanted)
    {
        search = wanted;
        ShowHint();
        if (!search.IsOn)
            subSearch?.Hide();
        else if (ActiveIssue is { } issue && ActiveCalMonth is { } month)
            subSearch?.Show(issue, month.TotalAvailableDays, search.Types, search.Sizes);
        playTodayDay.SearchPuzzles(search);
        ShowOpenDay();
        foreach (var view in Lent)
            view.HilightPuzzles(search);
        ShowStats();
    }

    public void CancelSearch()
    {
        // Highlighting a single puzzle ends the search, but leaves the strip open.
        if (search.IsOn || subSearch is { Node.Active: true })
            ManageIssues.instance?.HUBClearSearch();
    }

    /// <summary>Shows the month's statistics, unless there is a search or the month is turning.</summary>
    public void ShowStats()
    {
        if (monthlyStats is null || isTurning)
            return;
        if (search.IsOn || ActiveCalMonth is not { } month)
            monthlyStats.Hide(atOnce: search.IsOn);
        else
            monthlyStats.ShowIssueStats(month.ActiveIssue!, month.TotalAvailableDays);
    }

    public void Clicked_PreviousMonth() => Turn(Pager.PreviousScreen);

    public void Clicked_NextMonth() => Turn(Pager.NextScreen);

    public void Clicked_PlayToday()
    {
        if (TodaysIssue is null)
            return;
        Ask("HUB.PlayToday", playTodayDay, TodaysIssue, TodaysPage);
        Pager.GoToScreen(months.IndexOfValue(TodaysIssue));
    }

    public void Clicked_PlayDay(HUBDay day)
    {
        if (ActiveIssue is not { } issue)
            return;
        if (!ShowsOpenDay())
        {
            Ask("HUB.PlayDay", day, issue, day.Day - 1);
            return;
        }
        Sfx.Play("SelectPuzzle");
        Open(issue, day.Day - 1);
    }

    /// <summary>Opens the page that is shown large, and there starts one of its puzzles.</summary>
    public void Clicked_OpenDay(PuzzleOnAPage? puzzle)
    {
        if (!LeadsToPages || OpenDay is not { Issue: { } issue, Page: var page })
            return;
        Sfx.Play("SelectPuzzle");
        World.Log.Info("HUB.PlayOpenDay");
        ManageIssues.instance?.ClearSinglePuzzleHilight();
        if (puzzle is not null)
            Choose(puzzle);
        GoToPage(issue, page);
    }

    /// <summary>Highlights a puzzle, which starts as soon as its page is visible.</summary>
    public static void Choose(PuzzleOnAPage puzzle)
    {
        ManageIssues.instance?.HilightSinglePuzzle(puzzle.Type, puzzle.ID);
        ScreenTransitions.instance?.screen_dailyPage?.AutoClickPuzzle(puzzle.Type, puzzle.ID);
    }

    /// <summary>Waits for the answer to the popup, and opens its page if that is "Play".</summary>
    private IEnumerator LeadToPage(Popup asked, Issue issue, int page)
    {
        yield return asked.NextAnswer();
        if (asked.Answer == PopupButton.Play)
            GoToPage(issue, page);
    }

    private void GoToPage(Issue issue, int page)
    {
        HighlightPage(issue, page);
        ScreenTransitions.instance?.screen_HUB?.SetDefaultMode(HUBMode.Summary, null, null);
        ScreenTransitions.instance?.HideHUBSelectPage(issue, page, issue.GetPage(page));
    }

    private void Open(Issue? issue, int page)
    {
        if (OpenDay is null)
            return;
        OpenDay.Show(issue, page);
        ShowOpenDay();
        MarkDay();
    }

    private void ShowOpenDay()
    {
        if (!WideSheet.IsShown || OpenDay is not { } open)
            return;
        var isToday = open.Issue == TodaysIssue && open.Page == TodaysPage;
        open.Refresh(isToday, isToday && !playToday.Node.Active ? NothingToday.Value : null, search);
    }

    private void MarkDay(HUBCalendarMonth view)
    {
        if (WideSheet.IsShown && OpenDay is { Issue: { } issue, Page: var page })
            view.HighlightPage(issue, page);
        else
            view.HighlightPage(SelectedIssue, SelectedPage);
    }

    private static void Turn(Action turn)
    {
        Sfx.Play("LittleScroll");
        turn();
    }

    private void Ask(string reason, HUBDay day, Issue issue, int page)
    {
        if (!LeadsToPages || confirmPagePopup is null)
            return;
        Sfx.Play("SelectPuzzle");
        World.Log.Info(reason);
        ManageIssues.instance?.ClearSinglePuzzleHilight();
        // Show the day's month behind the popup.
        ScreenTransitions.instance?.screen_HUB?.OpenPanel(HUBMode.Calendar);
        confirmPagePopup.Configure(day, StringTable.Date(issue.Date.AddDays(page), DayPattern), issue, page);
        if (PopupController.Instance?.ShowCustomPopup(confirmPagePopup) is { } asked)
            Run(LeadToPage(asked, issue, page));
    }

    private void ProgressChanged()
    {
        if (TodaysIssue is not null)
            playTodayDay.UpdateProgess();
        if (search.IsOn)
            HilightPuzzles(search);
        checkPlayTodayVisibility();
        ShowStats();
    }

    /// <summary>Hides today's button if nothing is left to play.</summary>
    private void checkPlayTodayVisibility()
    {
        playToday.Node.Active = TodaysIssue is not null && !playTodayDay.Completed;
        NothingToday.Node.Active = !playToday.Node.Active;
        var now = GameSaveManager.TimeNow();
        // There are no pages before the first issue. A computer with a wrong clock may ask for one.
        var tooEarly = months.Count > 0 && now < months.Keys[0];
        NothingToday.Value =
            TodaysIssue is not null ? StringTable.Get("calendar_today.done")
            : tooEarly ? StringTable.Get("calendar_today.clock", now.ToString("MMMM yyyy", StringTable.Dates))
            : StringTable.Get("calendar_today.printing");
        ShowOpenDay();
    }

    private void ShowHint()
    {
        (Hint.Value, HintDetail.Value) = search.IsOn
            ? (StringTable.Get("calendar_hint.searching"), StringTable.Get("calendar_hint.searching.detail"))
            : (StringTable.Get("calendar_hint"), StringTable.Get("calendar_hint.detail"));
        if (Difficulties is null)
            return;
        Difficulties.Node.Active = search.Types is [PuzzleType.Sudoku];
        HintDetail.Node.Active = !Difficulties.Node.Active;
        if (search.Difficulties is [0, 1, 2] or [])
            Difficulties.Choose(0);
    }

    private HUBDay? FindDay(Issue issue, int page) => Lent.FirstOrDefault(view => view.ActiveIssue == issue)?.GetDay(page);

    /// <summary>Creates a page for each month that has begun, and scrolls to that of a date, or to the last one if the date has no issue.</summary>
    private void LayOut(DateTime? shown)
    {
        var now = GameSaveManager.TimeNow();
        var pages = Pager.View.Content!;
        foreach (var view in Views)
            view.Node.SetParent(null);
        pages.DestroyChildren();
        foreach (var month in months.Keys.TakeWhile(month => month <= now))
            _ = new Node(month.ToString(MonthPattern, StringTable.Dates), pages) { Active = false };
        current = -1;
        Title.Value = "";
        PrevMonth.Node.Active = NextMonth.Node.Active = false;
        if (Pager.PageCount == 0)
            return;
        var index = shown is { } date ? months.IndexOfKey(ManageIssues.FirstOfMonth(date)) : -1;
        Pager.Goto(index >= 0 && index < Pager.PageCount ? index : Pager.PageCount - 1);
        NameMonth(Pager.CurrentPage);
    }

    /// <summary>Puts a free month view on a page that becomes visible.</summary>
    private void FillMonth(int month, Node page)
    {
        var issue = months.Values[month];
        // Prefer a view that already shows this issue, as its days are laid out.
        if (Views.Where(static view => view.Node.Parent is null).MaxBy(view => view.ActiveIssue == issue) is not { } view)
            return;
        view.Node.SetParent(page);
        view.Rect.Fill();
        view.Setup(issue);
        MarkDay(view);
        view.HilightPuzzles(search);
    }

    private void EmptyMonth(Node page)
    {
        foreach (var view in Views)
            if (view.Node.Parent == page)
                view.Node.SetParent(null);
    }

    private void NameMonth(int month)
    {
        if (month == current)
            return;
        current = month;
        // On the way to another month, the title already names that.
        if (!Pager.View.HasGoal)
            WriteMonth(month);
        if (search.IsOn)
            HilightPuzzles(search);
        else
            ShowStats();
    }

    /// <summary>Writes the title and the names beside the arrows.</summary>
    private void WriteMonth(int month)
    {
        Title.Value = months.Keys[month].ToString(MonthPattern, StringTable.Dates);
        ShowArrow(PrevMonth, PrevMonthText, month - 1);
        ShowArrow(NextMonth, NextMonthText, month + 1);
        PlaceTitle();

        void ShowArrow(Button arrow, Text words, int other)
        {
            arrow.Node.Active = other >= 0 && other < Pager.PageCount;
            if (arrow.Node.Active)
                words.Value = months.Keys[other].ToString(MonthPattern, StringTable.Dates);
        }
    }

    /// <summary>Centres the title, or moves it aside if a name beside it needs the space. Between two long names, it gets smaller.</summary>
    private void PlaceTitle()
    {
        const float gap = 28;
        var (left, right) = (Title.Rect.OffsetMin.X, Title.Rect.OffsetMin.X + Title.Rect.Width);
        var middle = (left + right) / 2;
        if (PrevMonth.Node.Active)
            left = PrevMonth.Rect.OffsetMin.X + PrevMonthText.Rect.OffsetMin.X + PrevMonthText.PreferredWidth + gap;
        if (NextMonth.Node.Active)
            right = NextMonth.Rect.OffsetMin.X + NextMonthText.Rect.OffsetMax.X - NextMonthText.PreferredWidth - gap;
        Title.Size = TitleSize;
        Title.Size *= Math.Min(1, (right - left) / Math.Max(1, Title.PreferredWidth));
        var half = Title.PreferredWidth / 2;
        Title.Rect.Shift = new(Math.Max(left + half, Math.Min(middle, right - half)) - middle, 0);
    }
}
