using System.Collections;

namespace Gridwise.Player.Content;

/// <summary>Keeps issues that the player has begun as they were printed, and the same on all of the player's computers.</summary>
public sealed partial class PuzzleDataManager
{
    /// <summary>Seconds between checks for issues from the other computers.</summary>
    private const float LookForIssues = 30;

    private static readonly WorldLocal<BegunIssues?> Begun = new();

    private (PuzzleType Type, int ID) lastKept;

    /// <summary>Starts keeping and sharing begun issues. Call it after this computer's save has been read, but before the other computers' saves.</summary>
    public void ShareBegunIssues()
    {
        if (Database is null || Begun.Value is not null) return;
        var begun = Begun.Value = new BegunIssues(World, new ContentFiles(World.Options.DataFolder, World.Log));
        if (begun.IsFirstTime)
            foreach (var issue in Issues.Where(static issue => issue.Pages.Exists(static page => page.Puzzles.Exists(static puzzle => DoPuzzleHaveSave(puzzle.Type, puzzle.ID))))) begun.Keep(issue.dbID);
        Run(FollowOthers(begun));
    }

    private IEnumerator FollowOthers(BegunIssues begun)
    {
        while (true)
        {
            var looking = begun.Shared.Synchronize(CloudSaveManager.SharedFiles, CloudSaveManager.SharedPlace);
            yield return looking;
            foreach (var print in looking.Result ?? [])
            {
                // An open page isn't replaced; the next check finds the print again.
                if (PlayerActivity.Current.CanUpdateIssue(print.IssueID)) yield return Run(Take(print, begun));
            }
            yield return Wait.Seconds(LookForIssues);
        }
    }

    /// <summary>If two computers have different prints of a month, the one on which the player has made more progress wins everywhere.</summary>
    private IEnumerator Take(SharedPrint print, BegunIssues begun)
    {
        if (begun.Contains(print.IssueID) && GetIssueUsingDBID(print.IssueID) is { } issue)
        {
            var own = issue.Pages.SelectMany(static page => page.Puzzles).Select(static puzzle => (puzzle.Type, puzzle.ID)).ToHashSet();
            var alike = own.SetEquals(print.Puzzles);
            var difference = alike ? 0 : Progress(own).CompareTo(Progress(print.Puzzles));
            if (difference > 0) begun.Shared.Replace(print);
            if (difference >= 0)
            {
                // As long as the prints differ, check again after the next start.
                begun.Shared.Settle(print, alike);
                yield break;
            }
        }
        var taking = begun.Replace(print);
        yield return taking;
        begun.Shared.Settle(print, taking.Result);
        if (!taking.Result) yield break;
        World.Log.Info($"The issue {print.IssueID} goes on as it was begun on another computer.");
        if (ManageIssues.instance is { } issues) issues.RegisterNewIssue(print.IssueID);
        else ImportIssues(print.IssueID, true);
    }

    private static (int Solved, int Begun) Progress(IReadOnlyCollection<(PuzzleType Type, int ID)> puzzles) =>
        (puzzles.Count(static puzzle => retrievePuzzleCompletedAwardedFromSave(puzzle.Type, puzzle.ID, out _, out var awarded) || awarded), puzzles.Count(static puzzle => DoPuzzleHaveSave(puzzle.Type, puzzle.ID)));

    /// <summary>Called when the player opens a puzzle: its issue is kept as it is from now on.</summary>
    private void KeepIssueOf(PuzzleType type, int puzzleID)
    {
        if (lastKept == (type, puzzleID) || Begun.Value is not { } begun) return;
        lastKept = (type, puzzleID);
        if (FindIssue(type, puzzleID, out _) is { } issue) begun.Keep(issue.dbID);
    }
}
