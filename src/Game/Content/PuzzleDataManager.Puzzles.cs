namespace Gridwise.Content;

/// <summary>Single puzzles: from the content into models, each built once and then kept.</summary>
public sealed partial class PuzzleDataManager
{
    private readonly Dictionary<(PuzzleType, int), PuzzleData> loaded = [];
    private readonly Dictionary<int, List<string>> WordGuessDictionary = [];

    /// <summary>The loaded model of a puzzle, or null. Never loads one.</summary>
    public PuzzleData? GetPuzzle(PuzzleType type, int puzzleID) => loaded.GetValueOrDefault((PuzzleKinds.Cache(type), puzzleID));

    public T? GetPuzzle<T>(PuzzleType type, int puzzleID) where T : PuzzleData => GetPuzzle(type, puzzleID) as T;

    public bool IsPuzzleLoaded(PuzzleType type, int puzzleID) => GetPuzzle(type, puzzleID) is not null;

    /// <summary>Makes sure a puzzle's model is there; false when there is no such kind or row.</summary>
    public bool ImportPuzzle(PuzzleType type, int puzzleID) => IsPuzzleLoaded(type, puzzleID) || Import(type, puzzleID, null);

    /// <summary>Builds a loaded model anew after its content row was replaced; what the player did since the last save is written first.</summary>
    public void ReimportPuzzle(PuzzleType type, int puzzleID, PuzzleData model) =>
        World.Guard($"Reloading {type} {puzzleID}", () => Import(type, puzzleID, model));

    public void RemoveLoadedPuzzles() => loaded.Clear();

    /// <summary>The words of a length that the guessing game accepts.</summary>
    public IReadOnlyList<string> GetWordGuessDictionary(int length)
    {
        if (WordGuessDictionary.TryGetValue(length, out var known)) return known;
        var words = new List<string>();
        if (Query($"SELECT Word FROM WordGuessDic_{length}", row => words.Add(row.Text("Word")))) WordGuessDictionary[length] = words;
        return words;
    }

    /// <summary>Whether a row of letters spells a rude word, or a run of the answer's own letters.</summary>
    public bool CheckRudeWords(string checkString, string answerString)
    {
        foreach (var word in rude_words ?? [])
        {
            // The list is sorted by length.
            if (word.Length > checkString.Length) break;
            if (word.Length > 0 && checkString.Contains(word, StringComparison.Ordinal)) return true;
        }
        var run = answerString.Length >= 4 ? 4 : 3;
        for (var start = 0; start + run <= answerString.Length; start++)
            if (checkString.Contains(answerString.Substring(start, run), StringComparison.Ordinal)) return true;
        return false;
    }

    private bool Import(PuzzleType type, int puzzleID, PuzzleData? existing)
    {
        if (PuzzleKinds.Find(type) is not { } kind || getLoadTableName(type) is not { } table) return false;
        if (existing is { NeedsSaving: true }) SavePuzzle(type, puzzleID);
        var made = false;
        Query($"SELECT * FROM \"{table}\" WHERE PuzzleID=?", row =>
        {
            var save = retrieveSave(type, puzzleID, out var completed, out var awarded, out var duration);
            var model = existing ?? kind.Make();
            model.ID = puzzleID;
            model.puzzleAwarded = awarded;
            model.activeDurationSeconds = duration;
            if (!kind.Create(model, row, save, completed))
            {
                World.Log.Error($"{type} {puzzleID} has a content row that makes no sense.");
                return;
            }
            model.needsSaving = false;
            loaded[(PuzzleKinds.Cache(type), puzzleID)] = model;
            made = true;
        }, puzzleID);
        return made;
    }
}
