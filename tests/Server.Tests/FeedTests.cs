using System.Net;
using Gridwise.Platform;
using Gridwise.Platform.Folder;
using Gridwise.Platform.Server;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Server.Tests;

public sealed class FeedTests
{
    [Fact]
    public async Task What_is_published_on_the_servers_disk_reaches_a_game_that_asks_again()
    {
        await using var server = await TestServer.Start();
        var publisher = new ServerPublisher(server.NewGame()) { Interval = TimeSpan.Zero };
        Assert.Null(await News());
        Publish("notices/device_all/a.json", "{\"ID\":1}");
        Publish("notices/device_all/broken.json", "{");
        Publish("notices/device_all/a.json.next", "half");
        Assert.Equal(new Dictionary<string, string> { ["a"] = "{\"ID\":1}", ["broken"] = "{" }, await News());
        Assert.Null(await News());
        Publish("Values/price.json", "5");
        Assert.Null(await News());
        File.Delete(Path.Combine(server.Feed, "notices/device_all/broken.json"));
        Assert.Equal(["a"], (await News())!.Keys);
        Directory.Delete(Path.Combine(server.Feed, "notices"), true);
        Assert.Empty((await News())!);

        var (name, copy) = (Path.Combine("PuzzleData", "Jungle & Co #4.db"), Path.Combine(server.Folder, "copy.db"));
        Assert.Equal("", await publisher.StateOf(name, default));
        Assert.False(await publisher.Fetch(name, copy, default));
        Publish(name, "puzzles");
        var state = await publisher.StateOf(name, default);
        Assert.True(await publisher.Fetch(name, copy, default));
        Assert.Equal("puzzles", File.ReadAllText(copy));
        Publish(name, "other puzzles");
        Assert.NotEqual(state, await publisher.StateOf(name, default));

        Task<IReadOnlyDictionary<string, string>?> News()
        {
            // The server checks its folder once a second.
            server.Clock.Pass(TimeSpan.FromSeconds(2));
            return publisher.News("notices/device_all", default);
        }

        void Publish(string file, string text)
        {
            var path = Path.Combine(server.Feed, file);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, text);
        }
    }

    /// <summary>An editor empties a file before rewriting it, and a game may read it in between.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public async Task A_document_that_is_being_saved_anew_is_not_withdrawn(bool throughServer)
    {
        await using var server = await TestServer.Start();
        IPublisher publisher = throughServer ? new ServerPublisher(server.NewGame()) { Interval = TimeSpan.Zero } : new FolderPublisher(server.Feed);
        Assert.Equal("a 1", await Publish("a", "1"));
        Assert.Null(await Publish("a", ""));
        Assert.Equal("a 1, b 2", await Publish("b", "2"));
        Assert.Equal("a 3, b 2", await Publish("a", "3"));
        Assert.Null(await Publish("new", ""));

        async Task<string?> Publish(string name, string text)
        {
            File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(server.Feed, "Values")).FullName, name + ".json"), text);
            // The server checks its folder once a second.
            server.Clock.Pass(TimeSpan.FromSeconds(2));
            return await publisher.News("Values", default) is { } news
                ? string.Join(", ", news.OrderBy(static document => document.Key).Select(static document => $"{document.Key} {document.Value}"))
                : null;
        }
    }

    /// <summary>A publisher's upload can take away the server's right to read a folder. Its prices and notices stay until it is readable again.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public async Task A_folder_that_can_no_longer_be_read_is_not_withdrawn(bool throughServer)
    {
        if (OperatingSystem.IsWindows())
            return;
        Assert.SkipWhen(Environment.IsPrivilegedProcess, "An administrator can read every folder.");
        await using var server = await TestServer.Start();
        var values = Directory.CreateDirectory(Path.Combine(server.Feed, "Values"));
        File.WriteAllText(Path.Combine(values.FullName, "price.json"), "5");
        IPublisher publisher = throughServer ? new ServerPublisher(server.NewGame()) { Interval = TimeSpan.Zero } : new FolderPublisher(server.Feed);
        Assert.NotNull(await publisher.News("Values", default));
        var mode = values.UnixFileMode;
        values.UnixFileMode = UnixFileMode.None;
        server.Clock.Pass(TimeSpan.FromSeconds(2));
        var news = await publisher.News("Values", default);
        values.UnixFileMode = mode;
        Assert.Null(news);
    }

    /// <summary>Whatever else is in a list, the other documents still reach the games.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public async Task A_file_that_is_too_large_endless_or_there_twice_stops_no_others(bool throughServer)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "It has no such files.");
        await using var server = await TestServer.Start();
        var values = Directory.CreateDirectory(Path.Combine(server.Feed, "Values")).FullName;
        foreach (var (name, text) in new[] { ("price.JSON", "4"), ("price.json", "5"), ("50% off.json", "6") })
            File.WriteAllText(Path.Combine(values, name), text);
        File.CreateSymbolicLink(Path.Combine(values, "endless.json"), "/dev/zero");
        using (var large = File.Create(Path.Combine(values, "large.json")))
            large.SetLength(1L << 30);
        IPublisher publisher = throughServer ? new ServerPublisher(server.NewGame()) { Interval = TimeSpan.Zero } : new FolderPublisher(server.Feed);

        Assert.Equal(new Dictionary<string, string> { ["price"] = "5", ["50% off"] = "6" }, await publisher.News("Values", default));
        var copy = Path.Combine(server.Folder, "copy");
        Assert.True(await publisher.Fetch("Values/50% off.json", copy, default));
        Assert.Equal("6", File.ReadAllText(copy));
        Assert.False(await publisher.Fetch("Values/large.json", copy, default));
        await publisher.Fetch("Values/endless.json", copy, default);
        Assert.InRange(new FileInfo(copy).Length, 0, 1);
    }

    /// <summary>On a full disk, each further attempt would otherwise leave a piece that takes the room for the save.</summary>
    [Fact]
    public async Task A_file_that_can_only_be_copied_in_part_leaves_nothing_behind()
    {
        // Its length is known, but reading it fails.
        const string broken = "/sys/class/net/lo/speed";
        Assert.SkipUnless(File.Exists(broken), "There is no such file.");
        var folder = Directory.CreateTempSubdirectory("gridwise-feed").FullName;
        File.CreateSymbolicLink(Path.Combine(folder, "a.png"), broken);
        Assert.False(await new FolderPublisher(folder).Fetch("a.png", Path.Combine(folder, "copy"), default));
        Assert.False(File.Exists(Path.Combine(folder, "copy")));
        Directory.Delete(folder, true);
    }

    [Theory]
    [InlineData("files/../server.db")]
    [InlineData("files/%2e%2e/server.db")]
    [InlineData("files/..%2fserver.db")]
    [InlineData("files/a/..%5c..%5cserver.db")]
    [InlineData("files//etc/passwd")]
    public async Task Nothing_but_the_feed_is_given_out(string path)
    {
        await using var server = await TestServer.Start();
        using var client = new HttpClient();
        var options = new UriCreationOptions { DangerousDisablePathAndQueryCanonicalization = true };
        Assert.True(Uri.TryCreate($"{server.Address}/{path}", options, out var address));
        Assert.Equal(HttpStatusCode.NotFound, (await client.GetAsync(address)).StatusCode);
    }
}
