using System.Diagnostics;
using Gridwise.Platform;
using Gridwise.Platform.Server;

namespace Gridwise.Bench;

/// <summary>Measures how many requests the magazine's server can handle per second, from many players at once.</summary>
internal static class ServerBenchmarks
{
    private const int Games = 16;

    public static IEnumerable<Benchmark> All =>
        [
            new("Server: 2,000 questions", TimeSpan.FromSeconds(1), () => Measure(2000, static (game, _) => game.Read(1, default))),
            new("Server: 300 batches", TimeSpan.FromSeconds(1), () =>
                Measure(300, static (game, number) =>
                    game.Write([.. Enumerable.Range(0, 5).Select(text => new Document($"Save/{text}", new string('x', 1000), number + 1))], default)
                )
            ),
        ];

    private static TimeSpan Measure(int calls, Func<ServerConnection, int, Task> call) =>
        Task.Run(async () =>
        {
            using var server = new RunningServer();
            var games = Enumerable.Range(0, Games).Select(number => server.Connect(Path.Combine(server.Folder, $"{number}.json"))).ToList();
            foreach (var game in games)
            {
                await game.SignInDevice();
                await game.Write([new Document("Save/first", "text", 1)], default);
            }
            var (began, number) = (Stopwatch.GetTimestamp(), 0);
            await Task.WhenAll(
                games.Select(async game =>
                {
                    while (Interlocked.Increment(ref number) is var next && next <= calls)
                        await call(game, next);
                })
            );
            var taken = Stopwatch.GetElapsedTime(began);
            games.ForEach(static game => game.Dispose());
            return taken;
        }).Result;
}
