using Gridwise.Engine;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Rules;
using Gridwise.Scenes;

namespace Gridwise.Bench;

/// <summary>Measures saving and opening for a player who has solved 5,000 puzzles.</summary>
public static class SaveBenchmarks
{
    private const int Solved = 5000;

    public static IEnumerable<Benchmark> All =>
        [
            new("Save: until it is on disk", TimeSpan.FromMilliseconds(50), () => Save(waitForDisk: true)),
            new("Save: out of a frame", TimeSpan.FromMilliseconds(4), () => Save(waitForDisk: false)),
            new("Save: another computer's puzzles come in", TimeSpan.FromMilliseconds(16), TakeOver),
            new("Content: opened at start", TimeSpan.FromMilliseconds(150), OpenContent),
        ];

    private static TimeSpan Save(bool waitForDisk) =>
        InNewGame(world =>
        {
            var saves = Open();
            SolveAll(saves);
            return Benchmark.Time(() =>
            {
                saves.performSaveSettings();
                if (waitForDisk)
                    world.Preferences.Finish();
            });
        });

    private static TimeSpan TakeOver()
    {
        var shared = Directory.CreateTempSubdirectory("gridwise-bench").FullName;
        InNewGame(_ =>
        {
            CloudSaveManager.SharedFolder = shared;
            var saves = Open();
            SolveAll(saves);
            saves.performSaveSettings();
            CloudSaveManager.Sync();
            return default;
        });
        var taken = InNewGame(_ =>
        {
            CloudSaveManager.SharedFolder = shared;
            var saves = Open();
            CloudSaveManager.FirstAnswer.Wait();
            return Benchmark.Time(() => saves.LoadFromCloud());
        });
        Directory.Delete(shared, true);
        return taken;
    }

    private static GameSaveManager Open()
    {
        var saves = GameSaveManager.instance!;
        saves.Startup_SaveSystem();
        saves.InitializeCloudSaves();
        saves.DoInitialLocalLoad();
        return saves;
    }

    private static void SolveAll(GameSaveManager saves)
    {
        for (var id = 0; id < Solved; id++)
            saves.SaveGameData(id % 2 == 0 ? PuzzleType.Sudoku : PuzzleType.PictureCross, id, null, 3, 600, true, true);
    }

    private static TimeSpan OpenContent() =>
        InNewGame(static _ =>
        {
            // The first start copies the content that comes with the game, so only measure the second one.
            var content = PuzzleDataManager.instance!;
            content.LoadData();
            content.Database!.Dispose();
            return Benchmark.Time(content.LoadData);
        });

    private static TimeSpan InNewGame(Func<World, TimeSpan> measure)
    {
        var folder = Directory.CreateTempSubdirectory("gridwise-bench");
        AllScenes.Register();
        TimeSpan taken;
        using (var world = new World(new WorldOptions { DataFolder = folder.FullName, Headless = true }))
        {
            world.LoadScene("Puzzle Data");
            taken = measure(world);
        }
        folder.Delete(true);
        return taken;
    }
}
