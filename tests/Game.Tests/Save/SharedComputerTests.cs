using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Platform;
using Gridwise.Player.Configuration;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Scenes;
using Gridwise.Server.Tests.Stage;
using Microsoft.EntityFrameworkCore;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Game.Tests.Save;

/// <summary>Several people take turns at one computer, with and without accounts.
/// Meanwhile, accounts are deleted and restored, and the server moves, is unavailable, or is shut down for good.</summary>
public sealed class SharedComputerTests : IDisposable
{
    private const string Password = "secret1";

    private static readonly string[] People = ["anna", "ben", "cleo"];

    private readonly TestServer server = Task.Run(() => TestServer.Start()).Result;
    private readonly Driver computer;

    /// <summary>All saves, identified by their number of coins, with the account to which each belongs.</summary>
    private readonly Dictionary<int, string?> games = [];

    /// <summary>Accounts that the server has lost, as they were stored there.</summary>
    private readonly List<Gridwise.Server.Data.Player> lost = [];

    private readonly List<string> diary = [];
    private bool hasAccounts = true;

    public SharedComputerTests()
    {
        AllScenes.Register();
        computer = new Driver(new DriverOptions { Date = new DateTime(2026, 10, 14, 9, 0, 0), Start = Load });
        Firebase_App.Address = server.Address;
        Restart();
    }

    public static TheoryData<int> Lives => [.. Enumerable.Range(1, KilledOnTheWayTests.Kills / 2)];

    private static Account? Player => Firebase_Auth.Player;

    private static bool CanSignIn => Firebase_AutoSetup.HasAccounts;

    private string Credentials => Path.Combine(computer.Folder, "server.json");

    public void Dispose()
    {
        computer.Dispose();
        Task.Run(async () => await server.DisposeAsync()).Wait();
    }

    [Theory, MemberData(nameof(Lives))]
    public void Each_game_is_in_reach_of_its_player_and_of_nobody_else(int life)
    {
        var random = new Random(life);
        try
        {
            for (var day = 0; day < 40; day++)
                Live(random);
            FindAll(serverIsGone: random.Next(3) == 0);
        }
        catch (Exception problem)
        {
            throw new InvalidOperationException($"Life {life}: {string.Join(", ", diary)}", problem);
        }
    }

    private void Live(Random random)
    {
        var who = People[random.Next(People.Length)];
        switch (random.Next(14))
        {
            case < 4:
                SignIn(who, random.Next(3) == 0);
                break;
            case 4 or 5:
                SignOut();
                break;
            case 6 or 7:
                OpenOther();
                break;
            case 8 when Player is { } player:
                Note($"{player.Name} deletes the account");
                Do(Firebase_Auth.Instance!.DeleteAccount(Password), mayFail: true);
                break;
            case 9:
                Happens($"{who}'s account is deleted elsewhere", () => Lose(who));
                break;
            case 10 when lost.Count == 0:
                Happens("the server is set back", () => Lose(null));
                break;
            case 10:
                Happens("the server is set forward again", FindAgain);
                break;
            case 11:
                Happens("the server has another address", () =>
                    Firebase_App.Address =
                        Firebase_App.Address == server.Address ? server.Address.Replace("127.0.0.1", "localhost", StringComparison.Ordinal) : server.Address
                );
                break;
            case 12:
                Happens("server.json is lost", () => File.WriteAllText(Credentials, random.Next(2) == 0 ? "" : """{"Server":"h"""));
                break;
            case 13 when random.Next(2) == 0:
                Happens($"accounts are {(hasAccounts ? "off" : "on")}", () => hasAccounts = !hasAccounts);
                break;
            default:
                Happens($"the server is {(server.IsAway ? "back" : "away")}", () => server.IsAway = !server.IsAway);
                break;
        }
    }

    /// <summary>At the end, each player looks for the right save.</summary>
    private void FindAll(bool serverIsGone)
    {
        Happens("accounts are on", () => (hasAccounts, server.IsAway) = (true, serverIsGone));
        SignOut();
        if (serverIsGone)
        {
            Look();
            var later = computer.World.Clock.Date.AddDays(31);
            computer.Close();
            computer.Begin(later);
        }
        var living = serverIsGone ? [] : Ask(static magazine => magazine.Players.Select(static player => player.Id).ToListAsync());
        var open = Game;
        var free = games.Where(game => game.Value is null || !living.Contains(game.Value)).Select(static game => game.Key).ToList();
        HashSet<int> found = free.Contains(open) ? [open] : [];
        var most = games.Count;
        for (var pressed = 0; pressed <= most; pressed++)
        {
            OpenOther();
            found.Add(Game);
        }
        // If a save belongs to an account, the button may also create a new one.
        Assert.Equal(free.Concat(games.Keys.Skip(most)).Order(), found.Order());
        foreach (var (game, account) in games.Where(game => game.Value is not null && living.Contains(game.Value)))
        {
            SignOut();
            SignIn(Ask(magazine => magazine.Players.Where(player => player.Id == account).Select(static player => player.Name).SingleAsync()));
            Assert.Equal(game, Game);
        }
    }

    /// <summary>Applies a change that doesn't come from a player at this computer, and must not open another save.</summary>
    private void Happens(string what, Action change)
    {
        Note(what);
        var open = Game;
        computer.World.Enter();
        change();
        Restart();
        // A player who had signed in before accounts were turned off is signed in again.
        if (Player is { } player && games.FirstOrDefault(game => game.Value == player.Id) is { Key: > 0 } his)
            open = his.Key;
        Assert.Equal(open, Game);
    }

    /// <param name="leavesGame">Whether the player leaves the computer's game to its owner when signing in here for the first time.</param>
    private void SignIn(string who, bool leavesGame = false)
    {
        if (!CanSignIn || Player is not null)
            return;
        Note($"{who} signs in{(leavesGame ? ", and leaves the game here" : "")}");
        var before = Game;
        var address = $"{who}@example.org";
        Do(
            Firebase_Auth.Instance!.SignInWith(async () =>
            {
                var game = Firebase_App.Server!;
                return (await game.ProvidersOf(address)).Count > 0
                    ? await game.SignIn(address, Password, admit: leavesGame ? LeaveGame : null)
                    : await game.Register(address, Password, who);
            }),
            mayFail: server.IsAway
        );
        if (Player is not { } player)
        {
            Assert.Equal(before, Game);
            return;
        }
        if (games.FirstOrDefault(game => game.Value == player.Id) is { Key: > 0 } his)
            Assert.Equal(his.Key, Game);
        else
        {
            Assert.DoesNotContain(games.GetValueOrDefault(Game) ?? "", Ask(static magazine => magazine.Players.Select(static other => other.Id).ToListAsync()));
            games[Game] = player.Id;
        }
    }

    /// <summary>Answers the question whose the game on this computer is: it belongs to somebody else.</summary>
    internal static async Task<bool> LeaveGame(Account player, IDocuments documents, CancellationToken end)
    {
        if (!CloudSaveManager.Owners.Accounts.Contains(player.Id))
            await Firebase_Auth.Instance!.KeepApart(player);
        return true;
    }

    private void SignOut()
    {
        if (Player is null)
            return;
        Note("signs out");
        Do(Firebase_Auth.Instance!.Leave());
    }

    private void OpenOther()
    {
        if (Player is not null)
            return;
        Look();
        if (CloudSaveManager.Owners.Other is null)
            return;
        Note("opens the other game");
        GameSaveManager.instance!.OpenOther();
        computer.Step(2);
        var game = Game;
        if (hasAccounts && !server.IsAway)
            Assert.DoesNotContain(games[game] ?? "", Ask(static magazine => magazine.Players.Select(static other => other.Id).ToListAsync()));
    }

    /// <summary>Checks for deleted accounts, as the account page does when it opens.</summary>
    private void Look() => Do(Firebase_Auth.LookForEnded());

    /// <summary>Identifies the open save. A new one gets a unique number of coins.</summary>
    private int Game
    {
        get
        {
            if (GameSaveManager.Coins == GameSaveManager.default_coins)
            {
                GameSaveManager.add_Coins(games.Count + 1);
                games[GameSaveManager.Coins] = null;
                diary.Add($"a new game {GameSaveManager.Coins}");
            }
            return GameSaveManager.Coins;
        }
    }

    private void Lose(string? who)
    {
        lost.AddRange(
            Ask(async magazine =>
            {
                var gone = await magazine
                    .Players.AsNoTracking()
                    .Where(player => player.Provider != Account.Device && (who == null || player.Name == who))
                    .ToListAsync();
                var numbers = gone.ConvertAll(static player => player.Id);
                await magazine.Players.Where(player => numbers.Contains(player.Id)).ExecuteDeleteAsync();
                return who is null ? gone : [];
            })
        );
    }

    /// <summary>Restores the lost accounts, except those whose address was registered again.</summary>
    private void FindAgain()
    {
        Ask(async magazine =>
        {
            var names = await magazine.Players.Select(static player => player.Name).ToListAsync();
            magazine.Players.AddRange(lost.Where(player => !names.Contains(player.Name)));
            return await magazine.SaveChangesAsync();
        });
        lost.Clear();
    }

    private T Ask<T>(Func<Gridwise.Server.Data.Magazine, Task<T>> question) =>
        Task.Run(async () =>
        {
            await using var scope = server.Services.CreateAsyncScope();
            return await question(scope.ServiceProvider.GetRequiredService<Gridwise.Server.Data.Magazine>());
        }).Result;

    private void Do(Task task, bool mayFail = false)
    {
        computer.StepUntil(() => task.IsCompleted, 60, "an answer");
        if (!mayFail)
            task.GetAwaiter().GetResult();
        // If another save was opened, the game restarts.
        computer.Step(2);
    }

    private void Restart()
    {
        computer.Close();
        computer.Begin();
    }

    private void Load(World world)
    {
        // Don't share the saves, as each should only be stored on this disk.
        CONFIGPU.SetSetting("Save_Cloud", false);
        CONFIGPU.SetSetting("Firebase_Auth", hasAccounts);
        SavedGame.Load(world);
        world.Root.Add<Firebase_Auth>();
    }

    private void Note(string what) => diary.Add($"{what} ({GameSaveManager.Coins})");
}
