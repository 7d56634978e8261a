namespace Gridwise.Player.Content;

/// <summary>Single puzzles: from the content into models, each built once and then kept.</summary>
public sealed partial class PuzzleDataManager
{
    private readonly Dictionary<(PuzzleType, int), PuzzleData> loaded = [];

    /// <summary>The loaded model of a puzzle, or null. Never loads one.</summary>
    public PuzzleData? GetPuzzle(PuzzleType type, int puzzleID) => loaded.GetValueOrDefault((Kinds.CountsAs(type), puzzleID));

    public T? GetPuzzle<T>(PuzzleType type, int puzzleID) where T : PuzzleData => GetPuzzle(type, puzzleID) as T;

    public bool IsPuzzleLoaded(PuzzleType type, int puzzleID) => GetPuzzle(type, puzzleID) is not null;

    /// <summary>Makes sure a puzzle's model is there; false when there is no such kind or row.</summary>
    public bool ImportPuzzle(PuzzleType type, int puzzleID) => IsPuzzleLoaded(type, puzzleID) || Import(type, puzzleID);

    public void RemoveLoadedPuzzles() => loaded.Clear();

    private bool Import(PuzzleType type, int puzzleID)
    {
        if (ModelKinds.Find(type) is not { } kind || getLoadTableName(type) is not { } table) return false;
        var made = false;
        Query($"SELECT * FROM \"{table}\" WHERE PuzzleID=?", row =>
        {
            var save = retrieveSave(type, puzzleID, out var completed, out var awarded, out var duration);
            if (ReadPuzzle(kind, type, puzzleID, row, save, completed) is not { } model) return;
            model.puzzleAwarded = awarded;
            model.Duration = duration;
            model.TakeNotes(Saves.RetreiveNotes(type, puzzleID));
            model.needsSaving = false;
            loaded[(Kinds.CountsAs(type), puzzleID)] = model;
            made = true;
        }, puzzleID);
        return made;
    }

    /// <summary>A puzzle that can't be read costs the player that puzzle, and a save that can't be read what was done on it: never the page.</summary>
    public static PuzzleData? ReadPuzzle(ModelKind kind, PuzzleType type, int puzzleID, ContentRow row, byte[]? save, int completed)
    {
        try
        {
            if (kind.Read(type, puzzleID, row, save, completed) is { } model) return model;
            World.Log.Error($"{type} {Numbers.OfPuzzle(puzzleID)} has a content row that makes no sense.");
            return null;
        }
        catch (Exception exception)
        {
            World.Log.Error($"Reading {type} {Numbers.OfPuzzle(puzzleID)}{(save is null ? "" : ", which starts afresh")}", exception);
            return save is null ? null : ReadPuzzle(kind, type, puzzleID, row, null, completed);
        }
    }
}
