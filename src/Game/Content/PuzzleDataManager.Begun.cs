namespace Gridwise.Content;

/// <summary>An issue that the player has begun stays as it was printed, on all of the player's computers.</summary>
public sealed partial class PuzzleDataManager
{
    private static readonly WorldLocal<BegunIssues?> Begun = new();

    private (PuzzleType Type, int ID) lastKept;

    /// <summary>Brings in what was begun on the player's other computers. Its time is when this one's save has been read, and theirs has not.</summary>
    public void ShareBegunIssues()
    {
        if (Database is null) return;
        var begun = Begun.Value = new BegunIssues(World, new ContentFiles(World.Options.DataFolder, World.Log), CloudSaveManager.SharedFiles);
        if (begun.IsFirstTime)
            foreach (var issue in Issues.Where(static issue => issue.Pages.Exists(static page => page.Puzzles.Exists(static puzzle => DoPuzzleHaveSave(puzzle.Type, puzzle.ID))))) begun.Keep(issue.dbID);
        foreach (var id in begun.TakeOver(Database)) ImportIssues(id, true);
    }

    /// <summary>The player is at a puzzle: from now on its issue is never printed anew.</summary>
    private void KeepIssueOf(PuzzleType type, int puzzleID)
    {
        if (lastKept == (type, puzzleID) || Begun.Value is not { } begun) return;
        lastKept = (type, puzzleID);
        if (FindIssue(type, puzzleID, out _) is { } issue) begun.Keep(issue.dbID);
    }
}
