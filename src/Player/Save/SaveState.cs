namespace Gridwise.Player.Save;

/// <summary>The player's data in memory.</summary>
internal sealed class SaveState
{
    public Statistics Stats = new();
    public Tasks Tasks = new();
    public Rewards Rewards = new();

    public int CloudCoins = GameSaveManager.default_coins;
    public int CloudTokens = GameSaveManager.default_tokens;

    public bool LoadedSettings;
    public bool LocalCurrencyValid;
    public bool DefaultSaveData;
    public bool CloudSavingReady;
    public bool CloudSaveAvailable;
    public bool DoneLocalLoad;
    public bool DoneCloudLoad;

    /// <summary>Whether a save was read. Nothing may be written before that, or an empty save would replace the player's.</summary>
    public bool ReadOnce;

    public readonly Dictionary<string, CloudPuzzleTable> PuzzleTables = [];
}
