namespace Gridwise.Player.Content;

/// <summary>Moves progress between the loaded models and the player's save.</summary>
public sealed partial class PuzzleDataManager
{
    private static GameSaveManager Saves => GameSaveManager.instance!;

    /// <summary>Saves a loaded puzzle if it has changed.</summary>
    public void SavePuzzle(PuzzleType type, int puzzleID, bool isMerged = false)
    {
        if (GetPuzzle(type, puzzleID) is not { NeedsSaving: true } model)
            return;
        if (
            !Saves.SaveGameData(
                Kinds.CountsAs(type),
                puzzleID,
                model.GetSave(),
                model.CompletedIncludingDifficulty,
                model.Duration,
                model.Awarded,
                true,
                model.GetNotes(),
                isMerged
            )
        )
            return;
        model.SaveCompleted();
        KeepIssueOf(type, puzzleID);
    }

    /// <summary>Records that the player has paid for a puzzle, and starts it at the chosen difficulty.</summary>
    public void SavePuzzleUnlocked(PuzzleType type, int puzzleID, PuzzleDifficulty difficulty)
    {
        Saves.SavePuzzleUnlocked(type, puzzleID, difficulty);
        KeepIssueOf(type, puzzleID);
        if (GetPuzzle(type, puzzleID) is not { } model)
            return;
        model.MarkAsRestarted();
        if (difficulty != PuzzleDifficulty.NotSpecified)
            model.SetDifficultyLevel(difficulty);
        model.needsSaving = false;
    }

    public PuzzleData? ForceCompleted(PuzzleType type, int puzzleID, bool writeOut)
    {
        Saves.SaveGameData(type, puzzleID, null, 1, 1000, true, writeOut);
        var model = GetPuzzle(type, puzzleID);
        model?.MarkAsCompleted();
        return model;
    }

    public PuzzleData? ForceUncompleted(PuzzleType type, int puzzleID)
    {
        Saves.DeleteGameData(type, puzzleID);
        var model = GetPuzzle(type, puzzleID);
        model?.MarkAsUncomplete();
        return model;
    }

    /// <summary>Deletes the player's progress on a puzzle. It is then loaded from the content again.
    /// For all three kinds of crossword, pass Crossword, as they share their saves; the other two do nothing.</summary>
    public void DeletePuzzle(PuzzleType type, int puzzleID)
    {
        if (type is PuzzleType.Crossword_Challenger or PuzzleType.Crossword_Diamond)
            return;
        if (type == PuzzleType.PictureCrossColor)
            type = PuzzleType.PictureCross;
        if (ModelKinds.Find(type) is null)
            return;
        loaded.Remove((type, puzzleID));
        Saves.ResetGameData(type, puzzleID);
    }

    /// <summary>Applies progress from another computer; true if that changes the suggested tasks.</summary>
    public bool RemotePuzzleSaveChanged(PuzzleType type, int puzzleID)
    {
        var save = retrieveSave(type, puzzleID, out var completed, out var awarded, out _);
        if (completed == 0 && save is { Length: > 0 })
            save = null;
        if (GetPuzzle(type, puzzleID) is { } model)
            World.Guard($"Taking in the save of {type} {Numbers.OfPuzzle(puzzleID)}", () =>
            {
                model.RemoteSaveChanged(save, completed, awarded);
                model.TakeNotes(Saves.RetreiveNotes(type, puzzleID));
                SavePuzzle(type, puzzleID, isMerged: true);
            });
        if (completed <= 0)
            return false;
        ManageIssues.instance?.UpdatePuzzleCompleted(type, puzzleID, false);
        if (!GameSaveManager.tasks.RemotePuzzleCompleted(type, puzzleID))
            return false;
        ManageIssues.instance?.hubScreen?.TasksChangedRemotely();
        return true;
    }

    public static byte[]? retrieveSave(PuzzleType type, int puzzleID, out int completed, out bool awarded, out int duration) =>
        Saves.RetreiveSaveData(type, puzzleID, out completed, out awarded, out duration);

    /// <summary>Whether the player has unlocked the puzzle. Difficulty and completion are only known if the puzzle is loaded.</summary>
    public bool IsPuzzleUnlocked(PuzzleType type, int puzzleID, out PuzzleDifficulty difficulty, out bool isComplete)
    {
        if (GetPuzzle(type, puzzleID) is not { DifficultyChosen: true } model)
            return retrievePuzzleUnlockedFromSave(type, puzzleID, out difficulty, out isComplete);
        difficulty = model.Difficulty;
        isComplete = model.Completed;
        return true;
    }

    public static bool retrievePuzzleUnlockedFromSave(PuzzleType type, int puzzleID, out PuzzleDifficulty difficulty, out bool isComplete) =>
        Saves.RetreiveUnlocked(type, puzzleID, out difficulty, out isComplete);

    public static bool retrievePuzzleCompletedFromSave(PuzzleType type, int puzzleID, out bool inProgress) =>
        Saves.RetreiveCompleted(type, puzzleID, out inProgress, out _);

    public static bool retrievePuzzleCompletedAwardedFromSave(PuzzleType type, int puzzleID, out bool inProgress, out bool awarded) =>
        Saves.RetreiveCompleted(type, puzzleID, out inProgress, out awarded);

    public bool IsPuzzleInProgress(PuzzleType type, int puzzleID) => IsPuzzleInProgress2(type, puzzleID, out _);

    public bool IsPuzzleInProgress2(PuzzleType type, int puzzleID, out bool completed)
    {
        completed = IsPuzzleCompleted(type, puzzleID, out var inProgress);
        return inProgress;
    }

    public static void SetPuzzleAwarded(PuzzleType type, int puzzleID) => Saves.SetPuzzleAwarded(type, puzzleID);

    public bool IsPuzzleCompleted(PuzzleType type, int puzzleID, out bool inProgress)
    {
        inProgress = false;
        if (GetPuzzle(type, puzzleID) is { } model)
        {
            if (model.Completed)
                return true;
            if (model.NeedsSaving || model.DifficultyChosen)
            {
                inProgress = true;
                return false;
            }
        }
        return retrievePuzzleCompletedFromSave(type, puzzleID, out inProgress);
    }

    /// <summary>Whether the puzzle was ever solved, and so rewarded. It may be in progress again all the same.</summary>
    public bool IsPuzzleAwarded(PuzzleType type, int puzzleID, out bool inProgress)
    {
        if (GetPuzzle(type, puzzleID) is { } model)
            return IsPuzzleCompleted(type, puzzleID, out inProgress) || model.Awarded;
        retrievePuzzleCompletedAwardedFromSave(type, puzzleID, out inProgress, out var awarded);
        return awarded;
    }

    public bool IsPuzzleAwarded2(PuzzleType type, int puzzleID) => IsPuzzleAwarded(type, puzzleID, out _);

    /// <summary>Whether the save has anything about the puzzle.</summary>
    public static bool DoPuzzleHaveSave(PuzzleType type, int puzzleID) =>
        Saves.RetreiveCompleted(type, puzzleID, out var inProgress, out var awarded) || inProgress || awarded;

    /// <summary>Recomputes the statistics of solved puzzles from the save.</summary>
    public void RecomputeAllPuzzleStats()
    {
        var statistics = GameSaveManager.Stats;
        var awarded = new Dictionary<string, List<int>>();
        foreach (var type in ReleasedPuzzleTypes)
        {
            var table = getTableName(type);
            if (awarded.ContainsKey(table))
                continue;
            var ids = new List<int>();
            RecomputePuzzleStats(type, ref ids);
            awarded[table] = ids;
        }
        // The three kinds of crossword share their saves, and only the pages tell them apart.
        // If a crossword's issue is missing, for example because the publisher withdrew it, it counts as a plain one.
        var crosswords = awarded[getTableName(PuzzleType.Crossword)].Count;
        foreach (var type in (ReadOnlySpan<PuzzleType>)[PuzzleType.Crossword_Challenger, PuzzleType.Crossword_Diamond])
        {
            var count = Issues
                .SelectMany(static issue => issue.Pages)
                .SelectMany(static page => page.Puzzles)
                .Count(puzzle => puzzle.Type == type && IsPuzzleAwarded2(type, puzzle.ID));
            statistics.SetPuzzlesCompleted(type, count);
            crosswords -= count;
        }
        statistics.SetPuzzlesCompleted(PuzzleType.Crossword, crosswords);
        foreach (var (issue, page) in FindUnbookedPages())
            statistics.Recompute_StorePageComplete(Statistics.PageCode(issue, page));
        BookCompleteIssues();
        statistics.Recompute_PageIssueStats();
        statistics.ComputeXP();
    }

    /// <summary>Credits pages and issues that became complete through a synchronized save, with the same rewards as a last move.
    /// No last move credits them if the puzzles were solved on different computers.</summary>
    public void BookCompletePages()
    {
        foreach (var (issue, page) in FindUnbookedPages())
            PuzzleReward.CreditPage(issue, page);
        BookCompleteIssues();
    }

    private List<(Issue, PageDefinition)> FindUnbookedPages() =>
        [.. from issue in Issues from page in issue.Pages where !GameSaveManager.Stats.IsPageComplete(issue, page) && page.IsComplete select (issue, page)];

    private void BookCompleteIssues()
    {
        var statistics = GameSaveManager.Stats;
        foreach (var issue in Issues)
            if (issue.Pages.Count > 0 && issue.Pages.TrueForAll(page => statistics.IsPageComplete(issue, page)))
                statistics.Recompute_StoreIssueComplete(issue.dbID);
    }

    public static bool RecomputePuzzleStats(PuzzleType type, ref List<int> awarded) =>
        GameSaveManager.instance is { } saves && saves.RecomputePuzzleStats(type, ref awarded);
}
