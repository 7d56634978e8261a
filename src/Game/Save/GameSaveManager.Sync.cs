namespace Gridwise.Save;

/// <summary>Loads the whole save and writes it, and settles what to do when another computer has a different one.</summary>
public sealed partial class GameSaveManager
{
    private bool started;
    private bool aborted;

    public string local_lastsave_date { get; private set; } = "";
    public string cloud_lastsave_date { get; private set; } = "";

    /// <summary>The two purses can't be brought together: the player has to say which save to keep.</summary>
    public bool AwaitsChoice => aborted;

    /// <summary>What the shared save holds.</summary>
    public (int Coins, int Tokens) SharedPurse => (Now.CloudCoins, Now.CloudTokens);

    public void InitializeCloudSaves()
    {
        if (started) return;
        started = true;
        CloudSaveManager.Initialize(false);
        aborted = SavingDisabled = false;
        CloudSavingReady = CloudSaveManager.IsInUse();
    }

    /// <summary>Reads what this computer holds. Only after it may anything be written.</summary>
    public void DoInitialLocalLoad()
    {
        aborted = false;
        var loaded = loadAllCloudData(true);
        if (!loaded) loaded = convertDBToCloud();
        defaultSaveData = !loaded;
        Now.ReadOnce = true;
        Done_LocalLoad = true;
    }

    /// <summary>Reads the copy that the player's computers share and unites it with this one's.</summary>
    public void LoadFromCloud()
    {
        if (!CloudSaveManager.IsInUse()) return;
        loadAllCloudData(false);
        Done_CloudLoad = true;
    }

    public bool loadAllCloudData(bool local)
    {
        Now.LoadedSettings = CloudLoad_Settings(local) || (!local && Now.LoadedSettings);
        if (local) local_lastsave_date = CloudSaveManager.GetString("qvxl.settings.lastran", true);
        else cloud_lastsave_date = CloudSaveManager.GetString("qvxl.settings.lastran", false);
        var loaded = LoadRecords(local) | Now.LoadedSettings;
        if (local) loaded |= Transactions.Load();
        CloudLoad_Puzzles(local);
        if (local)
        {
            if (Now.LoadedSettings) (Now.Coins, Now.Tokens) = (Now.CloudCoins, Now.CloudTokens);
            Now.LocalCurrencyValid = Now.LoadedSettings;
            return loaded;
        }
        CloudSaveAvailable = Now.LoadedSettings;
        return UnitePurses(loaded);
    }

    /// <summary>Writes all that has changed: each part by itself, so that a failure in one costs no other.</summary>
    public bool CloudPerformSave()
    {
        if (!Now.ReadOnce || SavingDisabled || !CONFIGPU.GetBool("Save_Settings", true)) return false;
        if (CloudSaveManager.Status is not (CloudSaveManager.STATUS.Available or CloudSaveManager.STATUS.SignedOut or CloudSaveManager.STATUS.SignedOut_Uninitialized)) return false;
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
        CloudSaveManager.NoteSeen();
        CloudSaveManager.LocalDirty = false;
        needsSaving = false;
        World.Preferences.Save();
        return true;
    }

    /// <summary>Forgets all that belongs to the player, before another save is read.</summary>
    public void Cloud_ClearAllLocalData()
    {
        aborted = false;
        Now.LocalCurrencyValid = false;
        Now.ReadOnce = false;
        RecordedActions.Clear();
        Now.IssuesAccessed.Value.Clear();
        Now.Puzzle = Now.Day = default;
        Startup();
        foreach (var table in Now.PuzzleTables.Values) table.Clear();
        Now.Stats = new Statistics();
        Now.Tasks = new Tasks();
        Transactions.Clear();
        PuzzleDataManager.instance?.RemoveLoadedPuzzles();
    }

    /// <summary>The player keeps the save of this computer, or takes the shared one.</summary>
    public void ChooseSave(bool keepLocal)
    {
        Cloud_ClearAllLocalData();
        if (keepLocal)
        {
            DoInitialLocalLoad();
            CloudSaveManager.ReplaceShared();
        }
        else
        {
            loadAllCloudData(false);
            Now.ReadOnce = true;
        }
        SavingDisabled = false;
        PuzzleDataManager.instance?.RecomputeAllPuzzleStats();
        ForceSave();
    }

    /// <summary>Replays what either ledger lacks. Purses that don't come out even are left as they were, and the player is asked.</summary>
    private bool UnitePurses(bool loaded)
    {
        var (coins, tokens) = (Coins, Tokens);
        Transactions.SyncDeletedTransactions(CloudSaveManager.GetList_S("qvxl.deleted.transactions", false));
        if (!Transactions.SyncTransactions(Now.CloudCoins, Now.CloudTokens, CloudSaveManager.GetList_S("qvxl.transactions", false), ref coins, ref tokens))
        {
            aborted = SavingDisabled = true;
            return false;
        }
        (Now.Coins, Now.Tokens) = (coins, tokens);
        if (Now.CloudStats is { } statistics)
        {
            if (defaultSaveData) Now.Stats = statistics;
            else Stats.Merge(statistics);
            Stats.XP_NeedsSaving = true;
            Now.CloudStats = null;
        }
        defaultSaveData &= !loaded;
        needsSaving = true;
        return loaded;
    }
}
