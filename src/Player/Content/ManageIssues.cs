namespace Gridwise.Player.Content;

/// <summary>The issues that the player can open: one for each month, and the special ones. Knows which of them is being played.</summary>
public sealed partial class ManageIssues : Component
{
    /// <summary>Another print has taken an issue's place.</summary>
    public static readonly WorldEvent<(Issue Older, Issue Newer)> Replaced = new();

    private const string Tag = "#TAG:", Free = "#FREE", Introduction = "intro", NewSpecialKey = "NewSpecialIssue";
    private const int FirstYear = 2017;

    private static readonly LiveComponent<ManageIssues> Live = new();

    private readonly Dictionary<DateTime, Issue> monthlyIssues = [];
    private readonly List<Issue> specialIssues = [];
    private readonly Queue<int> newIssuesDownloaded = [];
    private Issue? introIssue;

    public static ManageIssues? instance => Live.Value;

    // Set by the scene.
    public IHomeScreen? hubScreen { get; set; }
    public ISuggestions? hubChallenges { get; set; }
    public IMonthShelf? hubCalendar { get; set; }
    public ISpecialShelf? hubSpecials { get; set; }

    /// <summary>The special issue being played, or null.</summary>
    public Issue? ActiveSpecialIssue { get; private set; }

    /// <summary>The month being played, or null.</summary>
    public Issue? ActiveIssue { get; private set; }

    public static bool IsActiveIssueSpecial => instance?.ActiveSpecialIssue is not null;

    /// <summary>A special issue has come that the player hasn't seen on its shelf yet, be it days ago.</summary>
    public bool HasNewSpecialIssue
    {
        get => World.Preferences.GetInt(NewSpecialKey) != 0;
        set
        {
            if (value != HasNewSpecialIssue) World.Preferences.SetInt(NewSpecialKey, value ? 1 : 0);
        }
    }

    /// <summary>Whether there is an issue for newcomers to begin with.</summary>
    public bool HasIntroduction => introIssue is not null;

    private static PuzzleDataManager Content => PuzzleDataManager.instance!;

    /// <summary>The months with their first days, the earliest first.</summary>
    public IEnumerable<(DateTime Month, Issue Issue)> Months => monthlyIssues.OrderBy(entry => entry.Key).Select(entry => (entry.Key, entry.Value));

    public IReadOnlyList<Issue> SpecialIssues => specialIssues;

    protected override void OnCreated() => Live.Value = this;

    /// <summary>Takes in the whole catalogue, and chooses the issue and page the game starts on: today's, or else the first page of the latest month.</summary>
    public void Decide()
    {
        hubCalendar?.ClearSelectionMonthlyContainers();
        introIssue = null;
        for (var index = 0; index < Content.GetIssueCount(); index++)
        {
            var issue = Content.GetIssue(index)!;
            SetupIssueVisuals(issue, false);
            if (issue.Intro) introIssue = issue;
        }
        var today = FindToday(out var start, out var page);
        for (var month = FirstOfMonth(GameSaveManager.TimeNow()); start is null && month.Year > FirstYear;)
        {
            month = month.AddMonths(-1);
            start = monthlyIssues.GetValueOrDefault(month);
            page = 0;
        }
        hubScreen?.SetStartIssues(introIssue, start, page, today);
    }

    /// <summary>Takes in one issue and shows it where it belongs; it replaces an older print of itself.</summary>
    public void SetupIssueVisuals(Issue issue, bool isNew)
    {
        if (issue.HasDate && !issue.Description.Contains(Tag, StringComparison.Ordinal))
        {
            var month = FirstOfMonth(issue.Date);
            if (monthlyIssues.GetValueOrDefault(month) is { } older && older != issue) Replace(older, issue);
            monthlyIssues[month] = issue;
            hubCalendar?.AddSelectonMonthlyContainer(month, issue, isNew);
            return;
        }
        var (shelf, free) = ReadDescription(issue.Description);
        if (shelf == Introduction) issue.Intro = true;
        if (specialIssues.Contains(issue)) return;
        var replaced = specialIssues.FindLast(other => other.dbID == issue.dbID);
        if (replaced is not null)
        {
            specialIssues.Remove(replaced);
            Replace(replaced, issue);
        }
        specialIssues.Add(issue);
        if (isNew && replaced is null) HasNewSpecialIssue = true;
        hubSpecials?.AddIssue(issue, shelf, free, replaced);
    }

    /// <summary>Queues an issue that has just come into the content. The player sees it at home, where no page shows that it could replace.</summary>
    public void RegisterNewIssue(int issueID)
    {
        lock (newIssuesDownloaded)
            if (!newIssuesDownloaded.Contains(issueID)) newIssuesDownloaded.Enqueue(issueID);
    }

    public bool AnyNewIssues()
    {
        lock (newIssuesDownloaded) return newIssuesDownloaded.Count > 0;
    }

    /// <summary>Takes the first queued issue out of the content into the catalogue, and shows it where it belongs.</summary>
    public bool LoadNewIssue()
    {
        int id;
        lock (newIssuesDownloaded)
            if (!newIssuesDownloaded.TryDequeue(out id)) return false;
        Content.TakeIn(id);
        // The save may have come before the issue, and know all its puzzles as solved.
        Content.BookCompletePages();
        if (Content.GetIssueUsingDBID(id) is not { } issue) return false;
        World.Log.Info($"A new issue has come: {issue.Title}");
        SetupIssueVisuals(issue, true);
        // A print that comes after midnight may hold today's page.
        if (issue.ContainsDate(GameSaveManager.TimeNow().Date))
        {
            DayChanged();
            GameSaveManager.tasks.BuildTasks();
            hubChallenges?.LinkSuggestions(false);
        }
        return true;
    }

    /// <summary>The publisher has taken an issue back: nothing leads to it any more.</summary>
    public void HideIssue(Issue issue)
    {
        if (GetMonthlyIssue(issue.Date) == issue) monthlyIssues.Remove(FirstOfMonth(issue.Date));
        specialIssues.Remove(issue);
    }

    public void DayChanged()
    {
        if (FindToday(out var issue, out var page)) hubCalendar?.SelectToday(issue!, page, false);
    }

    public void SetActiveIssue(Issue? issue)
    {
        ActiveIssue = issue is { HasDate: true } ? issue : null;
        ActiveSpecialIssue = issue is { HasDate: false } ? issue : null;
    }

    public Issue? GetMonthlyIssue(DateTime date) => monthlyIssues.GetValueOrDefault(FirstOfMonth(date));

    /// <summary>The monthly issue of a date, with its page.</summary>
    public Issue? FindPage(DateTime date, out int pageIndex)
    {
        var issue = GetMonthlyIssue(date);
        pageIndex = issue?.DoesPageExist(date.Day - 1) == true ? date.Day - 1 : -1;
        return pageIndex < 0 ? null : issue;
    }

    /// <summary>Today's issue and the index of today's page in it.</summary>
    public bool FindToday(out Issue? issue, out int pageIndex) => (issue = FindPage(GameSaveManager.TimeNow(), out pageIndex)) is not null;

    /// <summary>A puzzle was solved, here or on another device.</summary>
    public void UpdatePuzzleCompleted(PuzzleType type, int id, bool updateTasks)
    {
        HideSinglePuzzleHilight(type, id);
        if (updateTasks && GameSaveManager.tasks.ReplaceInvalidTasks()) hubChallenges?.LinkSuggestions(false);
        Update(type, id, static (issue, page, type, id) => issue.PuzzleCompleted(page, type, id));
    }

    /// <summary>A puzzle was begun or went on.</summary>
    public void UpdatePuzzle(PuzzleType type, int id) => Update(type, id, static (issue, page, type, id) => issue.PuzzleUpdated(page, type, id));

    public void SpecialIssueCompleted(Issue issue) => hubSpecials?.UpdateProgress(issue);

    /// <summary>Gives the issues that the statistics know as completed their full share.</summary>
    public void CompletedTheSpecialIssues()
    {
        foreach (var issue in specialIssues)
            if (GameSaveManager.Stats.IsIssueComplete(issue.dbID)) issue.SetPercentageComplete(100);
    }

    public static DateTime FirstOfMonth(DateTime date) => new(date.Year, date.Month, 1);

    /// <summary>The shelf an issue stands on, and whether its puzzles cost nothing.</summary>
    private static (string Shelf, bool Free) ReadDescription(string description)
    {
        var (shelf, free) = ("", false);
        foreach (var item in description.Split(';'))
        {
            var tag = item.IndexOf(Tag, StringComparison.Ordinal);
            if (tag >= 0) shelf = item[(tag + Tag.Length)..].ToLowerInvariant();
            else if (item.Equals(Free, StringComparison.OrdinalIgnoreCase)) free = true;
        }
        return (shelf, free);
    }

    /// <summary>Another print takes an issue's place, and the page behind the home screen is laid out anew when it is next opened.</summary>
    private void Replace(Issue older, Issue newer)
    {
        if (ActiveIssue == older || ActiveSpecialIssue == older) SetActiveIssue(newer);
        hubChallenges?.IssueHidden(older);
        Replaced.Tell((older, newer));
    }

    /// <summary>Tells the issue that holds a puzzle and whoever shows it. The issue being played comes first.</summary>
    private void Update(PuzzleType type, int id, Action<Issue, int, PuzzleType, int> change)
    {
        var issue = ActiveSpecialIssue ?? ActiveIssue;
        if (issue is null || !issue.FindPuzzle(type, id, out var page)) issue = Content.FindIssue(type, id, out page);
        if (issue is null || page < 0) return;
        change(issue, page, type, id);
        if (issue.HasDate) hubCalendar?.UpdateProgress(issue, page);
        else hubSpecials?.UpdateProgress(issue);
    }
}
