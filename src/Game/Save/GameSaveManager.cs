/*
 * Gives the rest of the game its access to the live manager and to the clock that decisions about
 * days go by. The puzzle methods here store nothing and answer with false, null, zeros or empty
 * lists, so callers see each puzzle as having no save.
 */
namespace Gridwise.Save;

/// <summary>The one owner of the player's saved state.</summary>
public sealed partial class GameSaveManager : Component
{
    private static readonly WorldLocal<GameSaveManager?> Live = new();

    /// <summary>
    /// A destroyed manager counts as none, so callers must expect null even after one has existed.
    /// </summary>
    public static GameSaveManager? instance => Live.Value is { Destroyed: false } live ? live : null;

    /// <summary>The date and time all decisions about days go by.</summary>
    public static DateTime TimeNow => World.Clock.Date;

    public Statistics Statistics { get; } = new();
    public Tasks Tasks { get; } = new();

    public bool SaveGameData(PuzzleType type, int id, byte[]? save, int completed, int seconds, bool awarded, bool writeOut) => false;

    public void SavePuzzleUnlocked(PuzzleType type, int id, PuzzleDifficulty difficulty) { }

    public void SetPuzzleAwarded(PuzzleType type, int id) { }

    public void DeleteGameData(PuzzleType type, int id) { }

    public void ResetGameData(PuzzleType type, int id) { }

    public byte[]? RetreiveSaveData(PuzzleType type, int id, out int completed, out bool awarded, out int seconds)
    {
        completed = seconds = 0;
        awarded = false;
        return null;
    }

    public bool RetreiveUnlocked(PuzzleType type, int id, out PuzzleDifficulty difficulty, out bool complete)
    {
        // The out values are set although the answer is false; NotSpecified then stands for no
        // unlocked difficulty.
        difficulty = PuzzleDifficulty.NotSpecified;
        complete = false;
        return false;
    }

    /// <summary>
    /// The chained assignment sets both out values to false and returns that same false.
    /// </summary>
    public bool RetreiveCompleted(PuzzleType type, int id, out bool inProgress, out bool awarded) => inProgress = awarded = false;

    public List<int> RetreiveSavePuzzleIDs(PuzzleType type) => [];

    public List<int> FindPuzzlesInProgress(PuzzleType type, bool ignoreAwarded) => [];

    public bool RecomputePuzzleStats(PuzzleType type, ref List<int> awarded) => false;
}
