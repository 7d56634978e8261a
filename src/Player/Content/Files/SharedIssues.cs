using System.Globalization;
using Gridwise.Platform;
using Gridwise.Press.Database;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Gridwise.Player.Content;

/// <summary>Another computer's print of an issue, downloaded and ready to be merged.</summary>
/// <param name="Number">The print's number: each new print of an issue gets the next one.</param>
internal sealed record SharedPrint(int IssueID, int Number, string Path, IReadOnlySet<(int Page, PuzzleType Type, int ID)> Puzzles);

/// <summary>Synchronizes the begun issues through the folder or account that the player's computers share.
/// Shared files never change: a better print of an issue gets the next number, and the highest number wins.</summary>
internal sealed class SharedIssues(World world, ContentFiles files) : IDisposable
{
    /// <summary>The suffix of an empty file that marks a print as damaged, and asks any computer that has the issue to upload it again.</summary>
    private const string Damaged = ".damaged";

    /// <summary>The most steps that SQLite may need for a statement. An issue needs a thousandth of that,
    /// but a few thousand rows without keys can be joined for years, and the game would never close.</summary>
    private const int MostSteps = 10_000_000;

    /// <summary>Names of the shared files that this computer has already dealt with.</summary>
    private readonly HashSet<string> settled = [];

    /// <summary>Downloaded prints that can't be merged yet.</summary>
    private readonly Dictionary<string, SharedPrint> waiting = [];

    /// <summary>Lists the files in <see cref="settled"/> across starts, with their shared place, so that each is downloaded only once.</summary>
    private readonly string book = Path.Combine(files.BegunFolder, "shared.txt");

    /// <summary>Cancels downloads when the game closes. Uploads get more time.</summary>
    private readonly CancellationTokenSource ending = CancellationTokenSource.CreateLinkedTokenSource(world.Outside);

    private ISharedFiles? shared;
    private string place = "";
    private Task work = Task.CompletedTask;

    /// <summary>Uploads an issue that the player has begun, unless it is shared already.</summary>
    public void Offer(int issueID) => Later(() => shared?.Offer(files.BegunFile(issueID), world.Outside) ?? Task.FromResult(true));

    /// <summary>Uploads this computer's print to replace the shared one.</summary>
    public void Replace(SharedPrint print) => Later(() => OfferNext(print.IssueID, print.Number));

    /// <summary>Marks a print as dealt with, so that it isn't downloaded again: until the next start, or for good.</summary>
    public void Settle(SharedPrint print, bool forGood)
    {
        var name = NameOf(print.IssueID, print.Number);
        lock (settled)
        {
            settled.Add(name);
            waiting.Remove(name);
        }
        files.Remove(print.Path);
        if (forGood)
            Later(() =>
            {
                File.AppendAllLines(book, [$"{place}\t{name}"]);
                return Task.FromResult(true);
            });
    }

    /// <summary>Downloads the prints that this computer hasn't dealt with yet, and uploads begun issues that aren't shared yet. May take long.</summary>
    /// <param name="own">The issues that this player has begun. The computer may also keep some of another player's.</param>
    /// <param name="others">The shared files, or null if the computers share nothing now.</param>
    /// <param name="where">Identifies the shared folder or account.</param>
    public Task<List<SharedPrint>?> Synchronize(IReadOnlyCollection<int> own, ISharedFiles? others, string where)
    {
        if (shared != others || place != where)
            ReadBook(where);
        (shared, place) = (others, where);
        return others is null
            ? Task.FromResult<List<SharedPrint>?>(null)
            : Later(async () =>
            {
                var names = await others.Names(ending.Token);
                var latest = names
                    .Select(Read)
                    .OfType<(int ID, int Number)>()
                    .GroupBy(static file => file.ID)
                    .ToDictionary(static group => group.Key, static group => group.Max(static file => file.Number));
                foreach (var id in files.BegunIssues().Intersect(own).Where(id => !latest.ContainsKey(id)).ToList())
                    await others.Offer(files.BegunFile(id), world.Outside);
                var prints = new List<SharedPrint>();
                foreach (var (id, number) in latest)
                {
                    if (names.Contains(NameOf(id, number) + Damaged) && HasWhole(id))
                        await OfferNext(id, number);
                    else if (await Fetch(others, id, number) is { } print)
                        prints.Add(print);
                }
                return prints;
            });
    }

    /// <summary>Cancels downloads and waits for uploads, as long as there is time on closing.</summary>
    public void Dispose()
    {
        ending.Cancel();
        work.Wait();
        ending.Dispose();
    }

    private void ReadBook(string where)
    {
        lock (settled)
        {
            settled.Clear();
            waiting.Clear();
            if (!File.Exists(book))
                return;
            foreach (var line in File.ReadLines(book))
                if (line.Split('\t') is [var known, var name] && known == where)
                    settled.Add(name);
        }
    }

    private async Task<SharedPrint?> Fetch(ISharedFiles others, int id, int number)
    {
        var (name, path) = (NameOf(id, number), files.ArrivingIssue(id));
        lock (settled)
        {
            if (settled.Contains(name))
                return null;
            if (waiting.TryGetValue(name, out var there))
                return there;
        }
        if (!await others.Fetch(name, path, ending.Token))
            return null;
        if (ReadPuzzles(path, id) is { } puzzles)
        {
            var print = new SharedPrint(id, number, path, puzzles);
            lock (settled)
                waiting[name] = print;
            return print;
        }
        // The download may have been cut short, or the shared file itself may be damaged.
        world.Log.WarnOnce($"The shared issue {name} is damaged.");
        files.Remove(path);
        if (HasWhole(id))
            await OfferNext(id, number);
        else if (await OfferAs(name + Damaged, static place => File.WriteAllText(place, "")))
            lock (settled)
                settled.Add(name);
        return null;
    }

    /// <summary>Whether this computer has a copy of the issue that can replace a damaged one. If its own were damaged, too,
    /// it would upload that again and again, each time with the next number.</summary>
    private bool HasWhole(int id) => ReadPuzzles(files.BegunFile(id), id) is not null;

    private Task<bool> OfferNext(int id, int number) => OfferAs(NameOf(id, number + 1), place => File.Copy(files.BegunFile(id), place, true));

    private async Task<bool> OfferAs(string name, Action<string> write)
    {
        var path = Path.Combine(files.BegunFolder, name);
        try
        {
            write(path);
            return await shared!.Offer(path, world.Outside);
        }
        finally
        {
            files.Remove(path);
        }
    }

    /// <summary>The issue's puzzles; null if the file is damaged or holds something else.</summary>
    private static HashSet<(int, PuzzleType, int)>? ReadPuzzles(string path, int id)
    {
        try
        {
            using var connection = ContentDatabase.Open(path, true);
            raw.sqlite3_progress_handler(connection.Handle, MostSteps, static _ => 1, null);
            ContentDatabase.ThrowIfStrange(connection);
            var puzzles = new HashSet<(int, PuzzleType, int)>();
            using var command = connection.Prepare(
                "SELECT PageNumber, Type, PuzzleID FROM Issue JOIN IssuePage USING (IssueID) JOIN IssuePagePuzzle USING (IssuePageID) WHERE IssueID=?",
                id
            );
            using var reader = command.ExecuteReader();
            while (reader.Read())
                puzzles.Add((reader.GetInt32(0), (PuzzleType)reader.GetInt32(1), reader.GetInt32(2)));
            return puzzles.Count > 0 ? puzzles : null;
        }
        catch (Exception exception)
            when (exception is SqliteException or InvalidCastException or InvalidOperationException or OverflowException or InvalidDataException)
        {
            return null;
        }
    }

    /// <summary>Queues a step on another thread. If it fails it returns the default value, and the steps after it still run.</summary>
    private Task<T?> Later<T>(Func<Task<T>> step)
    {
        lock (settled)
        {
            var before = work;
            var next = PendingRequests.Count(
                Task.Run(async () =>
                {
                    await before;
                    try
                    {
                        return await step();
                    }
                    catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
                    {
                        world.Log.Warn($"The begun issues can't be shared now. {exception.Message}");
                        return default;
                    }
                    catch (Exception exception) when (exception is not OperationCanceledException)
                    {
                        world.Log.Error("Sharing the begun issues", exception);
                        return default;
                    }
                })
            );
            work = next;
            return next;
        }
    }

    private static string NameOf(int id, int number) =>
        number == 1 ? $"{id.ToString(CultureInfo.InvariantCulture)}.db" : string.Create(CultureInfo.InvariantCulture, $"{id}.{number}.db");

    private static (int ID, int Number)? Read(string name) =>
        name.Split('.') switch
        {
            [var id, "db"] when int.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var issue) => (issue, 1),
            [var id, var number, "db"]
                when int.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var issue)
                    && int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var print) => (issue, print),
            _ => null,
        };
}
