using Microsoft.Data.Sqlite;

namespace Gridwise.Player.Content;

/// <summary>Keeps a copy of each issue that the player has begun, exactly as it was printed.
/// A later build of the game would print other pages for the same month.</summary>
internal sealed class BegunIssues : IDisposable
{
    private static readonly TimeSpan RetryDelay = TimeSpan.FromSeconds(10);

    private readonly World world;
    private readonly ContentFiles files;
    private readonly HashSet<int> begun;
    private readonly CancellationTokenSource ending = new();
    private Task work = Task.CompletedTask;

    public BegunIssues(World world, ContentFiles files)
    {
        (this.world, this.files) = (world, files);
        IsFirstTime = !Directory.Exists(files.BegunFolder);
        Directory.CreateDirectory(files.BegunFolder);
        begun = files.BegunIssues().ToHashSet();
        Shared = new SharedIssues(world, files);
    }

    /// <summary>Synchronizes the begun issues with the player's other computers.</summary>
    public SharedIssues Shared { get; }

    /// <summary>Whether this folder is new, so that only the player's save tells which issues were begun.</summary>
    public bool IsFirstTime { get; }

    public bool Contains(int issueID) => begun.Contains(issueID);

    /// <summary>Copies an issue to its own file, on another thread. Does nothing if it was copied before.</summary>
    public void Keep(int issueID)
    {
        if (begun.Add(issueID))
            Later(() =>
            {
                files.KeepBegun(issueID);
                Shared.Offer(issueID);
            });
    }

    /// <summary>Copies a begun issue again after it was corrected.</summary>
    public void KeepAgain(int issueID)
    {
        if (begun.Contains(issueID))
            Later(() => files.KeepBegun(issueID));
    }

    /// <summary>Merges another computer's print of an issue.</summary>
    /// <param name="swaps">Puzzles of this computer's print that go into the other one.</param>
    /// <param name="decide">Called on the main thread with the commit.</param>
    public Task<Outcome> Merge(SharedPrint print, IReadOnlyList<PuzzleSwap> swaps, Func<Action, Outcome> decide)
    {
        var merging = work.ContinueWith(
            _ =>
            {
                var outcome = Outcome.NotNow;
                Succeeds(() =>
                {
                    using var connection = files.OpenBeside();
                    ContentMerge.Issue(connection, print.Path, print.IssueID, swaps, commit =>
                        outcome = MainThread.Decide(world, () => decide(commit), Outcome.Waits, ending.Token)
                    );
                });
                return outcome;
            },
            TaskScheduler.Default
        );
        work = merging;
        return merging;
    }

    /// <summary>Shares this computer's copy of an issue in place of another computer's, once it is written.</summary>
    public void Share(SharedPrint print) => Later(() => Shared.Replace(print));

    /// <summary>Waits until all copies are written.</summary>
    public void Dispose()
    {
        ending.Cancel();
        work.Wait();
        ending.Dispose();
        Shared.Dispose();
    }

    /// <summary>Queues a step on another thread. It is retried until it succeeds, as a full disk may have room later.</summary>
    private void Later(Action step) =>
        work = work.ContinueWith(
            _ =>
            {
                while (!Succeeds(step) && !ending.Token.WaitHandle.WaitOne(RetryDelay)) { }
            },
            TaskScheduler.Default
        );

    private bool Succeeds(Action step)
    {
        try
        {
            step();
            return true;
        }
        catch (Exception exception) when (exception is SqliteException or IOException or UnauthorizedAccessException)
        {
            world.Log.Error("An issue that was begun can't be kept", exception);
            return false;
        }
    }
}
