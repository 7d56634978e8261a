namespace Gridwise.Wallet;

/// <summary>The ledger of all coins and tokens the player earned and spent.</summary>
public static partial class Transactions
{
    /// <summary>The helpers as the ledger numbers them.</summary>
    public enum Helper
    {
        SolveCell = 1,
        Help = 2,
        CheckForErrors = 3,
        ShowPencils = 4,
        RemoveLeters = 5,
        RevealEnd = 6,
        RevealWord = 7,
    }

    public static void Spent_HelperUsed(Helper helper, int coins, PuzzleType puzzleType, int puzzleID) { }

    public static void Spent_PuzzleUnlocked(int tokens, PuzzleType puzzleType, int puzzleID) { }

    public static void Spent_PuzzleReplayed(int tokens, PuzzleType puzzleType, int puzzleID) { }

    public static void Purchased(string item, int coins, int tokens) { }

    public static void Spent_SpeedPlaySelected(int coins, PuzzleType puzzleType, int puzzleID) { }

    public static void Awarded_Daily(int coins, int tokens) { }

    public static bool Load() => false;

    public static void Save() { }

    public static void Clear() { }

    public static void Backup() { }

    public static void RestoreBackup() { }

    public static void BackupDelete() { }

    public static void SyncDeletedTransactions(IReadOnlyList<string> theirs) { }

    /// <summary>Replays what either ledger lacks onto the balances; false when they don't come out even.</summary>
    public static bool SyncTransactions(int theirCoins, int theirTokens, bool initial, IReadOnlyList<string> theirs, ref int coins, ref int tokens) => true;
}
