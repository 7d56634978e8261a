using Gridwise.Platform;
using Microsoft.Data.Sqlite;

namespace Gridwise.Content;

/// <summary>Keeps each issue that the player has begun as it was printed, and shares it with the player's other computers. A later build of the game prints other pages for the same month.</summary>
internal sealed class BegunIssues : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    private readonly World world;
    private readonly ContentFiles files;
    private readonly ISharedFiles? shared;
    private readonly HashSet<int> begun;
    private readonly ManualResetEventSlim ending = new();
    private Task work = Task.CompletedTask;

    public BegunIssues(World world, ContentFiles files, ISharedFiles? shared)
    {
        (this.world, this.files, this.shared) = (world, files, shared);
        IsFirstTime = !Directory.Exists(files.BegunFolder);
        Directory.CreateDirectory(files.BegunFolder);
        begun = files.BegunIssues().ToHashSet();
    }

    /// <summary>Nothing was kept before, so only the player's save tells what was begun.</summary>
    public bool IsFirstTime { get; }

    /// <summary>Writes an issue down as it is now, once and for all. It takes a moment, on another thread.</summary>
    public void Keep(int issueID)
    {
        if (begun.Add(issueID)) Later(() =>
        {
            files.KeepBegun(issueID);
            shared?.Offer(files.BegunFile(issueID));
        });
    }

    /// <summary>A correction has been taken into an issue, which is kept with it if it was begun.</summary>
    public void KeepAgain(int issueID)
    {
        if (begun.Contains(issueID)) Later(() => files.KeepBegun(issueID));
    }

    /// <summary>Brings issues into the working copy that were begun on other computers and not on this one; gives their ids.</summary>
    public List<int> TakeOver(SqliteConnection connection)
    {
        if (shared is null) return [];
        var (own, taken) = (begun.ToList(), new List<int>());
        foreach (var name in shared.Names)
        {
            if (ContentFiles.ReadBegun(name) is not { } id || begun.Contains(id)) continue;
            var arrived = files.BegunFile(id) + ".next";
            if (!shared.Fetch(name, arrived)) continue;
            try
            {
                if (!ContentMerge.Issue(connection, arrived, id)) throw new InvalidDataException("It holds another issue.");
                File.Move(arrived, files.BegunFile(id), true);
                begun.Add(id);
                taken.Add(id);
            }
            catch (Exception exception) when (exception is SqliteException or IOException or InvalidDataException)
            {
                world.Log.Error($"The shared issue {name} can't be taken over", exception);
            }
        }
        Later(() => own.ForEach(id => shared.Offer(files.BegunFile(id))));
        return taken;
    }

    /// <summary>Waits for what is being written.</summary>
    public void Dispose()
    {
        ending.Set();
        work.Wait();
        ending.Dispose();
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
