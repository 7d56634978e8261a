using Gridwise.Platform.Server;
using Gridwise.Server.Commands;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Server.Tests.Stage;

/// <summary>Runs the real server with its own folder and clock, and connects games to it.</summary>
public sealed class TestServer : IAsyncDisposable
{
    /// <summary>A time limit that a working server meets even on a busy machine.</summary>
    public static readonly TimeSpan LongEnough = TimeSpan.FromMinutes(2);

    private readonly List<ServerConnection> games = [];
    private readonly List<string> told = [];
    private readonly WebApplication server;
    private int visits;
    private int packedVisits;

    private TestServer(string folder, WebApplication server, TestClock clock) => (Folder, this.server, Clock) = (folder, server, clock);

    public string Folder { get; }

    public TestClock Clock { get; }

    /// <summary>The path whose replies break off half-way, as if a cable had been pulled.</summary>
    public string? BreaksOff { get; set; }

    /// <summary>The path whose requests wait until the task ends, as on a bad line.</summary>
    public (string Path, Task Until)? Delays { get; set; }

    /// <summary>The path whose requests are refused with "too many requests".</summary>
    public string? Refuses { get; set; }

    /// <summary>Whether the server is out of reach.</summary>
    public bool IsAway { get; set; }

    /// <summary>Whether the server doesn't announce that it accepts compressed requests, like its earlier versions.</summary>
    public bool IsEarlier { get; set; }

    /// <summary>How many requests the server has received.</summary>
    public int Visits => visits;

    /// <summary>How many of the requests were compressed.</summary>
    public int PackedVisits => packedVisits;

    public string Feed => Path.Combine(Folder, "feed");

    public IServiceProvider Services => server.Services;

    public string Address => MagazineServer.AddressForGames(server);

    /// <summary>What the games have logged about the server.</summary>
    public IReadOnlyList<string> Told
    {
        get
        {
            lock (told)
                return told.ToArray();
        }
    }

    public static async Task<TestServer> Start(params string[] settings)
    {
        var (folder, clock) = (Directory.CreateTempSubdirectory("gridwise-server").FullName, new TestClock());
        var server = MagazineServer.Build(["--Folder", folder, "--Urls", "http://127.0.0.1:0", "--AccountCalls", "1000", .. settings], clock);
        var started = new TestServer(folder, server, clock);
        server.Use(
            (context, next) =>
            {
                Interlocked.Increment(ref started.visits);
                if (context.Request.Headers.ContentEncoding.Count > 0)
                    Interlocked.Increment(ref started.packedVisits);
                if (started.IsEarlier)
                    context.Response.Headers.Remove("Accept-Encoding");
                if (!started.IsAway)
                    return next(context);
                context.Abort();
                return Task.CompletedTask;
            }
        );
        server.Use(
            async (context, next) =>
            {
                if (started.Delays is var (path, until) && context.Request.Path == path)
                    await until;
                await next(context);
            }
        );
        server.Use((context, next) => context.Request.Path == started.BreaksOff ? BreakOff(context, next) : next(context));
        server.Use(
            (context, next) =>
            {
                if (context.Request.Path != started.Refuses)
                    return next(context);
                context.Response.StatusCode = StatusCodes.Status429TooManyRequests;
                return Task.CompletedTask;
            }
        );
        await MagazineServer.Prepare(server);
        await server.StartAsync();
        return started;
    }

    /// <summary>Connects another game, as from another computer.</summary>
    /// <param name="address">The address that the game has for the server, if it isn't the usual one.</param>
    public ServerConnection NewGame(string? name = null, Action<string>? browse = null, string? address = null)
    {
        var game = Connect(
            address ?? Address,
            Path.Combine(Folder, name ?? $"{Guid.NewGuid():N}"),
            text =>
            {
                lock (told)
                    told.Add(text);
            },
            browse: browse
        );
        games.Add(game);
        return game;
    }

    public static ServerConnection Connect(string address, string folder, Action<string> tell, TimeSpan? patience = null, Action<string>? browse = null)
    {
        Assert.True(ServerAddress.TryParse(address, out var place), address);
        Directory.CreateDirectory(folder);
        return new ServerConnection(place, Path.Combine(folder, "server.json"), tell)
        {
            Patience = patience ?? LongEnough,
            Browse = browse ?? (static _ => { }),
        };
    }

    public async Task<ServerConnection> NewPlayer(string name = "anna")
    {
        var game = NewGame();
        await game.Register($"{name}@example.org", "secret1", name);
        return game;
    }

    /// <summary>Runs one of the publisher's commands, and returns its output.</summary>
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
        foreach (var game in games)
            game.Dispose();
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

/// <summary>The real time, plus whatever a test adds to it.</summary>
public sealed class TestClock : TimeProvider
{
    private TimeSpan ahead;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;

    public void Pass(TimeSpan time) => ahead += time;
}
