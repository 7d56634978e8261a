using Gridwise.Platform;
using Gridwise.Press.Database;
using Gridwise.Press.Publishing;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Gridwise.Player.Content;

/// <summary>Downloads published files and merges them into the working copy, one at a time on a background thread.</summary>
internal sealed class PublishedContent(IPublisher publisher, ContentFiles files, World world) : IDisposable
{
    public enum Outcome
    {
        /// <summary>The file was merged into the working copy.</summary>
        Merged,

        /// <summary>The player has begun the issue and keeps the old version.</summary>
        Kept,

        /// <summary>The file can't be had now, or hasn't changed since it last failed.</summary>
        NotNow,
    }

    /// <summary>SQLite error codes for temporary problems, which aren't the published file's fault.</summary>
    private const int Busy = 5, Interrupted = 9, DiskTrouble = 10, DiskFull = 13, CantOpen = 14;

    /// <summary>SQLite checks for cancellation after this many instructions.</summary>
    private const int StepsBetweenLooks = 20_000;

    private static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(5);

    private readonly Log log = world.Log;
    private readonly CancellationTokenSource ending = CancellationTokenSource.CreateLinkedTokenSource(world.Outside);
    private Task work = Task.CompletedTask;

    /// <param name="findBegun">Called on the main thread after the download: the puzzles of this issue that the player has begun, or null if it is on screen now.</param>
    public Task<Outcome> Merge(Arrival arrival, Func<IReadOnlyCollection<(PuzzleType, int)>?>? findBegun, EventsInPlay events)
    {
        var taking = Task.Run(() => Take(arrival, findBegun, events));
        work = taking;
        return taking;
    }

    /// <summary>Cancels the current download or merge. A cancelled merge is rolled back, and the next start tries again.</summary>
    public void Dispose()
    {
        ending.Cancel();
        if (work.Wait(CloseTimeout)) ending.Dispose();
        else log.Warn("A published file is still being taken in, and is given up.");
    }

    private async Task<Outcome> Take(Arrival arrival, Func<IReadOnlyCollection<(PuzzleType, int)>?>? findBegun, EventsInPlay events)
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
            IReadOnlyCollection<(PuzzleType, int)>? begun = [];
            if (findBegun is not null)
            {
                var asked = new TaskCompletionSource<IReadOnlyCollection<(PuzzleType, int)>?>(TaskCreationOptions.RunContinuationsAsynchronously);
                world.Post(() => asked.SetResult(findBegun()));
                begun = await asked.Task.WaitAsync(ending.Token);
            }
            if (begun is null) return Outcome.NotNow;
            using var connection = files.OpenBeside();
            raw.sqlite3_progress_handler(connection.Handle, StepsBetweenLooks, _ => ending.IsCancellationRequested ? 1 : 0, null);
            if (arrival.IsIssue) return ContentMerge.PublishedIssue(connection, fetched, file, cover is null ? null : ReadPicture(fetchedCover, file), begun, events) ? Outcome.Merged : Outcome.Kept;
            ContentMerge.DataFile(connection, fetched, file, events);
            return Outcome.Merged;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or SqliteException { SqliteErrorCode: Busy or Interrupted or DiskTrouble or DiskFull or CantOpen } or OperationCanceledException)
        {
            if (!ending.IsCancellationRequested) log.WarnOnce($"The published file {file.Filename} can't be taken in now. {exception.Message}");
            return Outcome.NotNow;
        }
        catch (Exception exception)
        {
            log.WarnOnce($"The published file {file.Filename} can't be taken in. {ContentDatabase.Describe(exception)}");
            arrival.FailedState = state;
            return Outcome.NotNow;
        }
        finally
        {
            files.Remove(fetched);
            files.Remove(fetchedCover);
        }
    }

    /// <summary>Reads the cover; null if it is no valid picture, so that the issue keeps its own.</summary>
    private byte[]? ReadPicture(string path, PublishedFile file)
    {
        var (picture, fault) = PublishedPicture.Read(path, 1, 1, keep: true);
        using (picture)
            if (picture is not null) return File.ReadAllBytes(path);
        log.WarnOnce($"The published cover {file.CoverFilename} {fault}.");
        return null;
    }

    /// <summary>A published file in the queue.</summary>
    public sealed class Arrival(PublishedFile file, DateTime month)
    {
        public PublishedFile File { get; } = file;

        /// <summary>The first day of a monthly issue's month.</summary>
        public DateTime Month { get; } = month;

        public bool IsIssue => File.dbID != 0;

        /// <summary>The state of the files when they proved unusable. They are only tried again once that changes.</summary>
        public string? FailedState { get; set; }

        /// <summary>After a failure, the other files get their turn until this time.</summary>
        public double RestsUntil { get; set; }

        /// <summary>When the file began to wait for the player to leave the issue that it replaces; null if it isn't waiting.</summary>
        public double? OnScreenSince { get; set; }
    }
}
