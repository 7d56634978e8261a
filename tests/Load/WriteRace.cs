using System.Diagnostics;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Load;

/// <summary>Measures how many small changes to a save the server can handle per second, compared with an endpoint that only writes a row.
/// The two alternate, so that other load on the computer affects both.</summary>
internal sealed class WriteRace : IDisposable
{
    private const int Players = 128;
    private const int Rounds = 6;
    private const int Parts = 3;
    private const int LengthOfPart = 650;

    /// <summary>The server should reach at least this share of the endpoint's speed.</summary>
    private const double Goal = 0.5;

    private static readonly int[] AtOnce = [1, 16, Players];

    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-writes").FullName;
    private readonly HttpClient client = new(new SocketsHttpHandler { UseCookies = false, UseProxy = false });
    private readonly List<Process> servers = [];

    /// <param name="time">The time for all rounds together.</param>
    public async Task Run(TimeSpan time)
    {
        var round = time / (2 * 2 * Rounds * AtOnce.Length);
        Console.WriteLine("                       a second, median of the rounds");
        Console.WriteLine("database     at once   one SQL write   a small change   share");
        await Race("SQLite", null, round);
        if (PostgresServer.Programs is null)
            return;
        using var postgres = new PostgresServer([]);
        await Race("PostgreSQL", postgres, round);
    }

    public void Dispose()
    {
        foreach (var server in servers)
        {
            server.Kill(true);
            server.WaitForExit();
        }
        client.Dispose();
        Directory.Delete(folder, true);
    }

    private async Task Race(string name, PostgresServer? postgres, TimeSpan round)
    {
        var home = Directory.CreateDirectory(Path.Combine(folder, name)).FullName;
        var (bare, ours) = ($"http://127.0.0.1:{FreePort.Find()}", $"http://127.0.0.1:{FreePort.Find()}");
        await Start([
            "Gridwise.Server.dll",
            "--Folder",
            home,
            "--Urls",
            ours,
            "--AccountCalls",
            "1000",
            .. postgres is null ? Array.Empty<string>() : ["--Database", postgres.AddressOf("magazine")],
        ]);
        await Start("Gridwise.Load.dll", BareServer.Command, bare, postgres?.AddressOf("magazine") ?? Path.Combine(home, "bare.db"));
        var players = await Task.WhenAll(Enumerable.Range(0, Players).Select(_ => SignUp(ours)));
        foreach (var atOnce in AtOnce)
        {
            List<double> written = [];
            List<double> changed = [];
            // The first round is a warm-up.
            for (var turn = 0; turn <= Rounds; turn++)
            {
                written.Add(
                    await Count(atOnce, round, (player, batch) =>
                        new HttpRequestMessage(HttpMethod.Post, $"{bare}/write/{player}") { Content = JsonContent.Create(Change(batch)) }
                    )
                );
                changed.Add(
                    await Count(atOnce, round, (player, batch) =>
                        new HttpRequestMessage(HttpMethod.Post, $"{ours}/documents")
                        {
                            Content = JsonContent.Create(Change(batch)),
                            Headers = { Authorization = players[player] },
                        }
                    )
                );
            }
            var (one, change) = (Median(written), Median(changed));
            Console.WriteLine($"{name, -12} {atOnce, 7} {one, 15:0} {change, 16:0} {change / one, 7:0%}{(change / one < Goal ? "   less than half" : "")}");
        }
    }

    private static double Median(List<double> rounds) => rounds.Skip(1).Order().ElementAt(Rounds / 2);

    /// <summary>The change after playing a puzzle, which rewrites three parts of the save.</summary>
    private static Document[] Change(long batch) =>
        [
            .. Enumerable
                .Range(0, Parts)
                .Select(part => new Document($"Devices/computer/Part{part}", $"{batch} {new string((char)('a' + part), LengthOfPart)}", batch)),
        ];

    private async Task<double> Count(int atOnce, TimeSpan time, Func<int, long, HttpRequestMessage> write)
    {
        var (began, answers) = (Stopwatch.GetTimestamp(), 0);
        await Task.WhenAll(
            Enumerable
                .Range(0, atOnce)
                .Select(player =>
                    Task.Run(async () =>
                    {
                        while (Stopwatch.GetElapsedTime(began) < time)
                        {
                            using var question = write(player, DateTime.UtcNow.Ticks);
                            using var answer = await client.SendAsync(question);
                            answer.EnsureSuccessStatusCode();
                            Interlocked.Increment(ref answers);
                        }
                    })
                )
        );
        return answers / Stopwatch.GetElapsedTime(began).TotalSeconds;
    }

    private async Task<AuthenticationHeaderValue> SignUp(string server)
    {
        using var answer = await client.PostAsJsonAsync($"{server}/accounts/device", new { Id = $"{Guid.NewGuid():N}", Secret = $"{Guid.NewGuid():N}" });
        using var tokens = JsonDocument.Parse(await answer.EnsureSuccessStatusCode().Content.ReadAsStringAsync());
        return new AuthenticationHeaderValue("Bearer", tokens.RootElement.GetProperty("accessToken").GetString());
    }

    private async Task Start(params string[] words)
    {
        var server = Process.Start(
            new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, words[0]), .. words[1..]]) { RedirectStandardOutput = true }
        )!;
        servers.Add(server);
        if (await server.StandardOutput.ReadLineAsync() is null)
            throw new InvalidOperationException($"{words[0]} doesn't start.");
        _ = server.StandardOutput.ReadToEndAsync();
    }
}
