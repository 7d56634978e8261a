using System.Collections;

namespace Gridwise.Player.Content;

/// <summary>Keeps issues that the player has begun as they were printed, and the same on all of the player's computers.</summary>
public sealed partial class PuzzleDataManager
{
    /// <summary>Seconds between checks for issues from the other computers, and for whether the player is free to get one that has come.</summary>
    private const float LookForIssues = 30;
    private const float Breath = 0.5f;

    private static readonly WorldLocal<BegunIssues?> Begun = new();

    private (PuzzleType Type, int ID) lastKept;

    /// <summary>Starts keeping and sharing begun issues. Call it after this computer's save has been read, but before the other computers' saves.</summary>
    public void ShareBegunIssues()
    {
        if (Database is null || Begun.Value is not null)
            return;
        var begun = Begun.Value = new BegunIssues(World, new ContentFiles(World.Options.DataFolder, World.Log));
        if (begun.IsFirstTime)
            foreach (var issue in Issues.Where(HasBegun))
                begun.Keep(issue.dbID);
        Run(FollowOthers(begun));
    }

    /// <summary>Whether this player has begun a puzzle of the issue. The computer may also keep issues that somebody else has begun on it.</summary>
    private static bool HasBegun(Issue issue) =>
        issue.Pages.Exists(static page => page.Puzzles.Exists(static puzzle => DoPuzzleHaveSave(puzzle.Type, puzzle.ID)));

    private IEnumerator FollowOthers(BegunIssues begun)
    {
        while (true)
        {
            List<int> own = [.. Issues.Where(issue => begun.Contains(issue.dbID) && HasBegun(issue)).Select(static issue => issue.dbID)];
            var looking = begun.Shared.Synchronize(own, CloudSaveManager.SharedFiles, CloudSaveManager.SharedPlace);
            yield return looking;
            var (prints, next) = (looking.Result ?? [], Clock.Now + LookForIssues);
            while (Clock.Now < next)
            {
                var ready = prints.Find(static print => PlayerActivity.Current.CanUpdateIssue(print.IssueID));
                if (ready is not null && prints.Remove(ready))
                    yield return Run(Take(ready, begun));
                else
                    yield return Wait.Seconds(prints.Count > 0 ? Breath : LookForIssues);
            }
        }
    }

    /// <summary>If two computers have different prints of a month, the one on which the player has made more progress wins everywhere.
    /// What was begun in the other one goes into it.</summary>
    private IEnumerator Take(SharedPrint print, BegunIssues begun)
    {
        var known = FindBegun(print.IssueID);
        if (begun.Contains(print.IssueID) && GetIssueUsingDBID(print.IssueID) is { } issue)
        {
            var own = issue.Pages.SelectMany(static page => page.Puzzles.Select(puzzle => (page.PageNumber, puzzle.Type, puzzle.ID))).ToHashSet();
            var alike = own.SetEquals(print.Puzzles);
            var difference = alike ? 0 : Progress(own).CompareTo(Progress(print.Puzzles));
            // The save that belongs to the print may still be on its way. The next check compares them again.
            if (difference == 0 && !alike)
                yield break;
            if (difference > 0)
                begun.Shared.Replace(print);
            if (difference >= 0)
            {
                // As long as the prints differ, check again after the next start.
                begun.Shared.Settle(print, alike);
                yield break;
            }
        }
        if (MakeRoom(print, known) is not { } swaps)
        {
            // Both computers keep their own print for now.
            begun.Shared.Settle(print, false);
            yield break;
        }
        var taking = begun.Merge(print, swaps, commit =>
        {
            if (!PlayerActivity.Current.CanUpdateIssue(print.IssueID) || FindBegun(print.IssueID).Count != known.Count)
                return Outcome.Waits;
            commit();
            TakeIn(print.IssueID);
            begun.Keep(print.IssueID);
            return Outcome.Merged;
        });
        yield return taking;
        // The next check finds the print again.
        if (taking.Result == Outcome.Waits)
            yield break;
        if (taking.Result == Outcome.Merged)
            World.Log.Info($"The issue {print.IssueID} goes on as it was begun on another computer.");
        if (taking.Result == Outcome.Merged && swaps.Count > 0)
            begun.Share(print);
        // If sharing fails, the next start finds the print again, and that this computer's has more in it.
        begun.Shared.Settle(print, taking.Result == Outcome.Merged && swaps.Count == 0);
    }

    /// <summary>Finds places in another computer's print for the puzzles that the player has begun in this one: on the same pages,
    /// instead of some that the player hasn't begun. Null if there are too few.</summary>
    private List<PuzzleSwap>? MakeRoom(SharedPrint print, IReadOnlyCollection<(PuzzleType, int)> begun)
    {
        var lacking = begun.Except(print.Puzzles.Select(static puzzle => (puzzle.Type, puzzle.ID))).ToHashSet();
        var free = print
            .Puzzles.Where(puzzle =>
                puzzle.Type >= PuzzleType.Codeword && !DoPuzzleHaveSave(puzzle.Type, puzzle.ID) && !begun.Contains((puzzle.Type, puzzle.ID))
            )
            .ToList();
        var swaps = new List<PuzzleSwap>();
        foreach (var page in GetIssueUsingDBID(print.IssueID)?.Pages ?? [])
        foreach (var puzzle in page.Puzzles.Where(puzzle => lacking.Contains((puzzle.Type, puzzle.ID))))
        {
            var place = free.FindIndex(other => other.Page == page.PageNumber);
            if (place < 0)
                return null;
            swaps.Add(new(page.PageNumber, puzzle, free[place].Type, free[place].ID));
            free.RemoveAt(place);
        }
        return swaps;
    }

    private static (int Solved, int Begun) Progress(IEnumerable<(int Page, PuzzleType Type, int ID)> puzzles) =>
        (
            puzzles.Count(static puzzle => retrievePuzzleCompletedAwardedFromSave(puzzle.Type, puzzle.ID, out _, out var awarded) || awarded),
            puzzles.Count(static puzzle => DoPuzzleHaveSave(puzzle.Type, puzzle.ID))
        );

    /// <summary>Called when the player opens a puzzle: its issue is kept as it is from now on.</summary>
    private void KeepIssueOf(PuzzleType type, int puzzleID)
    {
        if (lastKept == (type, puzzleID) || Begun.Value is not { } begun)
            return;
        lastKept = (type, puzzleID);
        if (FindIssue(type, puzzleID, out _) is { } issue)
            begun.Keep(issue.dbID);
    }
}
