namespace Gridwise.Player.Content;

/// <summary>Finds puzzles to point the player to, for suggestions, notices and events.</summary>
public sealed partial class ManageIssues
{
    private const int DayWithoutPage = 100;
    private const int MostTries = 100;

    /// <summary>Finds the nearest unfinished puzzle of a kind: on today's page, then on the days before, then in the special issues.
    /// Size -1 means any size.</summary>
    public FoundPuzzleLocation? FindNearestPuzzleType(PuzzleType type, int size = -1, List<int>? ignoreIDs = null)
    {
        foreach (var (issue, page) in DaysBack(GameSaveManager.TimeNow()))
            if (Unfinished(issue.Pages[page], out var id))
                return Found(type, id, issue, page);
        foreach (var issue in specialIssues)
        {
            if (issue.Locked)
                continue;
            for (var page = 0; page < issue.TotalPages; page++)
                if (Unfinished(issue.Pages[page], out var id))
                    return Found(type, id, issue, page);
        }
        return null;

        bool Unfinished(PageDefinition page, out int id) =>
            size < 0 ? page.ContainsUnfinishedPuzzle(type, ignoreIDs, out id) : page.ContainsUnfinishedPuzzle(type, size, out id);
    }

    /// <summary>Finds the unlocked issue that contains a puzzle; null if there is none.</summary>
    public FoundPuzzleLocation? FindSpecificPuzzle(PuzzleType type, int id)
    {
        foreach (var issue in monthlyIssues.Values.Concat(specialIssues))
            if (!issue.Locked && issue.FindPuzzle(type, id, out var page))
                return Found(type, id, issue, page);
        return null;
    }

    /// <summary>The unlocked special issues that the player hasn't begun.</summary>
    public IEnumerable<Issue> UnplayedSpecialIssues =>
        specialIssues.Where(static issue =>
            issue is { PercentComplete: <= 0, Locked: false }
            && issue.GetFirstPuzzle(out var id) is var type
            && type != PuzzleType.Undefined
            && !Content.IsPuzzleAwarded2(type, id)
        );

    public Issue? FindUnplayedSpecialIssue() => UnplayedSpecialIssues.FirstOrDefault();

    /// <summary>Picks a random special issue whose next puzzle isn't of an ignored kind.</summary>
    public Issue? FindSpecialIssueToPlay(IReadOnlyCollection<PuzzleType> ignorePuzzles)
    {
        const int mostTries = 15;
        var open = specialIssues.Where(static issue => !issue.Locked).ToList();
        for (var tries = 0; tries < mostTries && open.Count > 0; tries++)
        {
            var issue = open[World.Random.Next(open.Count)];
            if (issue.Pages.SelectMany(static page => page.GetUnfinishedPuzzles(out _)).FirstOrDefault() is { } next && !ignorePuzzles.Contains(next.Type))
                return issue;
            open.Remove(issue);
        }
        return null;
    }

    /// <summary>A random number from min to max - 1. A bias above 1 favors low numbers, one below 1 high numbers.</summary>
    public static int BiasedRandom(int min, int max, float bValue) => min + (int)(MathF.Pow(World.Random.NextSingle(), bValue) * (max - min));

    /// <summary>Finds the first puzzle of a kind in the newest special issue that has one; null if the player has already begun one there.</summary>
    public FoundPuzzleLocation? FindUnplayedInSpecials(PuzzleType type)
    {
        for (var index = Content.GetIssueCount() - 1; index >= 0; index--)
        {
            var issue = Content.GetIssue(index)!;
            if (issue.HasDate || issue.Locked || !issue.ContainsPuzzleType(type, out var startedAny, out var id, out var page))
                continue;
            return startedAny ? null : Found(type, id, issue, page);
        }
        return null;
    }

    /// <summary>The last unfinished puzzle on today's page; null if there are more, or none.</summary>
    public FoundPuzzleLocation? IsTodaysPage_OnePuzzleAwayFromCompletion() =>
        FindToday(out var issue, out var page) && issue!.Pages[page].GetUnfinishedPuzzles(out _) is [var last] ? Found(last.Type, last.ID, issue, page) : null;

    /// <summary>The latest earlier page on which a single puzzle is unfinished.</summary>
    public FoundPuzzleLocation? AnyMonthlyIssuePage_OnePuzzleAwayFromCompletion() => FindEarlierPage(count => count == 1);

    /// <summary>The latest earlier page with any unfinished puzzle.</summary>
    public FoundPuzzleLocation? AnyMonthlyIssuePageNotCompleted() => FindEarlierPage(count => count > 0);

    /// <summary>Counts the unfinished puzzles from Monday to Sunday of a date's week.
    /// A day without a page counts as 100, so that the week can't be completed.</summary>
    public int Compute_PuzzlesAwayFromCompletingWeek(DateTime date)
    {
        var monday = Statistics.Monday(date);
        return Enumerable.Range(0, 7).Sum(day => FindPage(monday.AddDays(day), out var page)?.Pages[page].GetUnfinishedPuzzlesCount() ?? DayWithoutPage);
    }

    /// <summary>Picks a random puzzle that the player has begun but not finished.</summary>
    /// <param name="lot">The random numbers to use; the game's own by default.</param>
    public FoundPuzzleLocation? FindUnfinishedPuzzle(List<(PuzzleType, int)>? ignorePuzzles = null, bool ignoreAwarded = true, Random? lot = null)
    {
        lot ??= World.Random;
        var begun = new List<(PuzzleType Type, List<int> IDs)>();
        foreach (var type in PuzzleDataManager.ReleasedPuzzleTypes)
        {
            var ids = GameSaveManager.instance!.FindPuzzlesInProgress(type, ignoreAwarded);
            if (ignorePuzzles is not null)
                ids.RemoveAll(id => ignorePuzzles.Contains((type, id)));
            if (ids.Count > 0)
                begun.Add((type, ids));
        }
        for (var tries = 0; begun.Count > 0 && tries < MostTries; tries++)
        {
            var (type, ids) = begun[lot.Next(begun.Count)];
            if (FindSpecificPuzzle(type, ids[lot.Next(ids.Count)]) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>Lists all puzzles of the special or the monthly issues, grouped by progress and by whether the issue is locked.
    /// Each puzzle is listed once.</summary>
    /// <param name="allowed">For some kinds, the only sizes to include.</param>
    public AvailablePuzzles ObtainAvailablePuzzles(
        bool issueHasDate,
        IReadOnlyCollection<(PuzzleType, int)> dontSelect,
        IReadOnlyDictionary<PuzzleType, List<int>> allowed
    )
    {
        var found = new AvailablePuzzles();
        var seen = new HashSet<(PuzzleType, int)>();
        for (var index = Content.GetIssueCount() - 1; index >= 0; index--)
        {
            var issue = Content.GetIssue(index)!;
            if (issue.HasDate != issueHasDate)
                continue;
            for (var page = 0; page < issue.TotalPages; page++)
            {
                foreach (var puzzle in issue.Pages[page].Puzzles)
                {
                    if (puzzle.Type < PuzzleType.Codeword || ModelKinds.Find(puzzle.Type) is null || dontSelect.Contains((puzzle.Type, puzzle.ID)))
                        continue;
                    if (allowed.TryGetValue(puzzle.Type, out var sizes) && !sizes.Contains(puzzle.size) || !seen.Add((puzzle.Type, puzzle.ID)))
                        continue;
                    var awarded = Content.IsPuzzleAwarded(puzzle.Type, puzzle.ID, out var inProgress);
                    var list = inProgress
                        ? issue.Locked
                            ? found.locked_inprogress
                            : found.inprogress
                        : awarded
                            ? found.already_played
                            : issue.Locked
                                ? found.locked_unplayed
                                : found.unplayed;
                    var location = Found(puzzle.Type, puzzle.ID, issue, page);
                    location.awarded = awarded;
                    list.Add(location);
                }
            }
        }
        return found;
    }

    private FoundPuzzleLocation? FindEarlierPage(Predicate<int> wanted)
    {
        foreach (var (issue, page) in DaysBack(GameSaveManager.TimeNow().AddDays(-1)))
            if (
                issue.Pages[page].GetUnfinishedPuzzles(out _).FindAll(static puzzle => ModelKinds.Find(puzzle.Type) is not null) is var unfinished
                && wanted(unfinished.Count)
            )
                return Found(unfinished[0].Type, unfinished[0].ID, issue, page);
        return null;
    }

    /// <summary>Goes back through the pages day by day, and stops at the first month without an issue.</summary>
    private IEnumerable<(Issue Issue, int Page)> DaysBack(DateTime from)
    {
        for (var day = from.Date; GetMonthlyIssue(day) is { } issue; day = day.AddDays(-1))
            if (issue.DoesPageExist(day.Day - 1))
                yield return (issue, day.Day - 1);
    }

    private static FoundPuzzleLocation Found(PuzzleType type, int id, Issue issue, int page) =>
        new()
        {
            type = type,
            ID = id,
            issue = issue,
            page = page,
        };

    /// <summary>Puzzles grouped by progress, each list in the order in which they were found.</summary>
    public sealed class AvailablePuzzles
    {
        public List<FoundPuzzleLocation> unplayed { get; } = [];
        public List<FoundPuzzleLocation> inprogress { get; } = [];
        public List<FoundPuzzleLocation> locked_unplayed { get; } = [];
        public List<FoundPuzzleLocation> locked_inprogress { get; } = [];
        public List<FoundPuzzleLocation> already_played { get; } = [];
    }
}
