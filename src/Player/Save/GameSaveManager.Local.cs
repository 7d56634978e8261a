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

    /// <summary>Reads what this computer holds. Only after it may anything be written.</summary>
    public void DoInitialLocalLoad()
    {
        var loaded = LoadLocal();
        loaded |= convertDBToCloud(!loaded);
        defaultSaveData = !loaded;
        Now.ReadOnce = true;
        Done_LocalLoad = true;
    }

    /// <summary>False when there is no save.</summary>
    private static bool LoadLocal()
    {
        Now.LoadedSettings = Now.LocalCurrencyValid = LoadSettings();
        var loaded = ReadParts() | Now.LoadedSettings | Transactions.Load();
        foreach (var (name, table) in Now.PuzzleTables) table.Load(CloudSaveManager.GetDictionary_IS(CloudPuzzleTable.KeyOf(name), true));
        return loaded;
    }

    /// <summary>Writes all that has changed: each part by itself, so that a failure in one costs no other.</summary>
    public bool CloudPerformSave()
    {
        if (!Now.ReadOnce || SavingDisabled || !Settings.Save_Settings.Value) return false;
        World.Guard("Saving the puzzles", () =>
        {
            foreach (var (name, table) in Now.PuzzleTables) table.Save(name);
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

    /// <summary>Forgets all that belongs to the player, before another save is read.</summary>
    public void Cloud_ClearAllLocalData()
    {
        Now.LocalCurrencyValid = false;
        Now.ReadOnce = false;
        // This also marks each part as changed, so that the disk loses what the next save doesn't have.
        foreach (var part in SaveParts.All) part.Forget();
        Money.ForgetWaiting();
        Startup();
        foreach (var table in Now.PuzzleTables.Values) table.Clear();
        Now.Stats = new Statistics();
        Now.Tasks = new Tasks();
        Now.Rewards = new Rewards();
        Transactions.Clear();
        PuzzleDataManager.instance?.RemoveLoadedPuzzles();
    }
}
