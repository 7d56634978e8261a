using System.Collections;
using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Press.Database;
using Gridwise.Press.Publishing;
using Microsoft.Data.Sqlite;
using static Gridwise.Player.Content.PublishedContent;

namespace Gridwise.Player.Content;

/// <summary>Brings new content into the running game: months, special issues and data files from the publisher,
/// and months printed on this computer where the publisher has none.</summary>
public sealed class RemotePuzzleContent_Manager : Component
{
    /// <summary>The publisher has moved or cancelled an event: its id, and the new record as JSON.</summary>
    public static readonly WorldEvent<(int ID, string Record)> EventAdjusted = new();

    /// <summary>The player is away, and a new print of this issue waits: if one of its pages is open, it has to be closed.
    /// Null once a new print has come.</summary>
    public static readonly WorldEvent<int?> IssueWaits = new();

    /// <summary>Months older than this many days come after the special issues.</summary>
    private const int OldMonth = 190;

    /// <summary>How many seconds the player has to be away before a page is closed for an update.</summary>
    private const float LongestAway = 150;

    /// <summary>The publisher's list of changes to events, each named by the event's id.</summary>
    public const string Adjusted = "Events/Adjusted";

    private const float Breath = 0.5f;

    private static readonly LiveComponent<RemotePuzzleContent_Manager> Live = new();

    /// <summary>World-local, so that the background work always ends with the game.</summary>
    private static readonly WorldLocal<MonthFeed?> HomePress = new();
    private static readonly WorldLocal<PublishedContent?> Desk = new();

    private List<Arrival> data = [];
    private List<Arrival> specials = [];
    private List<Arrival> months = [];
    private bool specialWasLast;

    public static bool Initialized => HomePress.Value is not null;

    private static PuzzleDataManager Content => PuzzleDataManager.instance!;

    protected override void OnCreated() => Live.Value = this;

    /// <summary>Starts looking for new content. Called when the game is playable; false if something that it needs is missing.</summary>
    public static bool Commence()
    {
        if (Initialized)
            return true;
        if (!PuzzleDataManager.DBReady || PuzzleDataManager.instance?.Database is null)
            return false;
        var world = World.Current;
        var files = new ContentFiles(world.Options.DataFolder, world.Log);
        HomePress.Value = new MonthFeed(world, files, Content.AddPrinted);
        KeepUp();
        if (Live.Value is not { } manager || Firebase_Database.Instance is not { } lists)
            return false;
        if (Firebase_AutoSetup.RemoteSettings.remotecontent)
        {
            Desk.Value = new PublishedContent(lists.Publisher, files, world);
            lists.Listen(PublishedFolder.Months, manager.MonthsChanged);
            lists.Listen(PublishedFolder.Specials, manager.SpecialsChanged);
            lists.Listen(PublishedFolder.Data, manager.DataChanged);
            manager.Run(manager.updateIssues());
        }
        lists.Listen(Adjusted, AdjustEvents);
        return true;
    }

    /// <summary>Merges everything that is published into a new working copy, as a new player's game would, to check it. Problems are logged.</summary>
    /// <param name="texts">The prefix of the texts to return.</param>
    public static async Task<WholeContent> TryOut(IPublisher publisher, string texts)
    {
        var world = World.Current;
        var (files, today) = (new ContentFiles(world.Options.DataFolder, world.Log), GameSaveManager.TimeNow());
        var arrivals = new List<Arrival>();
        foreach (var list in (string[])[PublishedFolder.Data, PublishedFolder.Specials, PublishedFolder.Months])
            arrivals.AddRange(Read(list, await publisher.News(list, world.Outside) ?? new Dictionary<string, string>()));
        using var copy = files.OpenWorkingCopy(App.version, today, false, out _) ?? throw new IOException("There is no content to begin with.");
        using var desk = new PublishedContent(publisher, files, world);
        foreach (var arrival in arrivals)
            if (await desk.Fetch(arrival) == Outcome.Waits)
                await desk.Merge(arrival, new EventsInPlay(today, []), [], null);
        return new(
            [.. Rows("SELECT ID FROM Events", static row => row.GetInt32(0))],
            [.. Rows("SELECT IssueID FROM Issue", static row => row.GetInt32(0))],
            [.. arrivals.Select(static arrival => arrival.File.Filename)],
            Rows("SELECT key, data FROM Config_text WHERE instr(key, ?) = 1 AND data IS NOT NULL", static row => (row.GetString(0), row.GetString(1)), texts)
        );

        List<T> Rows<T>(string statement, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
        {
            using var command = copy.Prepare(statement, values);
            using var reader = command.ExecuteReader();
            var rows = new List<T>();
            while (reader.Read())
                rows.Add(read(reader));
            return rows;
        }
    }

    /// <summary>What a new player's game would contain.</summary>
    /// <param name="Files">The names of the published databases that it knows of.</param>
    /// <param name="Texts">The requested texts with their keys.</param>
    public sealed record WholeContent(HashSet<int> Events, HashSet<int> Issues, HashSet<string> Files, List<(string Key, string Text)> Texts);

    /// <summary>Prints the months that are due, on this computer.</summary>
    public static void KeepUp()
    {
        if (Settings.Game_PrintsMonths.Value)
            HomePress.Value?.KeepUp(GameSaveManager.TimeNow());
    }

    private void MonthsChanged(IReadOnlyDictionary<string, string> documents) =>
        months = [.. Read(PublishedFolder.Months, documents).OrderByDescending(static arrival => arrival.Month)];

    private void SpecialsChanged(IReadOnlyDictionary<string, string> documents) =>
        specials = [
            .. Read(PublishedFolder.Specials, documents)
                .OrderBy(static arrival => arrival.File.Place.Number)
                .ThenBy(static arrival => arrival.File.Place.Name, StringComparer.OrdinalIgnoreCase),
        ];

    private void DataChanged(IReadOnlyDictionary<string, string> documents) => data = [.. Read(PublishedFolder.Data, documents)];

    /// <summary>Passes on the publisher's changes to existing events.</summary>
    private static void AdjustEvents(IReadOnlyDictionary<string, string> documents)
    {
        foreach (var (name, text) in documents)
            if (ReadEvent(name) is { } id)
                EventAdjusted.Raise((id, text));
    }

    /// <summary>Parses the event id that names a change; null, and a line in the log, if it isn't a number.</summary>
    public static int? ReadEvent(string name)
    {
        if (int.TryParse(name, out var id))
            return id;
        World.Log.WarnOnce($"The change {name} belongs to no event: an event's number has to be its name.");
        return null;
    }

    /// <summary>Parses the entries of a list. A document with a mistake is skipped and logged.</summary>
    private static IEnumerable<Arrival> Read(string list, IReadOnlyDictionary<string, string> documents)
    {
        var arrivals = new List<Arrival>();
        foreach (var (name, text) in documents)
        {
            try
            {
                DateTime.TryParseExact(name[..Math.Min(name.Length, 6)], "yyyyMM", null, default, out var month);
                foreach (var file in JsonSerializer.Deserialize<PublishedFile[]>(text) ?? [])
                {
                    if (
                        IsPlainName(file.Filename)
                        && (string.IsNullOrEmpty(file.CoverFilename) || IsPlainName(file.CoverFilename))
                        && (list == PublishedFolder.Data) == (file.dbID == 0)
                    )
                        arrivals.Add(new Arrival(file, month));
                    else
                        World.Log.WarnOnce($"The entry {list}/{name} names no file that could be taken in.");
                }
            }
            catch (Exception exception) when (exception is JsonException or NullReferenceException)
            {
                World.Log.WarnOnce($"The entry {list}/{name} can't be read: it is to be a list of files, in JSON. {HandwrittenJson.Describe(exception)}");
            }
        }
        return arrivals;
    }

    /// <summary>Whether this is a plain file name on every system, and can't lead into another folder.</summary>
    private static bool IsPlainName(string name) => name.Length > 0 && name.Trim('.', ' ').Length > 0 && name.IndexOfAny(['/', '\\', ':', '\0']) < 0;

    private IEnumerator updateIssues()
    {
        while (true)
        {
            if (Next() is { } arrival)
                yield return Run(Take(arrival));
            else
            {
                AskForPages();
                yield return Wait.Seconds(Breath);
            }
        }
    }

    /// <summary>Picks the next file: data files first, then special issues and months in turn.</summary>
    private Arrival? Next()
    {
        if (data.Find(IsReady) is { } file)
            return file;
        var (special, month) = (specials.Find(IsReady), months.Find(IsReady));
        if (special is null || month is null)
            return special ?? month;
        return specialWasLast && (GameSaveManager.TimeNow() - month.Month).TotalDays <= OldMonth ? month : special;
    }

    /// <summary>If the player has left the game alone, asks for the pages to be closed for which there is a new print.
    /// One that has failed before doesn't count, as it may fail again.</summary>
    private void AskForPages()
    {
        if (PlayerActivity.Current.Rest < LongestAway)
            return;
        foreach (var arrival in specials.Concat(months))
            if (arrival is { IsWaiting: true, RestsUntil: 0 } && Content.FindBegun(arrival.File.dbID).All(arrival.Puzzles.Contains))
                IssueWaits.Raise(arrival.File.dbID);
    }

    private static bool IsReady(Arrival arrival) =>
        Clock.Now >= arrival.RestsUntil
        && LocalTime(arrival.File.GoLiveDate) <= GameSaveManager.TimeNow()
        && (!arrival.IsWaiting || PlayerActivity.Current.CanUpdateIssue(arrival.File.dbID));

    private static DateTime LocalTime(DateTime date) => date.Kind == DateTimeKind.Utc && date > DateTime.MinValue ? date.ToLocalTime() : date;

    private List<Arrival> QueueOf(Arrival arrival) =>
        !arrival.IsIssue ? data
        : months.Contains(arrival) ? months
        : specials;

    private IEnumerator Take(Arrival arrival)
    {
        var (file, queue, desk) = (arrival.File, QueueOf(arrival), Desk.Value!);
        specialWasLast = queue == specials;
        if (!(arrival.IsIssue ? Content.DoesRemoteIssueNeedUpdating(file) : Content.DoesDataFileNeedUpdating(file)))
        {
            queue.Remove(arrival);
            desk.Remove(arrival);
            yield break;
        }
        if (!PuzzleDataManager.CanRead(file))
        {
            queue.Remove(arrival);
            World.Log.WarnOnce($"{file.Filename} is for version {file.MinGameVersion} of the game, and this is {App.version}.");
            yield break;
        }
        var outcome = Outcome.Waits;
        if (!arrival.IsWaiting)
        {
            var fetching = desk.Fetch(arrival);
            yield return fetching;
            outcome = fetching.Result;
        }
        if (outcome == Outcome.Waits)
        {
            var begun = Content.FindBegun(file.dbID);
            var merging = desk.Merge(arrival, PuzzleDataManager.EventsInPlay(), begun, (puzzles, commit) =>
                Content.Decide(file.dbID, arrival.Puzzles = puzzles, begun, commit)
            );
            yield return merging;
            outcome = merging.Result;
        }
        if (arrival.IsWaiting = outcome == Outcome.Waits)
            yield break;
        desk.Remove(arrival);
        queue.Remove(arrival);
        if (outcome == Outcome.NotNow)
        {
            // Let the other files go first.
            arrival.Failed(Clock.Now);
            queue.Add(arrival);
            yield break;
        }
        World.Log.Info(outcome == Outcome.Kept ? $"{file.Title} stays as the player has begun it." : $"{file.Filename} was taken in.");
        if (!arrival.IsIssue)
            Content.TakeInSettings();
        IssueWaits.Raise(null);
        yield return Wait.Seconds(Breath);
    }
}
