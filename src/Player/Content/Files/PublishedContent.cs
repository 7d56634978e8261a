using Gridwise.Platform;
using Gridwise.Press.Database;
using Gridwise.Press.Publishing;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Gridwise.Player.Content;

/// <summary>What has become of a published file.</summary>
public enum Outcome
{
    /// <summary>The file was merged into the working copy.</summary>
    Merged,

    /// <summary>The player has begun the issue and keeps the old version.</summary>
    Kept,

    /// <summary>The file could be merged, but the player is in the middle of something.</summary>
    Waits,

    /// <summary>The file can't be had now, or hasn't changed since it last failed.</summary>
    NotNow,
}

/// <summary>Downloads published files and merges them into the working copy, one at a time on a background thread.</summary>
internal sealed class PublishedContent(IPublisher publisher, ContentFiles files, World world) : IDisposable
{
    /// <summary>SQLite error codes for temporary problems, which aren't the published file's fault.</summary>
    private const int Busy = 5;
    private const int Interrupted = 9;
    private const int DiskTrouble = 10;
    private const int DiskFull = 13;
    private const int CantOpen = 14;

    /// <summary>SQLite checks for cancellation after this many instructions.</summary>
    private const int StepsBetweenLooks = 20_000;

    private static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(5);

    private readonly Log log = world.Log;
    private readonly CancellationTokenSource ending = CancellationTokenSource.CreateLinkedTokenSource(world.Outside);
    private Task work = Task.CompletedTask;

    /// <summary>Downloads a file and its cover. Then it waits to be merged.</summary>
    public Task<Outcome> Fetch(Arrival arrival) => Try(arrival, async () =>
        {
            var file = arrival.File;
            var name = Path.Combine(PublishedFolder.Files, file.Filename);
            var cover = file.CoverFilename is { Length: > 0 } coverName ? Path.Combine(PublishedFolder.Covers, coverName) : null;
            arrival.State = await publisher.StateOf(name, ending.Token) + (cover is null ? "" : await publisher.StateOf(cover, ending.Token));
            if (arrival.State == arrival.FailedState)
                return Outcome.NotNow;
            Directory.CreateDirectory(files.ArrivingFolder);
            if (await publisher.Fetch(name, PlaceOf(arrival), ending.Token) && (cover is null || await publisher.Fetch(cover, CoverOf(arrival), ending.Token)))
                return Outcome.Waits;
            log.WarnOnce($"The published file {file.Filename}{(cover is null ? "" : " or its cover")} can't be fetched now.");
            return Outcome.NotNow;
        });

    /// <summary>Merges a file that was downloaded.</summary>
    /// <param name="begun">Puzzles of the issue that the player has begun. They stay as they are.</param>
    /// <param name="decide">Called on the main thread with the puzzles of the published issue, and the commit.
    /// Null merges the file in any case.</param>
    public Task<Outcome> Merge(
        Arrival arrival,
        EventsInPlay events,
        IReadOnlyCollection<(PuzzleType, int)> begun,
        Func<IReadOnlySet<(PuzzleType, int)>, Action, Outcome>? decide
    ) => Try(arrival, () =>
        {
            using var connection = files.OpenBeside();
            raw.sqlite3_progress_handler(connection.Handle, StepsBetweenLooks, _ => ending.IsCancellationRequested ? 1 : 0, null);
            if (arrival.IsIssue)
                return Task.FromResult(
                    ContentMerge.PublishedIssue(connection, PlaceOf(arrival), arrival.File, ReadCover(arrival), events, begun, (puzzles, commit) =>
                    {
                        if (decide is not null)
                            return MainThread.Decide(world, () => decide(puzzles, commit), Outcome.Waits, ending.Token);
                        commit();
                        return Outcome.Merged;
                    })
                );
            ContentMerge.DataFile(connection, PlaceOf(arrival), arrival.File, events);
            return Task.FromResult(Outcome.Merged);
        });

    /// <summary>Deletes a file that was downloaded.</summary>
    public void Remove(Arrival arrival)
    {
        if (!Directory.Exists(files.ArrivingFolder))
            return;
        files.Remove(PlaceOf(arrival));
        files.Remove(CoverOf(arrival));
    }

    /// <summary>Cancels the current download or merge. A cancelled merge is rolled back, and the next start tries again.</summary>
    public void Dispose()
    {
        ending.Cancel();
        if (work.Wait(CloseTimeout))
            ending.Dispose();
        else
            log.Warn("A published file is still being taken in, and is given up.");
        files.RemoveArriving();
    }

    private string PlaceOf(Arrival arrival) => Path.Combine(files.ArrivingFolder, $"{arrival.File.dbID}.{arrival.File.Filename}");

    private string CoverOf(Arrival arrival) => PlaceOf(arrival) + ".cover";

    private Task<Outcome> Try(Arrival arrival, Func<Task<Outcome>> step)
    {
        var trying = Task.Run(async () =>
        {
            try
            {
                return await step();
            }
            catch (Exception exception)
                when (exception
                        is IOException
                            or UnauthorizedAccessException
                            or OperationCanceledException
                            or SqliteException { SqliteErrorCode: Busy or Interrupted or DiskTrouble or DiskFull or CantOpen }
                )
            {
                if (!ending.IsCancellationRequested)
                    log.WarnOnce($"The published file {arrival.File.Filename} can't be taken in now. {exception.Message}");
            }
            catch (Exception exception)
            {
                log.WarnOnce($"The published file {arrival.File.Filename} can't be taken in. {ContentDatabase.Describe(exception)}");
                arrival.FailedState = arrival.State;
            }
            return Outcome.NotNow;
        });
        work = trying;
        return trying;
    }

    /// <summary>Reads the cover; null if there is none or it is no valid picture, so that the issue keeps its own.</summary>
    private byte[]? ReadCover(Arrival arrival)
    {
        if (string.IsNullOrEmpty(arrival.File.CoverFilename))
            return null;
        var (picture, fault) = PublishedPicture.Read(CoverOf(arrival), 1, 1, keep: true);
        using (picture)
            if (picture is not null)
                return File.ReadAllBytes(CoverOf(arrival));
        log.WarnOnce($"The published cover {arrival.File.CoverFilename} {fault}.");
        return null;
    }

    /// <summary>A published file in the queue.</summary>
    public sealed class Arrival(PublishedFile file, DateTime month)
    {
        /// <summary>In seconds. It doubles with each failure, up to ten minutes.</summary>
        private const double ShortestRest = 5;
        private const int MostDoublings = 7;

        private int failures;

        public PublishedFile File { get; } = file;

        /// <summary>The first day of a monthly issue's month.</summary>
        public DateTime Month { get; } = month;

        public bool IsIssue => File.dbID != 0;

        /// <summary>Changes whenever the published files do.</summary>
        public string State { get; set; } = "";

        /// <summary>The state in which the files proved unusable. They are only tried again once it changes.</summary>
        public string? FailedState { get; set; }

        /// <summary>After a failure, the other files get their turn until this time.</summary>
        public double RestsUntil { get; private set; }

        /// <summary>Whether the file was downloaded and can be merged, as soon as the player isn't in the middle of something.</summary>
        public bool IsWaiting { get; set; }

        /// <summary>The puzzles of the waiting issue.</summary>
        public IReadOnlySet<(PuzzleType, int)> Puzzles { get; set; } = new HashSet<(PuzzleType, int)>();

        /// <summary>Delays the next attempt, each time for longer: on a full disk, for example, every attempt downloads the whole file.</summary>
        public void Failed(double now) => RestsUntil = now + ShortestRest * (1 << Math.Min(MostDoublings, failures++));
    }
}
