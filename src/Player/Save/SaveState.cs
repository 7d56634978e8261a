namespace Gridwise.Player.Save;

/// <summary>The player's state in memory, one for each running game.</summary>
internal sealed class SaveState
{
    public Statistics Stats = new();
    public Tasks Tasks = new();
    public Rewards Rewards = new();

    public int CloudCoins = GameSaveManager.default_coins, CloudTokens = GameSaveManager.default_tokens;

    public bool LoadedSettings, LocalCurrencyValid, DefaultSaveData, CloudSavingReady, CloudSaveAvailable, DoneLocalLoad, DoneCloudLoad;

    /// <summary>Nothing is written before something has been read, or the first save would replace the player's with an empty one.</summary>
    public bool ReadOnce;

    public readonly Dictionary<string, CloudPuzzleTable> PuzzleTables = [];
}
