using System.Collections;

namespace Gridwise.Hub;

/// <summary>The monthly issues as a calendar: one month at a time, turned by hand or by its arrows. Three month views serve any number of months.</summary>
public sealed class HUBScrollableCalendar : Component, IMonthShelf
{
    private const string MonthPattern = "MMMM yyyy", DayPattern = "ddd\nMMM d\nyyyy";

    private readonly SortedList<DateTime, Issue> months = [];
    private int current = -1;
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

    /// <summary>How today's button writes the date.</summary>
    public string TodayPattern
    {
        get;
        set
        {
            field = value;
            WriteToday();
        }
    } = "";

    /// <summary>Stands where the button to today's page would be, and says why there is none.</summary>
    public Text NothingToday { get; set; } = null!;
    public Text Hint { get; set; } = null!;
    public Text HintDetail { get; set; } = null!;

    /// <summary>Holds the large button; on the wide sheet the open day is in its place.</summary>
    public Node TodayPart { get; set; } = null!;

    /// <summary>What the marks around the days mean.</summary>
    public Node Key { get; set; } = null!;

    /// <summary>Holds what stands below the kinds of puzzle.</summary>
    public Node Foot { get; set; } = null!;

    /// <summary>The day that lies open on the wide sheet.</summary>
    public OpenDay? OpenDay { get; set; }

    /// <summary>Whether the player sees that day, and a press in the month turns to another one.</summary>
    public Func<bool> ShowsOpenDay { get; set; } = static () => false;

    public HUBPopupConfirmPage? confirmPagePopup { get; set; }
    public HUBStats? monthlyStats { get; set; }
    public HUBSubSearch? subSearch { get; set; }

    /// <summary>Takes the hint's place while a kind is looked for that comes in several difficulties.</summary>
    public RadioButtons? Difficulties { get; set; }

    public Issue? TodaysIssue { get; private set; }
    public int TodaysPage { get; private set; } = -1;

    /// <summary>The page last played or shown, which its month marks.</summary>
    public Issue? SelectedIssue { get; private set; }
    public int SelectedPage { get; private set; } = -1;

    /// <summary>The issue of the month in view.</summary>
    public Issue? ActiveIssue => current >= 0 ? months.Values[current] : null;

    public HUBCalendarMonth? ActiveCalMonth => current < 0 ? null : Views.FirstOrDefault(view => view.Node.Parent == Pager.CurrentPageObject);

    /// <summary>The month in view. Its place in the list changes when earlier months arrive.</summary>
    private DateTime? ShownMonth => current >= 0 ? months.Keys[current] : null;

    /// <summary>A second press finds the button still there while home makes way for the page.</summary>
    private static bool LeadsToPages => !Tutorial.IsHUBTutorialActive() && GameState.currentState is (GameState.STATE.ShowingHUB or GameState.STATE.SwitchingToHUB);

    /// <summary>The month views that are in use.</summary>
    private IEnumerable<HUBCalendarMonth> Lent => Views.Where(static view => view.Node.Parent is not null);

    protected override void OnCreated()
    {
        Pager.OnPageVisible += FillMonth;
        Pager.OnPageNotVisible += (_, page) => EmptyMonth(page);
        Pager.OnSelectionPageChanged += NameMonth;
    }

    public void ClearSelectionMonthlyContainers()
    {
        months.Clear();
        LayOut(null);
    }

    /// <summary>Takes in a monthly issue. It shows as soon as its month has begun; another print of a month takes its place.</summary>
    public void AddSelectonMonthlyContainer(DateTime month, Issue issue, bool isNew)
    {
        var shown = ShownMonth ?? month;
        if (SelectedIssue is not null && months.GetValueOrDefault(month) == SelectedIssue) SelectedIssue = issue;
        months[month] = issue;
        if (isNew) LayOut(shown);
    }

    public void FinalizeSetup()
    {
        ShowHint();
        LayOut(SelectedIssue?.Date);
        checkPlayTodayVisibility();
    }

    /// <summary>Makes a page today's: the large button plays it, and its month comes into view.</summary>
    public void SelectToday(Issue issue, int dayIndex, bool setupDP)
    {
        (TodaysIssue, TodaysPage) = (issue, dayIndex);
        WriteToday();
        playTodayDay.Show(dayIndex + 1, issue.GetPage(dayIndex), true, isToday: true);
        SelectIssue(issue, dayIndex);
        checkPlayTodayVisibility();
        OpenToday();
        if (setupDP) ConfigureDailyPageToShow(dayIndex);
    }

    private void WriteToday()
    {
        if (TodaysIssue is not null) playTodayText.Value = TodaysIssue.Date.AddDays(TodaysPage).ToString(TodayPattern, StringTable.Dates);
    }

    /// <summary>Marks a page and brings its month into view.</summary>
    public void SelectIssue(Issue? issue, int page)
    {
        (SelectedIssue, SelectedPage) = (issue, page);
        LayOut(issue?.Date);
    }

    /// <summary>Sets the daily page behind the home screen to a page of the selected issue.</summary>
    public void ConfigureDailyPageToShow(int page)
    {
        if (SelectedIssue?.GetPage(page) is { } definition) ScreenTransitions.instance?.SelectPage(SelectedIssue, page, definition);
    }

    /// <summary>A day has begun: it opens, and with it perhaps its month.</summary>
    public void CheckDayExists()
    {
        foreach (var view in Views) view.ConfigureVisibleDays();
        LayOut(ShownMonth);
    }

    public void HideIssue(Issue issue)
    {
        var shown = ShownMonth;
        if (months.IndexOfValue(issue) is >= 0 and var index) months.RemoveAt(index);
        if (TodaysIssue == issue) TodaysIssue = null;
        if (OpenDay?.Issue == issue) OpenToday();
        LayOut(shown);
        checkPlayTodayVisibility();
    }

    public void UpdateProgress()
    {
        foreach (var view in Views) view.UpdateProgress();
        ProgressChanged();
    }

    public void UpdateProgress(Issue issue, int page)
    {
        foreach (var view in Views)
            if (view.ActiveIssue == issue) view.UpdateProgress(page);
        ProgressChanged();
    }

    /// <summary>Puzzles of a page were hidden.</summary>
    public void RecomputePage(Issue issue, int page)
    {
        UpdateProgress(issue, page);
        if (confirmPagePopup is { } popup && popup.activeIssue == issue && popup.activePage == page && FindDay(issue, page) is { } day) popup.Recompute(day);
    }

    public void HighlightPage(Issue? issue, int page)
    {
        (SelectedIssue, SelectedPage) = (issue, page);
        MarkDay();
    }

    /// <summary>The sheet has turned, or another day lies open: the month marks what the player goes on with.</summary>
    public void MarkDay()
    {
        foreach (var view in Lent) MarkDay(view);
    }

    public void SheetTurned()
    {
        PlaceTitle();
        ShowOpenDay();
        MarkDay();
    }

    /// <summary>Lets today's puzzles lie open.</summary>
    public void OpenToday() => Open(TodaysIssue, TodaysPage);

    public void RemoveHighlight() => HighlightPage(null, -1);

    /// <summary>Shows a search in the days and in the strip below; an empty one ends it.</summary>
    public void HilightPuzzles(PuzzleSearch wanted)
    {
        search = wanted;
        ShowHint();
        if (!search.IsOn) subSearch?.Hide();
        else if (ActiveIssue is { } issue && ActiveCalMonth is { } month) subSearch?.Show(issue, month.TotalAvailableDays, search.Types, search.Sizes);
        playTodayDay.SearchPuzzles(search);
        ShowOpenDay();
        foreach (var view in Lent) view.HilightPuzzles(search);
        ShowStats();
    }

    public void CancelSearch()
    {
        // A puzzle that was pointed at since has ended the search, but not what the panel shows of it.
        if (search.IsOn || subSearch is { Node.Active: true }) ManageIssues.instance?.HUBClearSearch();
    }

    /// <summary>The month's statistics show in an open panel while nothing is searched for.</summary>
    public void ShowStats()
    {
        if (monthlyStats is null) return;
        if (search.IsOn || ActiveCalMonth is not { } month) monthlyStats.Hide();
        else monthlyStats.ShowIssueStats(month.ActiveIssue!, month.TotalAvailableDays);
    }

    public void Clicked_PreviousMonth() => Turn(Pager.PreviousScreen);

    public void Clicked_NextMonth() => Turn(Pager.NextScreen);

    public void Clicked_PlayToday()
    {
        if (TodaysIssue is null) return;
        Ask("HUB.PlayToday", playTodayDay, TodaysIssue, TodaysPage);
        Pager.GoToScreen(months.IndexOfValue(TodaysIssue));
    }

    public void Clicked_PlayDay(HUBDay day)
    {
        if (ActiveIssue is not { } issue) return;
        if (!ShowsOpenDay())
        {
            Ask("HUB.PlayDay", day, issue, day.Day - 1);
            return;
        }
        Sfx.Play("SelectPuzzle");
        Open(issue, day.Day - 1);
    }

    /// <summary>Goes to the page that lies open, and there to one of its puzzles.</summary>
    public void Clicked_OpenDay(PuzzleOnAPage? puzzle)
    {
        if (!LeadsToPages || OpenDay is not { Issue: { } issue, Page: var page }) return;
        Sfx.Play("SelectPuzzle");
        World.Log.Info("HUB.PlayOpenDay");
        ManageIssues.instance?.ClearSinglePuzzleHilight();
        if (puzzle is not null) Choose(puzzle);
        GoToPage(issue, page);
    }

    /// <summary>The page that comes into view points at a puzzle, and begins it.</summary>
    public static void Choose(PuzzleOnAPage puzzle)
    {
        ManageIssues.instance?.HilightSinglePuzzle(puzzle.Type, puzzle.ID);
        ScreenTransitions.instance?.screen_dailyPage?.AutoClickPuzzle(puzzle.Type, puzzle.ID);
    }

    /// <summary>Goes to the page that the popup shows, if the player wants to play it.</summary>
    private IEnumerator LeadToPage(Popup asked, Issue issue, int page)
    {
        yield return asked.NextAnswer();
        if (asked.Answer == PopupButton.Play) GoToPage(issue, page);
    }

    private void GoToPage(Issue issue, int page)
    {
        HighlightPage(issue, page);
        ScreenTransitions.instance?.screen_HUB?.SetDefaultMode(HUBMode.Summary, null, null);
        ScreenTransitions.instance?.HideHUBSelectPage(issue, page, issue.GetPage(page));
    }

    private void Open(Issue? issue, int page)
    {
        if (OpenDay is null) return;
        OpenDay.Show(issue, page);
        ShowOpenDay();
        MarkDay();
    }

    private void ShowOpenDay()
    {
        if (!WideSheet.IsShown || OpenDay is not { } open) return;
        var isToday = open.Issue == TodaysIssue && open.Page == TodaysPage;
        open.Refresh(isToday, isToday && !playToday.Node.Active ? NothingToday.Value : null, search);
    }

    private void MarkDay(HUBCalendarMonth view)
    {
        if (WideSheet.IsShown && OpenDay is { Issue: { } issue, Page: var page }) view.HighlightPage(issue, page);
        else view.HighlightPage(SelectedIssue, SelectedPage);
    }

    private static void Turn(Action turn)
    {
        Sfx.Play("LittleScroll");
        turn();
    }

    private void Ask(string reason, HUBDay day, Issue issue, int page)
    {
        if (!LeadsToPages || confirmPagePopup is null) return;
        Sfx.Play("SelectPuzzle");
        World.Log.Info(reason);
        ManageIssues.instance?.ClearSinglePuzzleHilight();
        // Behind the question lies the month that the day belongs to.
        ScreenTransitions.instance?.screen_HUB?.OpenPanel(HUBMode.Calendar);
        confirmPagePopup.Configure(day, issue.Date.AddDays(page).ToString(DayPattern, StringTable.Dates), issue, page);
        if (PopupController.Instance?.ShowCustomPopup(confirmPagePopup) is { } asked) Run(LeadToPage(asked, issue, page));
    }

    private void ProgressChanged()
    {
        if (TodaysIssue is not null) playTodayDay.UpdateProgess();
        if (search.IsOn) HilightPuzzles(search);
        checkPlayTodayVisibility();
        ShowStats();
    }

    /// <summary>Nothing is left to play today: the button goes.</summary>
    private void checkPlayTodayVisibility()
    {
        playToday.Node.Active = TodaysIssue is not null && !playTodayDay.Completed;
        NothingToday.Node.Active = !playToday.Node.Active;
        var now = GameSaveManager.TimeNow();
        // No page is printed for a day before the first one. An old computer may think that it lives there.
        var tooEarly = months.Count > 0 && now < months.Keys[0];
        NothingToday.Value = TodaysIssue is not null ? StringTable.Get("calendar_today.done") : tooEarly ? StringTable.Get("calendar_today.clock", now.Year) : StringTable.Get("calendar_today.printing");
        ShowOpenDay();
    }

    private void ShowHint()
    {
        (Hint.Value, HintDetail.Value) = search.IsOn
            ? (StringTable.Get("calendar_hint.searching"), StringTable.Get("calendar_hint.searching.detail"))
            : (StringTable.Get("calendar_hint"), StringTable.Get("calendar_hint.detail"));
        if (Difficulties is null) return;
        Difficulties.Node.Active = search.Types is [PuzzleType.Sudoku];
        HintDetail.Node.Active = !Difficulties.Node.Active;
        if (search.Difficulties is [0, 1, 2] or []) Difficulties.Choose(0);
    }

    private HUBDay? FindDay(Issue issue, int page) => Lent.FirstOrDefault(view => view.ActiveIssue == issue)?.GetDay(page);

    /// <summary>Lays out a page for each month that has begun, and shows the month of a date at once; the last one if it has no issue.</summary>
    private void LayOut(DateTime? shown)
    {
        var now = GameSaveManager.TimeNow();
        var pages = Pager.View.Content!;
        foreach (var view in Views) view.Node.SetParent(null);
        pages.DestroyChildren();
        foreach (var month in months.Keys.TakeWhile(month => month <= now)) _ = new Node(month.ToString(MonthPattern, StringTable.Dates), pages) { Active = false };
        current = -1;
        if (Pager.PageCount == 0) return;
        var index = shown is { } date ? months.IndexOfKey(ManageIssues.FirstOfMonth(date)) : -1;
        Pager.Goto(index >= 0 && index < Pager.PageCount ? index : Pager.PageCount - 1);
        NameMonth(Pager.CurrentPage);
    }

    /// <summary>Lends a month view to a month that comes into view.</summary>
    private void FillMonth(int month, Node page)
    {
        var issue = months.Values[month];
        // A view that already shows the issue has its days laid out.
        if (Views.Where(static view => view.Node.Parent is null).MaxBy(view => view.ActiveIssue == issue) is not { } view) return;
        view.Node.SetParent(page);
        view.Rect.Fill();
        view.Setup(issue);
        MarkDay(view);
        view.HilightPuzzles(search);
    }

    private void EmptyMonth(Node page)
    {
        foreach (var view in Views)
            if (view.Node.Parent == page) view.Node.SetParent(null);
    }

    private void NameMonth(int month)
    {
        if (month == current) return;
        current = month;
        Title.Value = months.Keys[month].ToString(MonthPattern, StringTable.Dates);
        ShowArrow(PrevMonth, PrevMonthText, month - 1);
        ShowArrow(NextMonth, NextMonthText, month + 1);
        PlaceTitle();
        if (search.IsOn) HilightPuzzles(search);
        else ShowStats();

        void ShowArrow(Button arrow, Text words, int other)
        {
            arrow.Node.Active = other >= 0 && other < Pager.PageCount;
            if (!arrow.Node.Active) return;
            var date = months.Keys[other];
            words.Value = date.ToString(date.Year == months.Keys[month].Year ? "MMMM" : MonthPattern, StringTable.Dates);
        }
    }

    /// <summary>The title stands in the middle, unless the next month's name needs the room: in December that has a year.</summary>
    private void PlaceTitle()
    {
        const float gap = 28;
        var end = Title.Rect.OffsetMin.X + (Title.Rect.Width + Title.PreferredWidth) / 2;
        var next = NextMonth.Rect.OffsetMin.X + NextMonthText.Rect.OffsetMax.X - NextMonthText.PreferredWidth;
        Title.Rect.Shift = new(NextMonth.Node.Active ? Math.Min(0, next - gap - end) : 0, 0);
    }
}
