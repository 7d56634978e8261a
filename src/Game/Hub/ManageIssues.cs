namespace Gridwise.Hub;

/// <summary>Knows which issue and page the player is on, and finds puzzles.</summary>
public sealed partial class ManageIssues : Component
{
    private static readonly WorldLocal<ManageIssues?> Live = new();

    public static ManageIssues? instance => Live.Value is { Destroyed: false } live ? live : null;

    public void UpdatePuzzleCompleted(PuzzleType type, int id, bool updateTasks) { }

    /// <summary>Today's issue and the index of today's page in it.</summary>
    public bool FindToday(out Issue? issue, out int pageIndex)
    {
        issue = null;
        pageIndex = -1;
        return false;
    }
}
