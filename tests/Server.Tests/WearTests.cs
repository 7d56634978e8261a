using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Server.Commands;
using Gridwise.Server.Running;
using Gridwise.Server.Tests.Stage;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;
using Npgsql;

namespace Gridwise.Server.Tests;

/// <summary>Whatever one player does, the others must be able to play on.</summary>
public sealed class WearTests(PostgresCluster postgres)
{
    private static readonly TimeSpan Soon = TimeSpan.FromSeconds(15);

    [Fact]
    public async Task Who_sends_and_reads_slowly_holds_up_nobody_at_the_same_address()
    {
        await using var server = await TestServer.Start();
        var (neighbour, text) = (await server.NewPlayer("ben"), new string('x', 900_000));
        var slow = await server.NewPlayer();
        for (var part = 0; part < 10; part++)
            await slow.Write([new($"Devices/desk/{part}", text, 1)], default);
        var callers = new List<Socket>();
        for (var call = 0; call < 30; call++)
            callers.Add(
                await Ask(
                    server,
                    (call % 3) switch
                    {
                        0 => "GET /documents HTTP/1.1",
                        1 => "POST /documents HTTP/1.1\r\nContent-Type: application/json\r\nContent-Length: 1000000",
                        _ => "POST /measurements HTTP/1.1\r\nContent-Type: application/json\r\nContent-Length: 1000",
                    }
                )
            );

        await neighbour.Write([new("Devices/lap/1", text, 1)], default).WaitAsync(Soon);
        Assert.Single((await neighbour.Read(0, default).WaitAsync(Soon))!.Documents);
        await neighbour.Send([new(DateTime.UtcNow, "hub", JsonElement.Parse("{}"))], default).WaitAsync(Soon);
        foreach (var caller in callers)
            caller.Dispose();
    }

    /// <summary>Replies that wait for slow connections are stored on disk, up to a limit.</summary>
    [Fact]
    public async Task When_there_is_no_room_left_the_slowest_reader_goes()
    {
        await using var server = await TestServer.Start();
        server.Services.GetRequiredService<Spool>().Room = 12 << 20;
        var game = await server.NewPlayer();
        for (var part = 0; part < 10; part++)
            await game.Write([new($"Devices/desk/{part}", new string('x', 900_000), 1)], default);

        using var first = await Ask(server, "GET /documents HTTP/1.1\r\nConnection: close");
        await first.ReceiveAsync(new byte[1]);
        using var second = await Ask(server, "GET /documents HTTP/1.1\r\nConnection: close");

        Assert.InRange(await ReadAll(second), 9_000_000, 10_000_000);
        Assert.InRange(await ReadAll(first), 0, 9_000_000);
    }

    /// <summary>A packed kilobyte of analytics can take many megabytes of memory while it is read. If all were read at once, a single player
    /// could stop the server. Nor must those that wait use up the room for a neighbour's save.</summary>
    [Fact]
    public async Task Analytics_wait_for_long_work()
    {
        await using var server = await TestServer.Start();
        var (game, neighbour, spool) = (await server.NewPlayer(), await server.NewPlayer("ben"), server.Services.GetRequiredService<Spool>());
        spool.Room = 4 << 20;
        var work = await spool.Begin(24 << 20, default);
        var saving = neighbour.Write(
            [.. Enumerable.Range(0, 2).Select(static part => new Document($"Devices/lap/{part}", new string('x', 900_000), 1))],
            default
        );
        var text = JsonSerializer.SerializeToElement(new { text = new string('x', 450) });
        var batch = Enumerable.Range(0, Measurement.MostAtOnce).Select(second => new Measurement(DateTime.UnixEpoch.AddSeconds(second), "hub", text)).ToList();
        var sending = Enumerable.Range(0, 20).Select(_ => game.Send(batch, default)).ToList();
        await Assert.ThrowsAsync<TimeoutException>(() => Task.WhenAny(sending).WaitAsync(TimeSpan.FromSeconds(1)));
        work!.Dispose();
        await Task.WhenAll([saving, .. sending]).WaitAsync(Soon);
    }

    /// <summary>While a save of a megabyte is written, it takes several in memory. A stranger with many accounts could send hundreds at once.
    /// They arrive packed, and only take up little room until it is their turn.</summary>
    [Fact]
    public async Task Saves_wait_for_long_work()
    {
        await using var server = await TestServer.Start();
        var (game, spool) = (await server.NewPlayer(), server.Services.GetRequiredService<Spool>());
        spool.Room = 1 << 20;
        var work = await spool.Begin(24 << 20, default);
        var saving = Enumerable.Range(0, 4).Select(part => game.Write([new($"Devices/lap/{part}", new string('x', 900_000), 1)], default)).ToList();
        await Assert.ThrowsAsync<TimeoutException>(() => Task.WhenAny(saving).WaitAsync(TimeSpan.FromSeconds(1)));
        work!.Dispose();
        await Task.WhenAll(saving).WaitAsync(Soon);
    }

    [Fact]
    public async Task A_class_that_registers_does_not_hold_up_a_player_elsewhere()
    {
        await using var server = await TestServer.Start();
        var school = Enumerable.Range(0, 100).Select(pupil => Register("192.0.2.1", $"pupil{pupil}")).ToList();
        await await Task.WhenAny(school);
        await Register("192.0.2.2", "ben");
        Assert.InRange(school.Count(static pupil => pupil.IsCompleted), 1, 50);
        await Task.WhenAll(school);

        async Task Register(string address, string name)
        {
            using var caller = new HttpClient { DefaultRequestHeaders = { { "X-Forwarded-For", address }, { "X-Forwarded-Proto", "https" } } };
            using var answer = await caller.PostAsJsonAsync(
                $"{server.Address}/accounts/register",
                new
                {
                    Email = $"{name}@example.org",
                    Password = "secret1",
                    Name = name,
                }
            );
            answer.EnsureSuccessStatusCode();
        }
    }

    /// <summary>The limit for an address counts connections. With HTTP/2, each could hold a hundred requests, and a single player could fill the memory.</summary>
    [Fact]
    public async Task A_connection_carries_one_request_at_a_time()
    {
        await using var server = await TestServer.Start("--Urls", "https://127.0.0.1:0");
        using var handler = new SocketsHttpHandler { SslOptions = { RemoteCertificateValidationCallback = static (_, _, _, _) => true } };
        using var browser = new HttpClient(handler) { DefaultRequestVersion = HttpVersion.Version20 };
        using var reply = await browser.GetAsync(new Uri(new Uri(server.Address), "/accounts/offers"));
        Assert.Equal((HttpStatusCode.OK, HttpVersion.Version11), (reply.StatusCode, reply.Version));
    }

    /// <summary>Another server may be busy writing a long save for the same player.</summary>
    [Fact]
    public async Task Nobody_waits_because_another_player_is_being_written_for()
    {
        var database = postgres.NewDatabase();
        await using var server = await TestServer.Start("--Database", database);
        var (game, ben) = (await server.NewPlayer(), await server.NewPlayer("ben"));
        foreach (var player in new[] { game, ben })
            await player.Write([new("Devices/desk/1", "text", 1)], default);
        await using var other = new NpgsqlConnection(database);
        await other.OpenAsync();
        await using var change = await other.BeginTransactionAsync();
        await using (var locking = new NpgsqlCommand("SELECT FROM \"Players\" WHERE \"Name\"='anna' FOR UPDATE", other))
            await locking.ExecuteNonQueryAsync();

        var waiting = Enumerable.Range(2, 5).Select(written => game.Write([new("Devices/desk/1", $"{written}", written)], default)).ToList();
        for (var written = 2; written < 20; written++)
            await ben.Write([new("Devices/desk/1", "text", written)], default).WaitAsync(Soon);
        Assert.DoesNotContain(waiting, static write => write.IsCompleted);
        await change.RollbackAsync();
        await Task.WhenAll(waiting).WaitAsync(Soon);
        Assert.Equal("6", Assert.Single((await game.Read(0, default))!.Documents).Text);
    }

    /// <summary>A pipe without a writer blocks its reader, as a folder on a sleeping computer does.</summary>
    [Fact]
    public async Task A_feed_that_is_silent_costs_new_lists_and_nothing_else()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows has no such pipes.");
        await using var server = await TestServer.Start();
        await File.WriteAllTextAsync(Path.Combine(Directory.CreateDirectory(Path.Combine(server.Feed, "Values")).FullName, "price.json"), "5");
        var (game, pipe) = (await server.NewPlayer(), Path.Combine(server.Feed, "Values", "silent.json"));
        var publisher = new ServerPublisher(game) { Interval = TimeSpan.Zero };
        Assert.Equal("5", (await publisher.News("Values", default))!["price"]);

        using (var making = Process.Start("mkfifo", [pipe]))
            await making.WaitForExitAsync();
        server.Clock.Pass(TimeSpan.FromSeconds(2));
        using var browser = new HttpClient();
        var files = Enumerable.Range(0, 100).Select(_ => browser.GetAsync($"{server.Address}/files/Values/silent.json")).ToList();
        for (var i = 0; i < 100; i++)
            Assert.Null(await publisher.News("Values", default).WaitAsync(Soon));
        await game.Write([new("Devices/desk/1", "text", 1)], default).WaitAsync(Soon);

        // The folder responds again.
        await using (var end = new FileStream(pipe, FileMode.Open, FileAccess.Write))
            await end.WriteAsync("7"u8.ToArray());
        File.Delete(pipe);
        browser.CancelPendingRequests();
        await Task.WhenAll(files).ContinueWith(static _ => { }, TaskScheduler.Default).WaitAsync(Soon);
    }

    /// <summary>Editors leave broken links, and publishers may create circular ones.</summary>
    [Fact]
    public async Task Links_in_the_feed_are_followed_as_far_as_they_lead_somewhere()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Links need an administrator there.");
        await using var server = await TestServer.Start();
        var (values, issue) = (Directory.CreateDirectory(Path.Combine(server.Feed, "Values")).FullName, Path.Combine(server.Folder, "issue.db"));
        await File.WriteAllTextAsync(Path.Combine(values, "price.json"), "5");
        await File.WriteAllBytesAsync(issue, new byte[700_000]);
        File.CreateSymbolicLink(Path.Combine(server.Feed, "94.db"), issue);
        File.CreateSymbolicLink(Path.Combine(values, ".#price.json"), "anna@desk.1234");
        File.CreateSymbolicLink(Path.Combine(values, "gone.json"), "nowhere");
        foreach (var circle in new[] { "a", "b" })
            Directory.CreateSymbolicLink(Path.Combine(values, circle), server.Feed);
        var publisher = new ServerPublisher(server.NewGame()) { Interval = TimeSpan.Zero };

        Assert.Equal(["price"], (await publisher.News("Values", default).WaitAsync(Soon))!.Keys);
        Assert.True(await publisher.Fetch("94.db", Path.Combine(server.Folder, "copy.db"), default));
        Assert.Equal(700_000, new FileInfo(Path.Combine(server.Folder, "copy.db")).Length);
    }

    /// <summary>The blocked threads never return, so later requests need other ones.</summary>
    [Fact]
    public async Task What_hung_in_the_feed_and_is_gone_holds_up_nothing()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows has no such pipes.");
        await using var server = await TestServer.Start();
        var (values, browser) = (Directory.CreateDirectory(Path.Combine(server.Feed, "Values")).FullName, new HttpClient());
        var (price, pipe) = (Path.Combine(values, "price.json"), Path.Combine(values, "silent.json"));
        await File.WriteAllTextAsync(price, "5");
        var publisher = new ServerPublisher(server.NewGame()) { Interval = TimeSpan.Zero };
        Assert.Equal("5", (await publisher.News("Values", default))!["price"]);
        using (var making = Process.Start("mkfifo", [pipe]))
            await making.WaitForExitAsync();
        server.Clock.Pass(TimeSpan.FromSeconds(2));
        Assert.Null(await publisher.News("Values", default));
        var files = Enumerable.Range(0, 20).Select(_ => browser.GetAsync($"{server.Address}/files/Values/silent.json")).ToList();
        await Task.Delay(500);

        File.Delete(pipe);
        await File.WriteAllTextAsync(price, "75");
        server.Clock.Pass(TimeSpan.FromMinutes(2));

        using var soon = new CancellationTokenSource(Soon);
        Assert.Equal("75", await browser.GetStringAsync($"{server.Address}/files/Values/price.json", soon.Token));
        while (await publisher.News("Values", soon.Token) is not { } news || news["price"] != "75")
            await Task.Delay(50, soon.Token);
        browser.CancelPendingRequests();
        await Task.WhenAll(files).ContinueWith(static _ => { }, TaskScheduler.Default).WaitAsync(Soon);
    }

    [Fact]
    public async Task Who_asks_for_a_hundred_saves_at_once_holds_up_the_next_address_by_one()
    {
        var work = new LongWorkQueue(24);
        var first = await work.Begin("school", 18, default);
        using var gone = new CancellationTokenSource();
        var (givenUp, others) = (work.Begin("school", 18, gone.Token), Enumerable.Range(0, 100).Select(_ => work.Begin("school", 18, default)).ToList());
        var neighbour = work.Begin("home", 20, default);
        await gone.CancelAsync();
        first.Dispose();

        (await others[0].WaitAsync(Soon)).Dispose();
        (await neighbour.WaitAsync(Soon)).Dispose();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => givenUp.WaitAsync(Soon));
        foreach (var other in others[1..])
            (await other.WaitAsync(Soon)).Dispose();
    }

    [Fact]
    public void However_many_call_too_often_the_log_tells_of_the_server()
    {
        var (clock, log) = (new TestClock(), new Notes());
        var news = new ProblemLog(clock, log);
        for (var caller = 0; caller < 2_000; caller++)
            news.WarnOfCaller($"{caller}", "calls too often");
        Assert.Equal(1_000, log.Count);
        foreach (var _ in new[] { 1, 2 })
            news.Warn("disk", TimeSpan.FromHours(1), "full");
        Assert.Equal(1_001, log.Count);
        clock.Pass(TimeSpan.FromDays(1));
        news.WarnOfCaller("2001", "calls too often");
        news.Warn("disk", TimeSpan.FromHours(1), "full");
        Assert.Equal(1_003, log.Count);
    }

    [Fact]
    public async Task The_last_of_the_disk_is_for_those_who_play_already()
    {
        await using var server = await TestServer.Start();
        var game = await server.NewPlayer();
        server.Services.GetRequiredService<ServerSettings>().Reserve = int.MaxValue;
        server.Clock.Pass(TimeSpan.FromSeconds(2));

        // As much as two computers need after three years.
        await game.Write([.. Enumerable.Range(0, 4).Select(static part => new Document($"Devices/desk/{part}", new string('x', 1_000_000), 1))], default);
        Assert.True((await Assert.ThrowsAsync<ServerException>(() => game.Write([new("Letters/1", "text", 1)], default))).OutOfReach);
        Assert.True((await Assert.ThrowsAsync<ServerException>(() => server.NewPlayer("ben"))).OutOfReach);
        Assert.Equal(4, (await game.Read(0, default))!.Documents.Count);
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task An_account_writes_a_few_letters_a_day_and_can_be_taken_away_with_all_it_left(bool withPostgres)
    {
        await using var server = await TestServer.Start(withPostgres ? ["--Database", postgres.NewDatabase()] : []);
        var (game, ben) = (await server.NewPlayer(), await server.NewPlayer("ben"));
        await DocumentTests.Refuses("TooManyLetters", () =>
            game.Write([.. Enumerable.Range(0, 500).Select(static letter => new Document($"Letters/{letter}", "Help", letter))], default)
        );
        await game.Write([.. Enumerable.Range(0, 10).Select(static letter => new Document($"Letters/{letter}", "Help", letter))], default);
        await DocumentTests.Refuses("TooManyLetters", () => game.Write([new("Letters/x", "Help", 1)], default));
        await game.Write([new("Devices/desk/1", "text", 1)], default);
        server.Clock.Pass(TimeSpan.FromDays(1.1));
        await game.Write([new("Letters/x", "Help", 11)], default);
        await ben.Write([new("Letters/1", "Hello", 12)], default);
        // One player's many letters must not hide another's.
        Assert.Collection(
            (await server.Run(new LettersCommand())).Split('\n', StringSplitOptions.RemoveEmptyEntries),
            static line => Assert.EndsWith("Help  (and 10 more)", line),
            static line => Assert.EndsWith("Hello", line)
        );
        Assert.StartsWith("   12", await server.Run(new LettersCommand(), "from", "2"));
        await Assert.ThrowsAsync<RefusedException>(() => server.Run(new ForgetCommand(), "1", "13"));

        await server.Run(new ForgetCommand(), "1-11");

        Assert.EndsWith("Hello\n", await server.Run(new LettersCommand()));
        await DocumentTests.Refuses("SignedOut", () => game.Read(0, default));
    }

    /// <summary>Sends a request as Anna's game would, without reading the reply yet.</summary>
    private static async Task<Socket> Ask(TestServer server, string question)
    {
        var key = JsonDocument
            .Parse(
                await File.ReadAllTextAsync(
                    Directory
                        .GetFiles(server.Folder, "server.json", SearchOption.AllDirectories)
                        .Single(static file => File.ReadAllText(file).Contains("anna@"))
                )
            )
            .RootElement.GetProperty("Tokens")
            .GetProperty("Access")
            .GetString();
        var caller = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveBufferSize = 4096 };
        await caller.ConnectAsync(new Uri(server.Address).Host, new Uri(server.Address).Port);
        await caller.SendAsync(Encoding.ASCII.GetBytes($"{question}\r\nHost: here\r\nAuthorization: Bearer {key}\r\n\r\n["));
        return caller;
    }

    private sealed class Notes : ILogger<ProblemLog>
    {
        public int Count { get; private set; }

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter) => Count++;

        public bool IsEnabled(LogLevel logLevel) => true;

        public IDisposable? BeginScope<TState>(TState state)
            where TState : notnull => null;
    }

    private static async Task<int> ReadAll(Socket caller)
    {
        var (all, piece) = (0, new byte[1 << 16]);
        try
        {
            while (await caller.ReceiveAsync(piece).WaitAsync(Soon) is > 0 and var read)
                all += read;
        }
        catch (SocketException)
        {
            // The server has closed the connection.
        }
        return all;
    }
}
