namespace Gridwise.Player.Save;

/// <summary>The save's data about puzzles.</summary>
public sealed partial class GameSaveManager
{
    internal static CloudPuzzleTable? FindTable(PuzzleType type) => Now.PuzzleTables.GetValueOrDefault(PuzzleDataManager.getTableName(type));

    /// <summary>The puzzles that other players have opened on this computer, each with the name of its table.</summary>
    internal static HashSet<(string Table, int ID)> FindOpenedByOthers()
    {
        var opened = new HashSet<(string, int)>();
        foreach (var (name, table) in Now.PuzzleTables)
        {
            var key = CloudPuzzleTable.KeyOf(name);
            foreach (
                var other in World.Preferences.Keys.Where(other =>
                    other.EndsWith($".{key}", StringComparison.Ordinal) && other != CloudSaveManager.makeKey(key)
                )
            )
                opened.UnionWith(CloudPuzzleTable.ReadIDs(World.Preferences.GetString(other)).Select(id => (name, id)));
        }
        return opened;
    }

    private static bool PuzzlesAreSaved => Settings.Save_Puzzles.Value;

    public bool SaveGameData(
        PuzzleType type,
        int id,
        byte[]? save,
        int completed,
        int seconds,
        bool awarded,
        bool writeOut,
        byte[]? notes = null,
        bool isMerged = false
    )
    {
        if (!PuzzlesAreSaved || FindTable(type) is not { } table)
            return false;
        table.Store(id, awarded, completed, seconds, completed == 0 && save is { Length: > 0 } ? null : save, notes, isMerged);
        needsSaving |= writeOut;
        return true;
    }

    public void SetPuzzleAwarded(PuzzleType type, int id)
    {
        if (!PuzzlesAreSaved || FindTable(type) is not { } table)
            return;
        table.Decode(id, out _, out var completed, out var seconds, out var save);
        table.Store(id, true, completed, seconds, save);
        needsSaving = true;
    }

    public void SavePuzzleUnlocked(PuzzleType type, int id, PuzzleDifficulty difficulty)
    {
        if (!PuzzlesAreSaved || FindTable(type) is not { } table)
            return;
        table.GetCompletedAwarded(id, out _, out var awarded);
        table.Store(id, awarded, difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium or PuzzleDifficulty.Hard ? -(int)difficulty : 0, 0, null);
        needsSaving = true;
    }

    public void DeleteGameData(PuzzleType type, int id)
    {
        FindTable(type)?.Remove(id);
        needsSaving = true;
    }

    public void ResetGameData(PuzzleType type, int id)
    {
        if (!PuzzlesAreSaved)
            return;
        FindTable(type)?.Delete(id);
        needsSaving = true;
    }

    public byte[]? RetreiveSaveData(PuzzleType type, int id, out int completed, out bool awarded, out int seconds)
    {
        byte[]? save = null;
        (completed, awarded, seconds) = (0, false, 0);
        return PuzzlesAreSaved && FindTable(type)?.Decode(id, out awarded, out completed, out seconds, out save) == true ? save : null;
    }

    /// <summary>The notes stored after a puzzle's board.</summary>
    public byte[] RetreiveNotes(PuzzleType type, int id) => PuzzlesAreSaved && FindTable(type) is { } table ? table.GetNotes(id) : [];

    public List<int> RetreiveSavePuzzleIDs(PuzzleType type) => FindTable(type)?.Records.Keys.ToList() ?? [];

    /// <summary>Whether the save has a record of the puzzle. Difficulty and completion stay unset.</summary>
    public bool RetreiveUnlocked(PuzzleType type, int id, out PuzzleDifficulty difficulty, out bool complete)
    {
        difficulty = PuzzleDifficulty.NotSpecified;
        complete = false;
        return FindTable(type)?.GetCompletedAwarded(id, out _, out _) == true;
    }

    public bool RetreiveCompleted(PuzzleType type, int id, out bool inProgress, out bool awarded)
    {
        var completed = 0;
        inProgress = awarded = false;
        if (!PuzzlesAreSaved || FindTable(type)?.GetCompletedAwarded(id, out completed, out awarded) != true)
            return false;
        inProgress = completed <= 0;
        return completed > 0;
    }

    public bool RetreiveInProgress(PuzzleType type, int id)
    {
        RetreiveCompleted(type, id, out var inProgress, out _);
        return inProgress;
    }

    public List<int> FindPuzzlesInProgress(PuzzleType type, bool ignoreAwarded) => FindTable(type)?.GetPuzzlesInProgress(ignoreAwarded) ?? [];
}
