using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.Save;

/// <summary>The part of the game that stores the player's state, without any screens, so that it starts quickly.</summary>
public static class SavedGame
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    public static Driver Start(string? folder = null, int seed = 1)
    {
        AllScenes.Register();
        return new Driver(
            new DriverOptions
            {
                DataFolder = folder,
                Date = new DateTime(2026, 10, 14, 9, 0, 0),
                Seed = seed,
                Start = Load,
            }
        );
    }

    /// <summary>Solves a Sudoku, with everything that belongs to that, such as the reward.</summary>
    public static void Solve(int id, int coins = 50)
    {
        GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, id, null, 3, 60, true, true);
        GameSaveManager.Stats.completedPuzzle(PuzzleType.Sudoku, id, out _);
        Transactions.Awarded_PuzzleCompleted(coins, 0, 0, PuzzleType.Sudoku, id, 0);
    }

    /// <summary>Sends the latest changes before the game closes. Closing only waits for two seconds, which may be too short on a busy computer.</summary>
    public static void HandOn(Driver computer)
    {
        GameSaveManager.instance!.performSaveSettings();
        computer.World.Preferences.Finish();
        var sending = CloudSaveManager.Values.Send(computer.World.Outside);
        computer.StepUntil(() => sending.IsCompleted, 10, "the others");
    }

    /// <summary>Closes the game once the other computers can get its latest changes.</summary>
    public static void Leave(Driver computer)
    {
        computer.World.Enter();
        HandOn(computer);
        computer.Close();
    }

    internal static void Load(World world)
    {
        CloudSaveManager.Initialize(false);
        world.LoadScene("Puzzle Data");
        var saves = GameSaveManager.instance!;
        saves.Startup_SaveSystem();
        saves.InitializeCloudSaves();
        // The real game doesn't wait here, but the tests need the answer.
        CloudSaveManager.FirstAnswer.Wait(Patience);
        saves.DoInitialLocalLoad();
        saves.LoadFromCloud();
        saves.GetReady();
        saves.GameIsReady();
    }
}
