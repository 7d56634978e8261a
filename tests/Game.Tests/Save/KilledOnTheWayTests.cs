using System.Diagnostics;
using System.Globalization;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Rules;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Game.Tests.Save;

public sealed class KilledOnTheWayTests
{
    private const int Lanes = 4;

    /// <summary>The number of times that a process is killed.</summary>
    internal static readonly int Kills = int.TryParse(Environment.GetEnvironmentVariable("GRIDWISE_KILLS"), CultureInfo.InvariantCulture, out var wanted)
        ? wanted
        : 12;

    [Fact]
    public async Task Whatever_is_killed_while_two_computers_share_nothing_is_lost_or_paid_twice() =>
        await Task.WhenAll(Enumerable.Range(0, Lanes).Select(static lane => Task.Run(() => Commute(lane))));

    private static async Task Commute(int lane)
    {
        var random = new Random(lane);
        var (folder, address) = (Directory.CreateTempSubdirectory("gridwise-commute-").FullName, $"http://127.0.0.1:{FreePort.Find()}");
        string[] computers = [Path.Combine(folder, "desk"), Path.Combine(folder, "lap")];
        var server = await ServerProcess.Start(address, folder);
        try
        {
            foreach (var computer in computers)
                await Join(computer, address, computer == computers[0]);
            var saved = new HashSet<int>();
            for (var life = 0; life <= Kills / Lanes; life++)
            {
                var killsServer = random.Next(3) == 0;
                saved.UnionWith(
                    await Live(
                        Commuter.Word,
                        computers[random.Next(2)],
                        1 + lane * 10_000 + life,
                        random.Next(50, 1500),
                        killsServer ? server : null,
                        static line => int.Parse(line, CultureInfo.InvariantCulture)
                    )
                );
                if (!killsServer)
                    continue;
                await server.WaitForExitAsync();
                server = await ServerProcess.Start(address, folder);
            }
            // Let each computer merge everything that the other one still had to send.
            foreach (var computer in computers.Concat(computers))
                Look(computer);
            var (desk, lap) = (Look(computers[0]), Look(computers[1]));
            Assert.Superset(saved, desk.Solved);
            Assert.Equal(desk.Solved, lap.Solved);
            Assert.Equal((GameSaveManager.default_coins + Commuter.Gain * desk.Solved.Count, desk.Coins), (desk.Coins, lap.Coins));
        }
        finally
        {
            server.Kill();
            await server.WaitForExitAsync();
            Directory.Delete(folder, true);
        }
    }

    private static async Task Join(string computer, string address, bool isFirst)
    {
        using (var game = SavedGame.Start(computer))
        {
            Firebase_App.Address = address;
            game.Close();
        }
        using var connection = TestServer.Connect(address, computer, static _ => { });
        await (
            isFirst ? connection.Register(SharedAccount.Email, SharedAccount.Password, "Anna") : connection.SignIn(SharedAccount.Email, SharedAccount.Password)
        );
    }

    private static (HashSet<int> Solved, int Coins) Look(string computer)
    {
        using var game = SavedGame.Start(computer);
        List<int> solved = [];
        GameSaveManager.instance!.RecomputePuzzleStats(PuzzleType.Sudoku, ref solved);
        var coins = GameSaveManager.Coins;
        game.Step();
        SavedGame.Leave(game);
        return ([.. solved], coins);
    }

    /// <summary>Lets a player of this kind run for this time after the start, and then kills it. Returns the puzzles that were saved.
    /// If there is a server, it is killed first.</summary>
    internal static async Task<IEnumerable<T>> Live<T>(string kind, string folder, int seed, int milliseconds, Process? server, Func<string, T> read)
    {
        using var player = Process.Start(
            new ProcessStartInfo(
                Path.ChangeExtension(typeof(KilledOnTheWayTests).Assembly.Location, null),
                [kind, folder, seed.ToString(CultureInfo.InvariantCulture)]
            )
            {
                RedirectStandardOutput = true,
            }
        )!;
        var first = await player.StandardOutput.ReadLineAsync();
        var rest = player.StandardOutput.ReadToEndAsync();
        await Task.Delay(milliseconds / 2);
        server?.Kill();
        await Task.Delay(milliseconds / 2);
        player.Kill();
        await player.WaitForExitAsync();
        // The last line may be incomplete.
        return $"{first}\n{await rest}".Split('\n').SkipLast(1).Select(read);
    }
}
