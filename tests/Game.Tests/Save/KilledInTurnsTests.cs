using System.Globalization;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Rules;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Game.Tests.Save;

public sealed class KilledInTurnsTests
{
    private const int Lanes = 4;

    [Fact]
    public async Task Whatever_is_killed_while_players_take_turns_each_has_his_own_game_whole() =>
        await Task.WhenAll(Enumerable.Range(0, Lanes).Select(static lane => Task.Run(() => TakeTurns(lane))));

    private static async Task TakeTurns(int lane)
    {
        var random = new Random(lane);
        var (folder, address) = (Directory.CreateTempSubdirectory("gridwise-turns-").FullName, $"http://127.0.0.1:{FreePort.Find()}");
        var computer = Path.Combine(folder, "computer");
        var server = await ServerProcess.Start(address, folder);
        try
        {
            using (var game = SavedGame.Start(computer))
            {
                Firebase_App.Address = address;
                game.Close();
            }
            var told = new List<(string Player, int Puzzle)>();
            for (var life = 0; life <= KilledOnTheWayTests.Kills / Lanes; life++)
            {
                var killsServer = random.Next(4) == 0;
                told.AddRange(
                    await KilledOnTheWayTests.Live(
                        Household.Word,
                        computer,
                        1 + lane * 10_000 + life,
                        random.Next(50, 1500),
                        killsServer ? server : null,
                        static line =>
                            line.Split(' ') is [var player, var puzzle]
                                ? (player, int.Parse(puzzle, CultureInfo.InvariantCulture))
                                : throw new FormatException(line)
                    )
                );
                if (!killsServer)
                    continue;
                await server.WaitForExitAsync();
                server = await ServerProcess.Start(address, folder);
            }
            var games = new Dictionary<string, HashSet<int>>();
            foreach (var player in Household.Players.Append(Household.Guest))
                games[player] = await Look(computer, address, player);
            // An anonymous save is moved to the account of whoever signs in next for the first time.
            Assert.All(told, line =>
                Assert.Contains(line.Puzzle, line.Player == Household.Guest ? games.Values.SelectMany(static game => game) : games[line.Player])
            );
            Assert.Distinct(games.Values.SelectMany(static game => game));
        }
        finally
        {
            server.Kill();
            await server.WaitForExitAsync();
            Directory.Delete(folder, true);
        }
    }

    private static async Task<HashSet<int>> Look(string computer, string address, string player)
    {
        using (var connection = TestServer.Connect(address, computer, static _ => { }))
        {
            if (player != Household.Guest)
                await EnterInTime(connection, player);
        }
        using var game = SavedGame.Start(computer);
        if (player == Household.Guest)
            Household.Change(game, player);
        List<int> solved = [];
        GameSaveManager.instance!.RecomputePuzzleStats(PuzzleType.Sudoku, ref solved);
        Assert.Equal(GameSaveManager.default_coins + Household.Reward * solved.Count, GameSaveManager.Coins);
        game.Step();
        game.Close();
        return [.. solved];
    }

    /// <summary>A busy server asks the client to try again.</summary>
    private static async Task EnterInTime(ServerConnection server, string player)
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                await Household.Enter(server, player);
                return;
            }
            catch (ServerException problem) when (problem.OutOfReach && tries < 10)
            {
                await Task.Delay(TimeSpan.FromSeconds(1));
            }
        }
    }
}
