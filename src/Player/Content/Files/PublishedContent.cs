using Gridwise.Platform;
using Gridwise.Press.Database;
using Gridwise.Press.Publishing;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Gridwise.Player.Content;

/// <summary>Fetches published files and merges them into the working copy, one after the other on another thread.</summary>
internal sealed class PublishedContent(IPublisher publisher, ContentFiles files, World world) : IDisposable
{
    public enum Outcome
    {
        /// <summary>It is in the working copy.</summary>
        Merged,

        /// <summary>The player has begun the issue as it was and goes on with it.</summary>
        Kept,

        /// <summary>It can't be had now, or nothing has changed since it last failed.</summary>
        NotNow,
    }

    /// <summary>What the database answers for troubles that pass, and are no fault of the published file.</summary>
    private const int Busy = 5, Interrupted = 9, DiskTrouble = 10, DiskFull = 13, CantOpen = 14;

    /// <summary>So many steps of the database pass between two looks whether the game ends.</summary>
    private const int StepsBetweenLooks = 20_000;

    private static readonly TimeSpan Farewell = TimeSpan.FromSeconds(5);

    private readonly Log log = world.Log;
    private readonly CancellationTokenSource ending = CancellationTokenSource.CreateLinkedTokenSource(world.Outside);
    private Task work = Task.CompletedTask;

    /// <param name="begun">What the player has begun of the issue.</param>
    public Task<Outcome> TakeIn(Arrival arrival, IReadOnlyCollection<(PuzzleType, int)> begun, EventsInPlay events)
    {
        var taking = Task.Run(() => Take(arrival, begun, events));
        work = taking;
        return taking;
    }

    /// <summary>Cuts off what is under way, also a merge: it leaves nothing behind, and comes again at the next start.</summary>
    public void Dispose()
    {
        ending.Cancel();
        if (work.Wait(Farewell)) ending.Dispose();
        else log.Warn("A published file is still being taken in, and is given up.");
    }

    private async Task<Outcome> Take(Arrival arrival, IReadOnlyCollection<(PuzzleType, int)> begun, EventsInPlay events)
    {
        var file = arrival.File;
        var name = Path.Combine(PublishedFolder.Files, file.Filename);
        var cover = file.CoverFilename is { Length: > 0 } coverName ? Path.Combine(PublishedFolder.Covers, coverName) : null;
        var state = await publisher.StateOf(name, ending.Token) + (cover is null ? "" : await publisher.StateOf(cover, ending.Token));
        if (state == arrival.FailedState) return Outcome.NotNow;
        var (fetched, fetchedCover) = (files.ArrivingFile, files.ArrivingFile + ".cover");
        try
        {
            if (!await publisher.Fetch(name, fetched, ending.Token) || (cover is not null && !await publisher.Fetch(cover, fetchedCover, ending.Token)))
            {
                log.WarnOnce($"The published file {file.Filename}{(cover is null ? "" : " or its cover")} can't be fetched now.");
                return Outcome.NotNow;
            }
            using var connection = files.OpenBeside();
            raw.sqlite3_progress_handler(connection.Handle, StepsBetweenLooks, _ => ending.IsCancellationRequested ? 1 : 0, null);
            if (arrival.IsIssue) return ContentMerge.PublishedIssue(connection, fetched, file, cover is null ? null : ReadPicture(fetchedCover, file), begun, events) ? Outcome.Merged : Outcome.Kept;
            ContentMerge.DataFile(connection, fetched, file, events);
            return Outcome.Merged;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or SqliteException { SqliteErrorCode: Busy or Interrupted or DiskTrouble or DiskFull or CantOpen })
        {
            if (!ending.IsCancellationRequested) log.WarnOnce($"The published file {file.Filename} can't be taken in now. {exception.Message}");
            return Outcome.NotNow;
        }
        catch (Exception exception)
        {
            log.WarnOnce($"The published file {file.Filename} can't be taken in. {ContentDatabase.Tell(exception)}");
            arrival.FailedState = state;
            return Outcome.NotNow;
        }
        finally
        {
            files.Remove(fetched);
            files.Remove(fetchedCover);
        }
    }

    /// <summary>The issue keeps its own cover when this one is no picture.</summary>
    private byte[]? ReadPicture(string path, PublishedFile file)
    {
        var bytes = File.ReadAllBytes(path);
        using var picture = Texture.FromBytes(bytes);
        if (picture is not null) return bytes;
        log.WarnOnce($"The published cover {file.CoverFilename} is no picture.");
        return null;
    }

    /// <summary>A published file that waits for its turn.</summary>
    public sealed class Arrival(PublishedFile file, DateTime month)
    {
        public PublishedFile File { get; } = file;

        /// <summary>The first day of a monthly issue.</summary>
        public DateTime Month { get; } = month;

        public bool IsIssue => File.dbID != 0;

        /// <summary>What the files were like when they proved unusable. Only others are worth another try.</summary>
        public string? FailedState { get; set; }

        /// <summary>After a failure the others come first.</summary>
        public double RestsUntil { get; set; }

        /// <summary>Since when it waits for its issue to go from the screen.</summary>
        public double? OnScreenSince { get; set; }
    }
}
