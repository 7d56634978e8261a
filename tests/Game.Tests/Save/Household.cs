using Gridwise.Engine.Testing;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Save;

/// <summary>A separate process in which several people take turns at one computer, with and without accounts. The test kills it.</summary>
internal static class Household
{
    public const string Word = "take-turns-until-killed";
    public const string Password = "secret1";

    /// <summary>The player without an account.</summary>
    public const string Guest = "guest";

    public const int Reward = 10;

    private const int FramesAPuzzle = 10;

    public static readonly string[] Players = ["anna", "ben", "cleo", "dan"];

    /// <summary>Reports who has solved which puzzle, as soon as that is written to disk.</summary>
    public static int Play(string folder, int seed)
    {
        using var driver = SavedGame.Start(folder, seed);
        var random = new Random(seed);
        for (var id = seed * 1000; ; id++)
        {
            if (random.Next(3) == 0)
                Change(driver, random.Next(2) == 0 ? Guest : Players[random.Next(Players.Length)]);
            var player = Firebase_App.Server!.Current is { Provider: not Account.Device } account ? account.Name : Guest;
            GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, id, null, 3, 60, true, true);
            Transactions.Awarded_PuzzleCompleted(Reward, 0, 0, PuzzleType.Sudoku, id, 0);
            driver.Step(FramesAPuzzle);
            driver.World.Preferences.Finish();
            Console.WriteLine($"{player} {id}");
        }
    }

    /// <summary>Signs in. Creates the account if it doesn't exist yet.</summary>
    public static async Task Enter(ServerConnection server, string player)
    {
        var address = $"{player}@example.org";
        try
        {
            if ((await server.ProvidersOf(address)).Count == 0)
            {
                await server.Register(address, Password, player);
                return;
            }
        }
        catch (ServerException problem) when (problem.Reason == "DuplicateUserName")
        {
            // The game was killed during the registration, which the busy server only completes now.
        }
        await server.SignIn(address, Password);
    }

    internal static void Change(Driver driver, string player)
    {
        var server = Firebase_App.Server!;
        GameSaveManager.instance!.performSaveSettings();
        CloudSaveManager.Owners.Leave();
        driver.World.Preferences.Finish();
        server.SignOut();
        Follow(driver);
        server = Firebase_App.Server!;
        try
        {
            Task.Run(() => player == Guest ? server.SignInDevice() : Enter(server, player)).Wait();
        }
        catch (AggregateException problem) when (problem.InnerException is ServerException)
        {
            // The server isn't available, so the computer continues alone.
        }
        Follow(driver);
    }

    private static void Follow(Driver driver)
    {
        GameSaveManager.instance!.FollowPlayer();
        driver.Step();
    }
}
