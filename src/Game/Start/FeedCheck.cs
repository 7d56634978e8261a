using Gridwise.Platform.Folder;
using Gridwise.Press.Publishing;

namespace Gridwise.Start;

/// <summary>Checks a publisher's feed and reports everything that games can't use. It reads each list with the same code as the game, so that the results are the same.</summary>
internal static class FeedCheck
{
    private const double Frame = 1.0 / 60;

    private const string Tournaments = "Tournaments/";

    private static readonly string[] Pictures = [".jpg", ".jpeg", ".png"];

    private static readonly Func<Feed, IReadOnlyDictionary<string, string>, Task> Letters = Read(static documents => Notices.ReadLetters(documents));

    /// <summary>All lists that games follow, with the function that reads each.</summary>
    private static readonly Dictionary<string, Func<Feed, IReadOnlyDictionary<string, string>, Task>> Lists = new()
    {
        // These files have already been checked.
        [PublishedFolder.Months] = Read(static _ => { }),
        [PublishedFolder.Specials] = Read(static _ => { }),
        [PublishedFolder.Data] = Read(static _ => { }),
        [RemotePuzzleContent_Manager.Adjusted] = LookAtEvents,
        [Notices.NoticesList + "all"] = Letters,
        [Notices.NoticesList + "windows"] = Letters,
        [Notices.NoticesList + "macos"] = Letters,
        [Notices.NoticesList + "linux"] = Letters,
        [Notices.RevokedList] = Read(static documents => Notices.ReadRevoked(documents)),
        [Firebase_Database.Testers] = ReadEach(static (name, text) => Firebase_Database.ReadTester(name, text)),
        [CONFIGPU.HostedList] = ReadEach(CONFIGPU.Check),
        [Firebase_RemoteConfig.List] = Read(Firebase_RemoteConfig.Check),
        [PublishedAdverts.List] = LookAtAdverts,
        [TapjoyAssistant.List] = Read(static documents => TapjoyAssistant.Read(documents)),
        [MoreGamesAssistant.List] = ReadOnly(MoreGamesAssistant.List, static text => MoreGamesAssistant.Read(text)),
        [PrivacyFlow.List] = ReadOnly(PrivacyFlow.Document, static text => PrivacyConfig.Read(text)),
    };

    public static bool Follows(string list) => Lists.ContainsKey(list) || list.StartsWith(Tournaments, StringComparison.Ordinal);

    /// <returns>Whether the feed has no errors.</returns>
    public static bool Run(string folder, TextWriter output)
    {
        if (!Directory.Exists(folder)) throw new ArgumentException($"There is no folder {folder}.");
        using var passing = new TemporaryFolder();
        GameScenes.Register();
        using var world = new World(new WorldOptions { DataFolder = passing.Path, Headless = true });
        var faults = 0;
        world.Log.Warned += text =>
        {
            Interlocked.Increment(ref faults);
            output.WriteLine(text);
        };
        FindStrangers(folder, world.Log);
        var looking = LookAtLists(new FolderPublisher(folder));
        while (!looking.IsCompleted) world.Frame(Frame);
        looking.GetAwaiter().GetResult();
        output.WriteLine(faults == 0 ? "Games can use all of it." : faults == 1 ? "There is one mistake." : $"There are {faults} mistakes.");
        return faults == 0;
    }

    private static async Task LookAtLists(FolderPublisher publisher)
    {
        var feed = new Feed(publisher, await RemotePuzzleContent_Manager.TryOut(publisher));
        foreach (var (list, read) in Lists)
        {
            if (await publisher.News(list, World.Current.Outside) is not { } documents) continue;
            Firebase_Database.TellOfForeignLetters(list, documents);
            await read(feed, documents);
        }
    }

    /// <summary>Reports files that no game reads.</summary>
    private static void FindStrangers(string folder, Log log)
    {
        foreach (var path in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(folder, file).Replace('\\', '/')).Order(StringComparer.Ordinal))
        {
            // Ignore temporary files of the press and of editors.
            if (path.Split('/').Any(static word => word[0] == '.') || path.EndsWith(".next", StringComparison.Ordinal)) continue;
            var (list, ending) = (Path.GetDirectoryName(path)!.Replace('\\', '/'), Path.GetExtension(path));
            var isRead = ending == ".json" ? Follows(list) : ending == ".db" ? list == PublishedFolder.Files
                : Pictures.Contains(ending) && list is PublishedAdverts.List or MoreGamesAssistant.List or PublishedFolder.Covers;
            if (isRead) continue;
            log.Warn($"No game reads {path}. {(Follows(list) ? "Its name has to end in .json." : Lists.Keys.FirstOrDefault(known => Plain(known) == Plain(list)) is { } meant ? $"Is it meant for {meant}?" : "There is no such list.")}");
        }

        static string Plain(string name) => string.Concat(name.Where(char.IsAsciiLetter)).ToLowerInvariant();
    }

    private static Task LookAtEvents(Feed feed, IReadOnlyDictionary<string, string> changes)
    {
        foreach (var (name, text) in changes)
            if (RemotePuzzleContent_Manager.ReadEvent(name) is { } id && PuzzleEvents.ReadAdjustment(id, text) is not null && !feed.Events.Contains(id)) PuzzleEvents.TellOfMissing(id);
        return Task.CompletedTask;
    }

    private static async Task LookAtAdverts(Feed feed, IReadOnlyDictionary<string, string> documents)
    {
        foreach (var (name, text) in documents)
        {
            var advert = PublishedAdvert.Read(name, text, out var fault);
            PublishedAdverts.LogFault(name, advert, fault);
            if (advert is { Issue: 0 }) (await AdvertSource.FindPicture(feed.Publisher, name, 1, 1))?.Dispose();
        }
    }

    private static Func<Feed, IReadOnlyDictionary<string, string>, Task> Read(Action<IReadOnlyDictionary<string, string>> read) => (_, documents) =>
    {
        read(documents);
        return Task.CompletedTask;
    };

    private static Func<Feed, IReadOnlyDictionary<string, string>, Task> ReadEach(Action<string, string> read) => Read(documents =>
    {
        foreach (var (name, text) in documents) read(name, text);
    });

    /// <summary>Reads a list of which games use only one document.</summary>
    private static Func<Feed, IReadOnlyDictionary<string, string>, Task> ReadOnly(string document, Action<string> read) => ReadEach((name, text) =>
    {
        if (name == document) read(text);
        else World.Current.Log.Warn($"No game reads {name}.json beside {document}.json.");
    });

    /// <param name="Events">The ids of all events, including new ones in this feed.</param>
    private sealed record Feed(FolderPublisher Publisher, IReadOnlySet<int> Events);
}
