using System.Collections;

namespace Gridwise.Player.Content;

/// <summary>Keeps issues that the player has begun as they were printed, and the same on all of the player's computers.</summary>
public sealed partial class PuzzleDataManager
{
    /// <summary>Seconds between checks for issues from the other computers, and for whether the player is free to get one that has come.</summary>
    private const float LookForIssues = 30, Breath = 0.5f;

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
            var (prints, next) = (looking.Result ?? [], Clock.Now + LookForIssues);
            while (Clock.Now < next)
            {
                var ready = prints.Find(static print => PlayerActivity.Current.CanUpdateIssue(print.IssueID));
                if (ready is not null && prints.Remove(ready)) yield return Run(Take(ready, begun));
                else yield return Wait.Seconds(prints.Count > 0 ? Breath : LookForIssues);
            }
        }
    }

    /// <summary>If two computers have different prints of a month, the one on which the player has made more progress wins everywhere. Pages on which the other one has more stay as they are.</summary>
    private IEnumerator Take(SharedPrint print, BegunIssues begun)
    {
        var (known, kept) = (FindBegun(print.IssueID).Count, new List<int>());
        if (begun.Contains(print.IssueID) && GetIssueUsingDBID(print.IssueID) is { } issue)
        {
            var own = issue.Pages.SelectMany(static page => page.Puzzles.Select(puzzle => (page.PageNumber, puzzle.Type, puzzle.ID))).ToHashSet();
            var alike = own.SetEquals(print.Puzzles);
            var difference = alike ? 0 : Progress(own).CompareTo(Progress(print.Puzzles));
            if (difference > 0) begun.Shared.Replace(print);
            if (difference >= 0)
            {
                // As long as the prints differ, check again after the next start.
                begun.Shared.Settle(print, alike);
                yield break;
            }
            var theirs = print.Puzzles.ToLookup(static puzzle => puzzle.Page);
            kept.AddRange(own.GroupBy(static puzzle => puzzle.PageNumber).Where(page => Progress(page).CompareTo(Progress(theirs[page.Key])) > 0).Select(static page => page.Key));
        }
        var taking = begun.Merge(print, kept, commit =>
        {
            if (!PlayerActivity.Current.CanUpdateIssue(print.IssueID) || FindBegun(print.IssueID).Count != known) return Outcome.Waits;
            commit();
            TakeIn(print.IssueID);
            begun.Keep(print.IssueID);
            return Outcome.Merged;
        });
        yield return taking;
        // The next check finds the print again.
        if (taking.Result == Outcome.Waits) yield break;
        if (taking.Result == Outcome.Merged) World.Log.Info($"The issue {print.IssueID} goes on as it was begun on another computer.");
        if (taking.Result == Outcome.Merged && kept.Count > 0) begun.Share(print);
        begun.Shared.Settle(print, taking.Result == Outcome.Merged);
    }

    private static (int Solved, int Begun) Progress(IEnumerable<(int Page, PuzzleType Type, int ID)> puzzles) =>
        (puzzles.Count(static puzzle => retrievePuzzleCompletedAwardedFromSave(puzzle.Type, puzzle.ID, out _, out var awarded) || awarded), puzzles.Count(static puzzle => DoPuzzleHaveSave(puzzle.Type, puzzle.ID)));

    /// <summary>Called when the player opens a puzzle: its issue is kept as it is from now on.</summary>
    private void KeepIssueOf(PuzzleType type, int puzzleID)
    {
        if (lastKept == (type, puzzleID) || Begun.Value is not { } begun) return;
        lastKept = (type, puzzleID);
        if (FindIssue(type, puzzleID, out _) is { } issue) begun.Keep(issue.dbID);
    }
}
