namespace Gridwise.Player.Save;

/// <summary>Loads this computer's save and writes it.</summary>
public sealed partial class GameSaveManager
{
    public void InitializeCloudSaves()
    {
        CloudSaveManager.Initialize(false);
        SavingDisabled = false;
        CloudSavingReady = CloudSaveManager.IsInUse();
    }

    /// <summary>Reads this computer's save. Nothing may be written before that.</summary>
    public void DoInitialLocalLoad()
    {
        var loaded = LoadLocal();
        loaded |= convertDBToCloud(!loaded);
        defaultSaveData = !loaded;
        Now.ReadOnce = true;
        Done_LocalLoad = true;
    }

    /// <summary>False if there is no save.</summary>
    private static bool LoadLocal()
    {
        Now.LoadedSettings = Now.LocalCurrencyValid = LoadSettings();
        var loaded = ReadParts() | Now.LoadedSettings | Transactions.Load();
        foreach (var (name, table) in Now.PuzzleTables)
            table.Load(CloudSaveManager.GetDictionary_IS(CloudPuzzleTable.KeyOf(name), true));
        return loaded;
    }

    /// <summary>Writes everything that has changed. If one part fails, the others are still written.</summary>
    public bool CloudPerformSave()
    {
        if (!Now.ReadOnce || SavingDisabled || !Settings.Save_Settings.Value)
            return false;
        World.Guard("Saving the puzzles", () =>
        {
            foreach (var (name, table) in Now.PuzzleTables)
                table.Save(name);
        });
        CloudSaveManager.Set(SaveKeys.Version, SaveSettingsVersion);
        SaveChangedParts();
        World.Guard("Saving the statistics", SaveStatistics);
        World.Guard("Saving the balances", SaveBalances);
        World.Guard("Saving the suggestions and cards", SaveTasksAndCards);
        World.Guard("Saving the ledger", Transactions.Save);
        World.Guard("Saving the features' own records", () => GameSave_Cloud.SaveToCloud());
        World.Guard("Saving the time", SaveLastRun);
        World.Guard("Saving the facts of this computer", Installation.Save);
        World.Guard("Saving the help desk's log", () => HSX.Instance?.Save());
        CloudSaveManager.SaveBooks();
        CloudSaveManager.LocalDirty = false;
        needsSaving = false;
        untold = true;
        World.Preferences.Save();
        return true;
    }

    /// <summary>Clears all of the player's data in memory, before another save is read.</summary>
    public void Cloud_ClearAllLocalData()
    {
        Now.LocalCurrencyValid = false;
        Now.ReadOnce = false;
        // This also marks each part as changed, so that values missing in the next save are deleted from the disk.
        foreach (var part in SaveParts.All)
            part.Forget();
        Money.ForgetWaiting();
        Startup();
        foreach (var table in Now.PuzzleTables.Values)
            table.Clear();
        Now.Stats = new Statistics();
        Now.Tasks = new Tasks();
        Now.Rewards = new Rewards();
        Transactions.Clear();
        PuzzleDataManager.instance?.RemoveLoadedPuzzles();
    }
}
