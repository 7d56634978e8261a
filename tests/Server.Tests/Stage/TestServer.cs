using Gridwise.Platform.Server;
using Gridwise.Server.Commands;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Server.Tests.Stage;

/// <summary>The real server with a folder and a clock of its own, and games that speak with it.</summary>
public sealed class TestServer : IAsyncDisposable
{
    /// <summary>For a good server on a busy machine.</summary>
    public static readonly TimeSpan LongEnough = TimeSpan.FromMinutes(2);

    private readonly List<ServerConnection> games = [];
    private readonly List<string> told = [];
    private readonly WebApplication server;
    private int visits, packedVisits;

    private TestServer(string folder, WebApplication server, TestClock clock) => (Folder, this.server, Clock) = (folder, server, clock);

    public string Folder { get; }

    public TestClock Clock { get; }

    /// <summary>Answers to this question break off half-way, as if a cable was pulled.</summary>
    public string? BreaksOff { get; set; }

    /// <summary>This question is told to come again later.</summary>
    public string? Refuses { get; set; }

    /// <summary>Nobody can reach it.</summary>
    public bool IsAway { get; set; }

    /// <summary>Its answers say nothing of packed texts, as those of its earlier versions.</summary>
    public bool IsEarlier { get; set; }

    /// <summary>How often it was asked anything.</summary>
    public int Visits => visits;

    /// <summary>How many of the questions were packed.</summary>
    public int PackedVisits => packedVisits;

    public string Feed => Path.Combine(Folder, "feed");

    public IServiceProvider Services => server.Services;

    public string Address => MagazineServer.AddressForGames(server);

    /// <summary>What games had to say of it.</summary>
    public IReadOnlyList<string> Told
    {
        get { lock (told) return told.ToArray(); }
    }

    public static async Task<TestServer> Start(params string[] settings)
    {
        var (folder, clock) = (Directory.CreateTempSubdirectory("gridwise-server").FullName, new TestClock());
        var server = MagazineServer.Build(["--Folder", folder, "--Urls", "http://127.0.0.1:0", "--AccountCalls", "1000", .. settings], clock);
        var started = new TestServer(folder, server, clock);
        server.Use((context, next) =>
        {
            Interlocked.Increment(ref started.visits);
            if (context.Request.Headers.ContentEncoding.Count > 0) Interlocked.Increment(ref started.packedVisits);
            if (started.IsEarlier) context.Response.Headers.Remove("Accept-Encoding");
            if (!started.IsAway) return next(context);
            context.Abort();
            return Task.CompletedTask;
        });
        server.Use((context, next) => context.Request.Path == started.BreaksOff ? BreakOff(context, next) : next(context));
        server.Use((context, next) =>
        {
            if (context.Request.Path != started.Refuses) return next(context);
            context.Response.StatusCode = StatusCodes.Status429TooManyRequests;
            return Task.CompletedTask;
        });
        await MagazineServer.Prepare(server);
        await server.StartAsync();
        return started;
    }

    /// <summary>Another computer.</summary>
    public ServerConnection NewGame(string? name = null, Action<string>? browse = null)
    {
        var game = Connect(Address, Path.Combine(Folder, name ?? $"{Guid.NewGuid():N}"), text =>
        {
            lock (told) told.Add(text);
        }, browse: browse);
        games.Add(game);
        return game;
    }

    public static ServerConnection Connect(string address, string folder, Action<string> tell, TimeSpan? patience = null, Action<string>? browse = null)
    {
        Assert.True(ServerAddress.TryParse(address, out var place), address);
        Directory.CreateDirectory(folder);
        return new ServerConnection(place, Path.Combine(folder, "server.json"), tell) { Patience = patience ?? LongEnough, Browse = browse ?? (static _ => { }) };
    }

    public async Task<ServerConnection> NewPlayer(string name = "anna")
    {
        var game = NewGame();
        await game.Register($"{name}@example.org", "secret1", name);
        return game;
    }

    /// <summary>What a publisher types at the server, and reads there.</summary>
    internal Task<string> Run(IServerCommand command, params string[] words) => Run(Services, command, words);

    internal static async Task<string> Run(IServiceProvider services, IServerCommand command, params string[] words)
    {
        await using var scope = services.CreateAsyncScope();
        using var output = new StringWriter { NewLine = "\n" };
        await command.Run(words, scope.ServiceProvider, output);
        return output.ToString();
    }

    public async ValueTask DisposeAsync()
    {
        foreach (var game in games) game.Dispose();
        await server.StopAsync();
        await server.DisposeAsync();
        Directory.Delete(Folder, true);
    }

    private static async Task BreakOff(HttpContext context, RequestDelegate next)
    {
        var (line, answer) = (context.Response.Body, new MemoryStream());
        context.Response.Body = answer;
        await next(context);
        await line.WriteAsync(answer.GetBuffer().AsMemory(0, (int)answer.Length / 2));
        await line.FlushAsync();
        context.Abort();
    }
}

/// <summary>Now, and whatever a test adds to it.</summary>
public sealed class TestClock : TimeProvider
{
    private TimeSpan ahead;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;

    public void Pass(TimeSpan time) => ahead += time;
}
