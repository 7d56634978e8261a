using System.Globalization;

namespace Gridwise.Player.Content;

/// <summary>An issue of the magazine: a month with a page for each day, or a special issue with numbered pages.</summary>
public sealed class Issue : IComparable<Issue>
{
    /// <summary>The index for "all sizes" in the statistics, after the three size classes.</summary>
    public const int AllSizes = 3;

    private byte[]? coverImage;
    private Texture? cover;
    private bool hasDate;
    private DateTime startDate;

    public List<PageDefinition> Pages { get; } = [];
    public int dbID { get; private set; }
    public string Title { get; private set; } = "";
    public string Description { get; private set; } = "";

    /// <summary>When the player opened it last.</summary>
    public DateTime LastAccessTime => GameSaveManager.GetIssueAccessTime(dbID);

    public bool AllowDifficulties { get; private set; } = true;

    /// <summary>Decodes the cover again, no larger than needed for this width in pixels; null if it was decoded in full already,
    /// or is no valid picture.</summary>
    public Texture? ReadCover(float width) => coverImage is { } image ? Texture.FromBytes(image, width) : null;

    /// <summary>The stored date code; 0 for a special issue.</summary>
    public int CompressedDate { get; private set; }

    /// <summary>The cover, decoded on first use.</summary>
    public Texture? coverTexture
    {
        get
        {
            if (coverImage is not { } image)
                return cover;
            coverImage = null;
            return cover = Texture.FromBytes(image);
        }
    }

    public PuzzleType puzzleType_Icon { get; private set; }
    public PuzzleType puzzleType_Container { get; private set; }
    public int puzzleType_Sub { get; private set; }
    public bool FreeToPlay { get; private set; }

    /// <summary>Locked until the player has completed the issue before it in the series.</summary>
    public bool Locked { get; set; }

    /// <summary>The issue that new players start with.</summary>
    public bool Intro { get; set; }

    /// <summary>For each kind, the number of puzzles up to each page: one column for each of the three size classes, and one for all.</summary>
    public Dictionary<PuzzleType, int[,]> puzzleStats { get; } = [];

    /// <summary>-1 until it has been computed.</summary>
    public int PercentComplete { get; private set; } = -1;

    public bool HasDate => hasDate;
    public DateTime Date => startDate;
    public int TotalDays => Pages.Count;
    public int TotalPages => Pages.Count;

    public void Setup(int id, string title, string description, int date, int difficulties)
    {
        dbID = id;
        Title = title;
        Description = description;
        AllowDifficulties = difficulties == 1;
        startDate = Statistics.ConvertCompressedDate(date);
        hasDate = startDate != default;
        if (hasDate)
            CompressedDate = date;
    }

    public void Add(PageDefinition page) => Pages.Add(page);

    public void SetPuzzleTypes(PuzzleType containerType, PuzzleType iconType, int subType, bool free)
    {
        puzzleType_Container = containerType;
        puzzleType_Icon = iconType;
        puzzleType_Sub = subType;
        FreeToPlay = free;
    }

    public void AddCustomImage(byte[]? image) => coverImage = image;

    public void ComputeStats()
    {
        puzzleStats.Clear();
        foreach (var page in Pages)
        {
            var row = page.PageNumber - 1;
            if (row < 0 || row >= Pages.Count)
                continue;
            foreach (var puzzle in page.Puzzles)
            {
                if (puzzle.Type < PuzzleType.Codeword || puzzle.SizeClass is < 0 or >= AllSizes)
                    continue;
                if (!puzzleStats.TryGetValue(puzzle.Type, out var table))
                    puzzleStats[puzzle.Type] = table = new int[Pages.Count, AllSizes + 1];
                table[row, puzzle.SizeClass]++;
                table[row, AllSizes]++;
            }
        }
        foreach (var table in puzzleStats.Values)
            for (var row = 1; row < Pages.Count; row++)
            for (var size = 0; size <= AllSizes; size++)
                table[row, size] += table[row - 1, size];
    }

    /// <summary>Months first, by date; then special issues by title.</summary>
    public int CompareTo(Issue? other)
    {
        if (other is null)
            return -1;
        if (hasDate != other.hasDate)
            return hasDate ? -1 : 1;
        return hasDate ? startDate.CompareTo(other.startDate) : string.Compare(Title, other.Title, StringComparison.InvariantCultureIgnoreCase);
    }

    /// <summary>A special issue's title without its number in the series.</summary>
    public string GetDisplayTitle()
    {
        var dot = hasDate ? -1 : Title.IndexOf('.');
        return dot >= 1 ? Title[(dot + 1)..].Trim() : Title;
    }

    public void SetPercentageComplete(int percent) => PercentComplete = percent;

    public bool ContainsDate(DateTime date) => hasDate && date >= startDate && date < startDate.AddDays(Pages.Count);

    public int FindPage(DateTime date) => ContainsDate(date) ? (int)(date - startDate).TotalDays : -1;

    public bool ContainsPageID(int pageId) => Pages.Exists(page => page.dbID == pageId);

    public PageDefinition? GetPage(int index) => DoesPageExist(index) ? Pages[index] : null;

    public bool DoesPageExist(int index) => index >= 0 && index < Pages.Count;

    public int LookupPageIndex(PageDefinition page) => Pages.IndexOf(page);

    public int GetPuzzleCount(int index) => GetPage(index)?.Puzzles.Count(puzzle => puzzle.Type >= PuzzleType.Codeword) ?? 0;

    public bool FindPuzzle(PuzzleType type, int id, out int pageIndex) => (pageIndex = Pages.FindIndex(page => page.ContainsPuzzle(type, id))) >= 0;

    public bool ContainsPuzzle(PuzzleType type, int id) => FindPuzzle(type, id, out _);

    public bool FindUnfinishedPuzzleType(PuzzleType type, out int id, out int pageIndex) => FindUnfinishedPuzzleType(type, null, out id, out pageIndex);

    public bool FindUnfinishedPuzzleType(PuzzleType type, List<int>? ignoreIDs, out int id, out int pageIndex)
    {
        for (pageIndex = 0; pageIndex < Pages.Count; pageIndex++)
            if (Pages[pageIndex].ContainsUnfinishedPuzzle(type, ignoreIDs, out id))
                return true;
        id = pageIndex = 0;
        return false;
    }

    public bool FindUnfinishedPuzzleType(PuzzleType type, int size, out int id, out int pageIndex)
    {
        for (pageIndex = 0; pageIndex < Pages.Count; pageIndex++)
            if (Pages[pageIndex].ContainsUnfinishedPuzzle(type, size, out id))
                return true;
        id = pageIndex = 0;
        return false;
    }

    public PuzzleType GetFirstPuzzle(out int id)
    {
        id = 0;
        return GetPage(0)?.GetFirstPuzzle(out id) ?? PuzzleType.Undefined;
    }

    public bool GetFirstUnfinishedPuzzle(out PuzzleType type, out int id, out int pageIndex)
    {
        for (pageIndex = 0; pageIndex < Pages.Count; pageIndex++)
            if (Pages[pageIndex].GetFirstUnfinishedPuzzle(out type, out id))
                return true;
        type = PuzzleType.Undefined;
        id = pageIndex = 0;
        return false;
    }

    /// <summary>Whether the issue has puzzles of a kind, where the first one is, and whether the player has begun any of them.</summary>
    public bool ContainsPuzzleType(PuzzleType type, out bool startedAny, out int firstID, out int firstPage)
    {
        var found = startedAny = false;
        firstID = firstPage = 0;
        for (var index = 0; index < Pages.Count && !startedAny; index++)
        {
            if (!Pages[index].ContainsPuzzle(type, ref startedAny, out var id))
                continue;
            found = true;
            if (firstID != 0)
                continue;
            firstID = id;
            firstPage = index;
        }
        return found;
    }

    public bool HidePuzzle(PuzzleType type, int id, int index) => GetPage(index)?.HidePuzzle(type, id) == true;

    public bool HideSnippet(int index) => GetPage(index)?.HideSnippet() == true;

    /// <summary>The number of puzzles of a kind on the pages up to a day. Type Total counts all kinds, size 3 all sizes.</summary>
    public int GetTotalPuzzlesToDay(int day, PuzzleType type, int size)
    {
        if (Pages.Count == 0)
            return 0;
        var row = Math.Clamp(day - 1, 0, Pages.Count - 1);
        if (type != PuzzleType.Total)
            return puzzleStats.TryGetValue(type, out var table) ? table[row, size] : 0;
        return puzzleStats.Values.Sum(counts => counts[row, size]);
    }

    /// <summary>How many of these are completed, as a number or in percent; -1 if there are no such puzzles.</summary>
    public int GetPuzzlesCompletedToDay(bool percent, int day, PuzzleType type, int size)
    {
        var total = GetTotalPuzzlesToDay(day, type, size);
        if (total == 0)
            return -1;
        var completed = 0;
        for (var index = Math.Clamp(day - 1, 0, Pages.Count - 1); index >= 0; index--)
            foreach (var puzzle in Pages[index].Puzzles)
                if (puzzle.cache_Completed && Matches(puzzle, type, size))
                    completed++;
        return percent ? completed * 100 / total : completed;
    }

    public void GetPuzzleStatsToDay(int day, PuzzleType type, int size, out int unplayed, out int completed, out int inProgress)
    {
        unplayed = completed = inProgress = 0;
        if (GetTotalPuzzlesToDay(day, type, size) == 0)
            return;
        for (var index = Math.Clamp(day - 1, 0, Pages.Count - 1); index >= 0; index--)
        {
            foreach (var puzzle in Pages[index].Puzzles)
            {
                if (!Matches(puzzle, type, size))
                    continue;
                if (puzzle.cache_InProgress)
                    inProgress++;
                else if (puzzle.cache_Completed)
                    completed++;
                else
                    unplayed++;
            }
        }
    }

    public void PuzzleCompleted(int pageIndex, PuzzleType type, int id)
    {
        GetPage(pageIndex)?.PuzzleComplete(type, id);
        int total = 0;
        int completed = 0;
        foreach (var page in Pages)
        {
            page.GetStats(out var onPage, out var done, out _);
            total += onPage;
            completed += done;
        }
        PercentComplete = total == 0 ? 0 : completed * 100 / total;
        if (PercentComplete == 0 && completed > 0)
            PercentComplete = 1;
    }

    public void PuzzleUpdated(int pageIndex, PuzzleType type, int id) => GetPage(pageIndex)?.PuzzleUpdated(type, id);

    public int Compute_PuzzlesAwayFromCompletingMonth() => Pages.Sum(page => page.GetUnfinishedPuzzlesCount());

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{dbID} {Title}");

    private static bool Matches(PuzzleOnAPage puzzle, PuzzleType type, int size) =>
        (type == PuzzleType.Total ? puzzle.Type >= PuzzleType.Codeword : puzzle.Type == type) && (size == AllSizes || puzzle.SizeClass == size);
}
