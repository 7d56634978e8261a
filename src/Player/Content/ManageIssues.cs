namespace Gridwise.Player.Content;

/// <summary>The issues that the player can open: monthly and special ones. Also knows which one is being played.</summary>
public sealed partial class ManageIssues : Component
{
    /// <summary>An issue has been replaced by a newer version of itself.</summary>
    public static readonly WorldEvent<(Issue Older, Issue Newer)> Replaced = new();

    private const string Tag = "#TAG:";
    private const string Free = "#FREE";
    private const string Introduction = "intro";
    private const string NewSpecialKey = "NewSpecialIssue";
    private const int FirstYear = 2017;

    private static readonly LiveComponent<ManageIssues> Live = new();

    private readonly Dictionary<DateTime, Issue> monthlyIssues = [];
    private readonly List<Issue> specialIssues = [];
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

    /// <summary>Whether a special issue has arrived that the player hasn't seen on its shelf yet. Kept across starts.</summary>
    public bool HasNewSpecialIssue
    {
        get => World.Preferences.GetInt(NewSpecialKey) != 0;
        set
        {
            if (value != HasNewSpecialIssue)
                World.Preferences.SetInt(NewSpecialKey, value ? 1 : 0);
        }
    }

    /// <summary>Whether there is an issue for new players to start with.</summary>
    public bool HasIntroduction => introIssue is not null;

    private static PuzzleDataManager Content => PuzzleDataManager.instance!;

    /// <summary>The monthly issues with the first day of their month, earliest first.</summary>
    public IEnumerable<(DateTime Month, Issue Issue)> Months => monthlyIssues.OrderBy(entry => entry.Key).Select(entry => (entry.Key, entry.Value));

    public IReadOnlyList<Issue> SpecialIssues => specialIssues;

    protected override void OnCreated() => Live.Value = this;

    /// <summary>Loads the whole catalogue, and chooses the issue and page that the game starts on: today's page,
    /// or else the first page of the latest month.</summary>
    public void Decide()
    {
        hubCalendar?.ClearSelectionMonthlyContainers();
        introIssue = null;
        for (var index = 0; index < Content.GetIssueCount(); index++)
        {
            var issue = Content.GetIssue(index)!;
            SetupIssueVisuals(issue, false);
            if (issue.Intro)
                introIssue = issue;
        }
        var today = FindToday(out var start, out var page);
        for (var month = FirstOfMonth(GameSaveManager.TimeNow()); start is null && month.Year > FirstYear; )
        {
            month = month.AddMonths(-1);
            start = monthlyIssues.GetValueOrDefault(month);
            page = 0;
        }
        hubScreen?.SetStartIssues(introIssue, start, page, today);
    }

    /// <summary>Adds an issue to its shelf on the home screen. An older version of the same issue is replaced.</summary>
    public void SetupIssueVisuals(Issue issue, bool isNew)
    {
        if (issue.HasDate && !issue.Description.Contains(Tag, StringComparison.Ordinal))
        {
            var month = FirstOfMonth(issue.Date);
            var older = monthlyIssues.GetValueOrDefault(month);
            monthlyIssues[month] = issue;
            hubCalendar?.AddSelectonMonthlyContainer(month, issue, isNew);
            if (older is not null && older != issue)
                Replace(older, issue);
            return;
        }
        var (shelf, free) = ReadDescription(issue.Description);
        if (shelf == Introduction)
            issue.Intro = true;
        if (specialIssues.Contains(issue))
            return;
        var replaced = specialIssues.FindLast(other => other.dbID == issue.dbID);
        if (replaced is not null)
            specialIssues.Remove(replaced);
        specialIssues.Add(issue);
        if (isNew && replaced is null)
            HasNewSpecialIssue = true;
        hubSpecials?.AddIssue(issue, shelf, free, replaced);
        if (replaced is not null)
            Replace(replaced, issue);
    }

    /// <summary>Takes an issue that was just merged into the catalogue. From this frame on, everything shows it, and nothing an older print of it.</summary>
    public void TakeIn(int issueID)
    {
        Content.ReloadIssue(issueID);
        // A synchronized save may already contain all of the issue's puzzles as solved, and a correction may have removed those that were left.
        Content.BookCompletePages();
        GameSaveManager.Stats.ComputeXP();
        if (Content.GetIssueUsingDBID(issueID) is not { } issue)
            return;
        World.Log.Info($"A new issue has come: {issue.Title}");
        SetupIssueVisuals(issue, true);
        // An issue that arrives after midnight may contain today's page.
        if (!issue.ContainsDate(GameSaveManager.TimeNow().Date))
            return;
        DayChanged();
        GameSaveManager.tasks.BuildTasks();
        hubChallenges?.LinkSuggestions(false);
    }

    /// <summary>Removes an issue that the publisher has withdrawn.</summary>
    public void HideIssue(Issue issue)
    {
        if (GetMonthlyIssue(issue.Date) == issue)
            monthlyIssues.Remove(FirstOfMonth(issue.Date));
        specialIssues.Remove(issue);
    }

    public void DayChanged()
    {
        if (FindToday(out var issue, out var page))
            hubCalendar?.SelectToday(issue!, page, false);
        else
            hubCalendar?.ForgetToday();
    }

    public void SetActiveIssue(Issue? issue)
    {
        ActiveIssue = issue is { HasDate: true } ? issue : null;
        ActiveSpecialIssue = issue is { HasDate: false } ? issue : null;
    }

    public Issue? GetMonthlyIssue(DateTime date) => monthlyIssues.GetValueOrDefault(FirstOfMonth(date));

    /// <summary>The monthly issue of a date, and the index of its page; null if there is none.</summary>
    public Issue? FindPage(DateTime date, out int pageIndex)
    {
        var issue = GetMonthlyIssue(date);
        pageIndex = issue?.DoesPageExist(date.Day - 1) == true ? date.Day - 1 : -1;
        return pageIndex < 0 ? null : issue;
    }

    /// <summary>Finds today's issue and the index of today's page.</summary>
    public bool FindToday(out Issue? issue, out int pageIndex) => (issue = FindPage(GameSaveManager.TimeNow(), out pageIndex)) is not null;

    /// <summary>Called when a puzzle was solved, here or on another computer.</summary>
    public void UpdatePuzzleCompleted(PuzzleType type, int id, bool updateTasks)
    {
        HideSinglePuzzleHilight(type, id);
        if (updateTasks && GameSaveManager.tasks.ReplaceInvalidTasks())
            hubChallenges?.LinkSuggestions(false);
        Update(type, id, static (issue, page, type, id) => issue.PuzzleCompleted(page, type, id));
    }

    /// <summary>Called when the player has begun a puzzle or made progress on it.</summary>
    public void UpdatePuzzle(PuzzleType type, int id) => Update(type, id, static (issue, page, type, id) => issue.PuzzleUpdated(page, type, id));

    public void SpecialIssueCompleted(Issue issue) => hubSpecials?.UpdateProgress(issue);

    /// <summary>Sets the progress of completed special issues to 100 percent.</summary>
    public void CompletedTheSpecialIssues()
    {
        foreach (var issue in specialIssues)
            if (GameSaveManager.Stats.IsIssueComplete(issue.dbID))
                issue.SetPercentageComplete(100);
    }

    public static DateTime FirstOfMonth(DateTime date) => new(date.Year, date.Month, 1);

    /// <summary>Parses an issue's description: which shelf it belongs on, and whether its puzzles are free.</summary>
    private static (string Shelf, bool Free) ReadDescription(string description)
    {
        var (shelf, free) = ("", false);
        foreach (var item in description.Split(';'))
        {
            var tag = item.IndexOf(Tag, StringComparison.Ordinal);
            if (tag >= 0)
                shelf = item[(tag + Tag.Length)..].ToLowerInvariant();
            else if (item.Equals(Free, StringComparison.OrdinalIgnoreCase))
                free = true;
        }
        return (shelf, free);
    }

    /// <summary>Switches to the new version of an issue everywhere.</summary>
    private void Replace(Issue older, Issue newer)
    {
        if (ActiveIssue == older || ActiveSpecialIssue == older)
            SetActiveIssue(newer);
        hubChallenges?.IssueHidden(older);
        Replaced.Raise((older, newer));
    }

    /// <summary>Finds the issue that contains a puzzle, the one being played first, and updates it and its display on the home screen.</summary>
    private void Update(PuzzleType type, int id, Action<Issue, int, PuzzleType, int> change)
    {
        var issue = ActiveSpecialIssue ?? ActiveIssue;
        if (issue is null || !issue.FindPuzzle(type, id, out var page))
            issue = Content.FindIssue(type, id, out page);
        if (issue is null || page < 0)
            return;
        change(issue, page, type, id);
        if (issue.HasDate)
            hubCalendar?.UpdateProgress(issue, page);
        else
            hubSpecials?.UpdateProgress(issue);
    }
}
