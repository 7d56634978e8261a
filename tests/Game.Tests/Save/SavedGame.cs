using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Save;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.Save;

/// <summary>The part of the game that keeps the player's state, without its screens: it starts in no time.</summary>
public static class SavedGame
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    public static Driver Start(string? folder = null, int seed = 1)
    {
        AllScenes.Register();
        return new Driver(new DriverOptions { DataFolder = folder, Date = new DateTime(2026, 10, 14, 9, 0, 0), Seed = seed, Start = Load });
    }

    private static void Load(World world)
    {
        CloudSaveManager.Initialize(false);
        world.LoadScene("Puzzle Data");
        var saves = GameSaveManager.instance!;
        saves.Startup_SaveSystem();
        saves.InitializeCloudSaves();
        // The real start doesn't wait; here the answer is to be there in time.
        CloudSaveManager.FirstAnswer.Wait(Patience);
        saves.DoInitialLocalLoad();
        saves.LoadFromCloud();
        saves.GetReady();
        saves.GameIsReady();
    }
}
