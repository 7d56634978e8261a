namespace Gridwise.Save;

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
        if (!loaded) loaded = convertDBToCloud();
        defaultSaveData = !loaded;
        Now.ReadOnce = true;
        Done_LocalLoad = true;
    }

    /// <summary>False when there is no save.</summary>
    private static bool LoadLocal()
    {
        Now.LoadedSettings = Now.LocalCurrencyValid = LoadSettings();
        var loaded = LoadRecords(true) | Now.LoadedSettings | Transactions.Load();
        foreach (var (name, table) in Now.PuzzleTables) table.Load(CloudSaveManager.GetDictionary_IS(CloudPuzzleTable.KeyOf(name), true));
        return loaded;
    }

    /// <summary>Writes all that has changed: each part by itself, so that a failure in one costs no other.</summary>
    public bool CloudPerformSave()
    {
        if (!Now.ReadOnce || SavingDisabled || !CONFIGPU.GetBool("Save_Settings", true)) return false;
        World.Guard("Saving the puzzles", () =>
        {
            foreach (var (name, table) in Now.PuzzleTables) table.Save(name);
        });
        World.Guard("Saving the options", SaveOptions);
        World.Guard("Saving the statistics", SaveStatistics);
        World.Guard("Saving the balances", SaveBalances);
        World.Guard("Saving the suggestions and cards", SaveTasksAndCards);
        World.Guard("Saving the records", SaveRecords);
        World.Guard("Saving the ledger", Transactions.Save);
        World.Guard("Saving the features' own records", () => GameSave_Cloud.SaveToCloud());
        World.Guard("Saving the time", SaveLastRun);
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
        ClearRecords();
        // What the next save doesn't have goes from the disk too.
        Now.RecordedActions.Dirty = Now.HiddenPuzzles.Dirty = Now.HiddenIssues.Dirty = Now.HiddenSnippets.Dirty = Now.IssuesAccessed.Dirty = Now.Notices.Dirty = Now.Events.Dirty = Now.EventAdjustments.Dirty = true;
        Now.Puzzle = Now.Day = default;
        Startup();
        foreach (var table in Now.PuzzleTables.Values) table.Clear();
        Now.Stats = new Statistics();
        Now.Tasks = new Tasks();
        Now.Rewards = new Rewards();
        Transactions.Clear();
        PuzzleDataManager.instance?.RemoveLoadedPuzzles();
    }
}
