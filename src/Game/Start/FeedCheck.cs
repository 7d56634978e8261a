using System.Diagnostics;
using System.Text;
using System.Text.Json;
using Gridwise.Platform.Folder;
using Gridwise.Press;
using Gridwise.Press.Publishing;

namespace Gridwise.Start;

/// <summary>Checks a publisher's feed and reports everything that games can't use.
/// It reads each list with the same code as the game, so that the results are the same.</summary>
internal static class FeedCheck
{
    private const string Tournaments = "Tournaments/";

    private static readonly string[] Pictures = [".jpg", ".jpeg", ".png"];

    /// <summary>All lists that games follow, with the function that reads each.</summary>
    private static readonly Dictionary<string, Func<Feed, IReadOnlyDictionary<string, string>, Task>> Lists = new()
    {
        // These files have already been checked.
        [PublishedFolder.Months] = Read(static _ => { }),
        [PublishedFolder.Specials] = Read(static _ => { }),
        [PublishedFolder.Data] = Read(static _ => { }),
        [RemotePuzzleContent_Manager.Adjusted] = LookAtEvents,
        [Notices.NoticesList + "all"] = LookAtNotices,
        [Notices.NoticesList + "windows"] = LookAtNotices,
        [Notices.NoticesList + "macos"] = LookAtNotices,
        [Notices.NoticesList + "linux"] = LookAtNotices,
        [Notices.RevokedList] = Read(static documents => Notices.ReadRevoked(documents)),
        [Firebase_Database.Testers] = ReadEach(static (name, text) => Firebase_Database.ReadTester(name, text)),
        [CONFIGPU.HostedList] = ReadEach(CONFIGPU.Check),
        [Firebase_RemoteConfig.List] = Read(Firebase_RemoteConfig.Check),
        [PublishedAdverts.List] = LookAtAdverts,
        [TapjoyAssistant.List] = Read(static documents => TapjoyAssistant.Read(documents)),
        [MoreGamesAssistant.List] = LookAtGames,
        [PrivacyFlow.List] = Read(static documents => ReadOnly(documents, PrivacyFlow.Document, PrivacyConfig.Read)),
        // Games don't follow this one, but can load its file from the server.
        ["config"] = Read(static documents => ReadOnly(documents, "google", static text => AWSConfig.Check(text, App.version))),
    };

    public static bool Follows(string list) => Lists.ContainsKey(list) || list.StartsWith(Tournaments, StringComparison.Ordinal);

    /// <returns>Whether the feed has no errors.</returns>
    public static bool Run(string folder, TextWriter output)
    {
        if (!Directory.Exists(folder))
            throw new ArgumentException($"There is no folder {folder}.");
        using var passing = new TemporaryFolder();
        GameScenes.Register();
        using var world = new World(new WorldOptions { DataFolder = passing.Path, Headless = true });
        var faults = 0;
        world.Log.Warned += text =>
        {
            Interlocked.Increment(ref faults);
            output.WriteLine(text);
        };
        var looking = LookAtLists(folder);
        // With longer frames, the clock would run ahead by hours, and events of the next days would count as past.
        for (var clock = Stopwatch.StartNew(); !looking.IsCompleted; )
        {
            var passed = clock.Elapsed;
            clock.Restart();
            world.Frame(passed.TotalSeconds);
        }
        looking.GetAwaiter().GetResult();
        output.WriteLine(
            faults == 0 ? "Games can use all of it."
            : faults == 1 ? "There is one mistake."
            : $"There are {faults} mistakes."
        );
        return faults == 0;
    }

    private static async Task LookAtLists(string folder)
    {
        var publisher = new FolderPublisher(folder, World.Current.Log.WarnOnce);
        var feed = new Feed(publisher, await RemotePuzzleContent_Manager.TryOut(publisher, Gifts.Published));
        FindStrangers(folder, feed.Content.Files, World.Current.Log);
        foreach (var (gift, cards) in feed.Content.Texts)
            Gifts.ReadCards(gift, cards);
        foreach (var (list, read) in Lists)
        {
            if (await publisher.News(list, World.Current.Outside) is not { } documents)
                continue;
            Firebase_Database.TellOfForeignLetters(list, documents);
            foreach (var (name, text) in documents)
                FindBoxes($"{list}/{name}", text);
            await read(feed, documents);
        }
    }

    /// <summary>Reports files that no game reads.</summary>
    /// <param name="known">The databases that have an entry.</param>
    private static void FindStrangers(string folder, IReadOnlySet<string> known, Log log)
    {
        foreach (
            var path in Directory
                .EnumerateFiles(folder, "*", SearchOption.AllDirectories)
                .Select(file => Path.GetRelativePath(folder, file).Replace('\\', '/'))
                .Order(StringComparer.Ordinal)
        )
        {
            // Ignore temporary files of the press and of editors.
            if (path.Split('/').Any(static word => word[0] == '.') || path.EndsWith(".next", StringComparison.Ordinal))
                continue;
            if (FindReason(path, known, new FileInfo(Path.Combine(folder, path)).Length == 0) is { } reason)
                log.Warn($"No game reads {path}. {reason}");
        }
    }

    /// <summary>Why no game reads a file; null if games do.</summary>
    private static string? FindReason(string path, IReadOnlySet<string> known, bool isEmpty)
    {
        var (list, ending) = (Path.GetDirectoryName(path)!.Replace('\\', '/'), Path.GetExtension(path));
        var needed =
            list == PublishedFolder.Files && ending == ".db" ? ending
            : list is PublishedAdverts.List or MoreGamesAssistant.List or PublishedFolder.Covers && Pictures.Contains(ending.ToLowerInvariant())
                ? ending.ToLowerInvariant()
            : Follows(list) ? ".json"
            : null;
        if (needed == ".db" && !known.Contains(Path.GetFileName(path)))
            return "Publish it with the press, or delete it if a newer file has replaced it.";
        if (needed is not null)
            return ending != needed ? $"Its name has to end in {needed}."
                : isEmpty ? "It is empty."
                : null;
        return Lists.Keys.FirstOrDefault(known => Plain(known) == Plain(list)) is { } meant ? $"Is it meant for {meant}?" : "There is no such list.";

        static string Plain(string name) => string.Concat(name.Where(char.IsAsciiLetter)).ToLowerInvariant();
    }

    /// <summary>Reports a character that players would see as an empty box.</summary>
    private static void FindBoxes(string path, string text)
    {
        var reader = new Utf8JsonReader(Encoding.UTF8.GetBytes(text.Replace("\uFFFD", "", StringComparison.Ordinal)));
        try
        {
            while (reader.Read())
            {
                if (reader.TokenType != JsonTokenType.String || Text.FindMissing(reader.GetString()!) is not { } letter)
                    continue;
                World.Current.Log.Warn($"Players can't see the character {letter} (U+{letter.Value:X4}) in {path}: no font has it.");
                return;
            }
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            // Whoever reads the document tells of that.
        }
    }

    private static Task LookAtEvents(Feed feed, IReadOnlyDictionary<string, string> changes)
    {
        foreach (var (name, text) in changes)
            if (RemotePuzzleContent_Manager.ReadEvent(name) is { } id && PuzzleEvents.ReadAdjustment(id, text) is not null)
                feed.ExpectEvent(id, "a change");
        return Task.CompletedTask;
    }

    private static Task LookAtNotices(Feed feed, IReadOnlyDictionary<string, string> documents)
    {
        foreach (var notice in Notices.ReadLetters(documents))
            feed.ExpectEvents(notice.content?.button?.Action, $"the notice {notice.ID}");
        return Task.CompletedTask;
    }

    private static async Task LookAtAdverts(Feed feed, IReadOnlyDictionary<string, string> documents)
    {
        foreach (var (name, text) in documents)
        {
            var advert = PublishedAdvert.Read(name, text, out var fault);
            PublishedAdverts.LogFault(name, advert, fault);
            if (advert is null)
                continue;
            feed.ExpectEvents(advert.Action, $"the advert {name}");
            if (advert.Issue == 0)
                (await AdvertSource.FindPicture(feed.Publisher, name, 1, 1))?.Dispose();
            // Games print the coming months by themselves.
            else if (!feed.Content.Issues.Contains(advert.Issue) && !IssueNumber.IsMonth(advert.Issue))
                PublishedAdverts.LogFault(name, null, $"There is no issue {advert.Issue}.");
        }
    }

    private static async Task LookAtGames(Feed feed, IReadOnlyDictionary<string, string> documents)
    {
        foreach (var icon in ReadOnly(documents, MoreGamesAssistant.List, MoreGamesAssistant.Read)?.Games.Select(static game => game.Icon) ?? [])
            (await PublishedPicture.Fetch(feed.Publisher, $"The icon {icon} of another game", [$"{MoreGamesAssistant.List}/{icon}"], 1, 1))?.Dispose();
    }

    private static Func<Feed, IReadOnlyDictionary<string, string>, Task> Read(Action<IReadOnlyDictionary<string, string>> read) =>
        (_, documents) =>
        {
            read(documents);
            return Task.CompletedTask;
        };

    private static Func<Feed, IReadOnlyDictionary<string, string>, Task> ReadEach(Action<string, string> read) =>
        Read(documents =>
        {
            foreach (var (name, text) in documents)
                read(name, text);
        });

    /// <summary>Reads a list of which games use only one document.</summary>
    private static T? ReadOnly<T>(IReadOnlyDictionary<string, string> documents, string document, Func<string, T?> read)
        where T : class
    {
        foreach (var name in documents.Keys)
            if (name != document)
                World.Current.Log.Warn($"No game reads {name}.json beside {document}.json.");
        return documents.TryGetValue(document, out var text) ? read(text) : null;
    }

    /// <param name="Content">What the games will contain, with this feed.</param>
    private sealed record Feed(FolderPublisher Publisher, RemotePuzzleContent_Manager.WholeContent Content)
    {
        /// <summary>Reports an event that doesn't exist.</summary>
        public void ExpectEvent(int eventID, string what)
        {
            if (!Content.Events.Contains(eventID))
                PuzzleEvents.TellOfMissing(eventID, what);
        }

        /// <summary>The same for all events that a button opens.</summary>
        public void ExpectEvents(string? action, string what)
        {
            foreach (var id in Actions.EventsIn(action))
                ExpectEvent(id, what);
        }
    }
}
