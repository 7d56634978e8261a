using Microsoft.Data.Sqlite;

namespace Gridwise.Player.Content;

/// <summary>Keeps a copy of each issue that the player has begun, exactly as it was printed. A later build of the game would print other pages for the same month.</summary>
internal sealed class BegunIssues : IDisposable
{
    private static readonly TimeSpan RetryDelay = TimeSpan.FromSeconds(10);

    private readonly World world;
    private readonly ContentFiles files;
    private readonly HashSet<int> begun;
    private readonly ManualResetEventSlim ending = new();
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
        if (begun.Add(issueID)) Later(() =>
        {
            files.KeepBegun(issueID);
            Shared.Offer(issueID);
        });
    }

    /// <summary>Copies a begun issue again after it was corrected.</summary>
    public void KeepAgain(int issueID)
    {
        if (begun.Contains(issueID)) Later(() => files.KeepBegun(issueID));
    }

    /// <summary>Replaces this computer's copy of an issue with another computer's; false if that fails.</summary>
    public async Task<bool> Replace(SharedPrint print)
    {
        var taking = work.ContinueWith(_ => Succeeds(() =>
        {
            using (var connection = files.OpenBeside()) ContentMerge.Issue(connection, print.Path, print.IssueID);
            File.Move(print.Path, files.BegunFile(print.IssueID), true);
        }), TaskScheduler.Default);
        work = taking;
        if (!await taking) return false;
        begun.Add(print.IssueID);
        return true;
    }

    /// <summary>Waits until all copies are written.</summary>
    public void Dispose()
    {
        ending.Set();
        work.Wait();
        ending.Dispose();
        Shared.Dispose();
    }

    /// <summary>Queues a step on another thread. It is retried until it succeeds, as a full disk may have room later.</summary>
    private void Later(Action step) => work = work.ContinueWith(_ =>
    {
        while (!Succeeds(step) && !ending.Wait(RetryDelay)) { }
    }, TaskScheduler.Default);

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
