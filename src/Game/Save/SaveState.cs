namespace Gridwise.Save;

/// <summary>The player's state in memory, one for each running game.</summary>
internal sealed class SaveState
{
    public Statistics Stats = new();
    public Tasks Tasks = new();
    public Rewards Rewards = new();

    public int Coins = GameSaveManager.default_coins, Tokens = GameSaveManager.default_tokens;
    public int CloudCoins = GameSaveManager.default_coins, CloudTokens = GameSaveManager.default_tokens;

    /// <summary>Won and not yet collected: for a solved puzzle, and for the new day.</summary>
    public PendingReward Puzzle, Day;

    public float MusicVolume = 0.25f, SfxVolume = 0.75f;
    public int InkIndex = 1;

    public bool LoadedSettings, LocalCurrencyValid, DefaultSaveData, CloudSavingReady, CloudSaveAvailable, DoneLocalLoad, DoneCloudLoad;

    /// <summary>Nothing is written before something has been read, or the first save would replace the player's with an empty one.</summary>
    public bool ReadOnce;

    public readonly Dictionary<string, CloudPuzzleTable> PuzzleTables = [];
    public readonly DirtySection<List<string>> RecordedActions = new([]);
    public readonly DirtySection<Dictionary<PuzzleType, List<int>>> HiddenPuzzles = new([]);
    public readonly DirtySection<List<int>> HiddenIssues = new([]);
    public readonly DirtySection<List<int>> HiddenSnippets = new([]);
    public readonly DirtySection<Dictionary<int, DateTime>> IssuesAccessed = new([]);
    public readonly DirtySection<Dictionary<int, Notice.Status>> Notices = new([]);
    public readonly DirtySection<Dictionary<int, CloudEvent>> Events = new([]);
    public readonly DirtySection<Dictionary<int, string>> EventAdjustments = new([]);

    /// <summary>What other computers have done on events that this one holds too.</summary>
    public readonly List<CloudEvent> EventNews = [];
}

/// <summary>A reward the player has won and not collected yet.</summary>
internal record struct PendingReward(int Coins, int Tokens);

/// <summary>A part of the save that remembers whether it has unwritten changes.</summary>
internal sealed class DirtySection<T>(T value)
{
    public readonly T Value = value;
    public bool Dirty;
}
