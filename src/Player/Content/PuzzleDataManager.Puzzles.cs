namespace Gridwise.Player.Content;

/// <summary>Loads single puzzles from the content, and caches their models.</summary>
public sealed partial class PuzzleDataManager
{
    private readonly Dictionary<(PuzzleType, int), PuzzleData> loaded = [];

    /// <summary>The cached model of a puzzle, or null. Doesn't load anything.</summary>
    public PuzzleData? GetPuzzle(PuzzleType type, int puzzleID) => loaded.GetValueOrDefault((Kinds.CountsAs(type), puzzleID));

    public T? GetPuzzle<T>(PuzzleType type, int puzzleID)
        where T : PuzzleData => GetPuzzle(type, puzzleID) as T;

    public bool IsPuzzleLoaded(PuzzleType type, int puzzleID) => GetPuzzle(type, puzzleID) is not null;

    /// <summary>Loads a puzzle's model unless it is cached; false if the kind or the content row doesn't exist.</summary>
    public bool ImportPuzzle(PuzzleType type, int puzzleID) => IsPuzzleLoaded(type, puzzleID) || Import(type, puzzleID);

    public void RemoveLoadedPuzzles() => loaded.Clear();

    private bool Import(PuzzleType type, int puzzleID)
    {
        if (ModelKinds.Find(type) is not { } kind || getLoadTableName(type) is not { } table)
            return false;
        var made = false;
        Query(
            $"SELECT * FROM \"{table}\" WHERE PuzzleID=?",
            row =>
            {
                var save = retrieveSave(type, puzzleID, out var completed, out var awarded, out var duration);
                if (ReadPuzzle(kind, type, puzzleID, row, save, completed) is not { } model)
                    return;
                model.puzzleAwarded = awarded;
                model.Duration = duration;
                model.TakeNotes(Saves.RetreiveNotes(type, puzzleID));
                model.needsSaving = false;
                loaded[(Kinds.CountsAs(type), puzzleID)] = model;
                made = true;
            },
            puzzleID
        );
        return made;
    }

    /// <summary>Builds a puzzle's model. If that fails with the player's save, the puzzle starts over; null if the content itself can't be read.</summary>
    public static PuzzleData? ReadPuzzle(ModelKind kind, PuzzleType type, int puzzleID, ContentRow row, byte[]? save, int completed)
    {
        try
        {
            if (kind.Read(type, puzzleID, row, save, completed) is { } model)
                return model;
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
