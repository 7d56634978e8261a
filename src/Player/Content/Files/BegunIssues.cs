using Microsoft.Data.Sqlite;

namespace Gridwise.Player.Content;

/// <summary>Keeps each issue that the player has begun as it was printed: a later build of the game prints other pages for the same month.</summary>
internal sealed class BegunIssues : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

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

    /// <summary>What the player's computers have in common of them.</summary>
    public SharedIssues Shared { get; }

    /// <summary>Nothing was kept before, so only the player's save tells what was begun.</summary>
    public bool IsFirstTime { get; }

    public bool Contains(int issueID) => begun.Contains(issueID);

    /// <summary>Writes an issue down as it is now, once and for all. It takes a moment, on another thread.</summary>
    public void Keep(int issueID)
    {
        if (begun.Add(issueID)) Later(() =>
        {
            files.KeepBegun(issueID);
            Shared.Offer(issueID);
        });
    }

    /// <summary>A correction has been taken into an issue, which is kept with it if it was begun.</summary>
    public void KeepAgain(int issueID)
    {
        if (begun.Contains(issueID)) Later(() => files.KeepBegun(issueID));
    }

    /// <summary>Puts another computer's print of an issue in the place of this one's; false when that can't be done.</summary>
    public async Task<bool> TakeOver(SharedPrint print)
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

    /// <summary>Waits for what is being written.</summary>
    public void Dispose()
    {
        ending.Set();
        work.Wait();
        ending.Dispose();
        Shared.Dispose();
    }

    /// <summary>Does a step after all others on another thread. A disk that is full now may have room later.</summary>
    private void Later(Action step) => work = work.ContinueWith(_ =>
    {
        while (!Succeeds(step) && !ending.Wait(Patience)) { }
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
