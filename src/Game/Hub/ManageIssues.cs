namespace Gridwise.Hub;

/// <summary>Knows which issue and page the player is on, takes in new issues, and finds puzzles.</summary>
public sealed class ManageIssues : Component
{
    private static readonly WorldLocal<ManageIssues?> Live = new();

    public static ManageIssues? instance => Live.Value is { Destroyed: false } live ? live : null;

    protected override void OnCreated() => Live.Value = this;

    public static bool IsActiveIssueSpecial => false;

    /// <summary>The special issue the player is on, or null.</summary>
    public Issue? ActiveSpecialIssue => null;

    /// <summary>The month the player is on, or null.</summary>
    public Issue? ActiveIssue => null;

    /// <summary>Whether a search or a suggestion points at this puzzle.</summary>
    public bool IsHilighted(PuzzleOnAPage puzzle) => false;

    /// <summary>Whether it is the one puzzle that a suggestion points at.</summary>
    public bool ShouldWobble(PuzzleOnAPage puzzle) => false;

    /// <summary>Forgets the puzzle pointed at, unless it is this one.</summary>
    public void ClearSinglePuzzleHilight(PuzzleType type, int id) { }

    /// <summary>Whether there is an issue for newcomers to begin with.</summary>
    public bool HasIntroduction => false;

    /// <summary>Chooses the issue and page the game starts on.</summary>
    public void Decide() { }

    public void DayChanged() { }
    public void SetActiveIssue(Issue issue) { }
    public void HilightSinglePuzzle(PuzzleType type, int id) { }
    public void HUBClearSearch() { }
    public void RefreshSpecials(bool animate) { }
    public void UpdateActiveMonth() { }
    public void UpdatePuzzle(PuzzleType type, int id) { }
    public void UpdatePuzzleCompleted(PuzzleType type, int id, bool updateTasks) { }
    public bool AnyNewIssues() => false;
    public void LoadNewIssue() { }

    /// <summary>Queues an issue that has just been merged into the catalogue.</summary>
    public void RegisterNewIssue(int issueID) { }

    /// <summary>Today's issue and the index of today's page in it.</summary>
    public bool FindToday(out Issue? issue, out int pageIndex)
    {
        issue = null;
        pageIndex = -1;
        return false;
    }

    /// <summary>The monthly issue of a date, with its page.</summary>
    public Issue? FindPage(DateTime date, out int pageIndex)
    {
        pageIndex = -1;
        return null;
    }

    /// <summary>The nearest unfinished puzzle of a kind; size -1 takes any.</summary>
    public Issue? FindNearestPuzzleType(PuzzleType type, int size, out int id, out int pageIndex)
    {
        id = 0;
        pageIndex = -1;
        return null;
    }
}
