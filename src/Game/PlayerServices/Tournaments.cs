namespace Gridwise.PlayerServices;

/// <summary>Tournament records. No tournament is held, so that nothing is recorded.</summary>
public static class Tournaments
{
    public static void Add(string id, string jsonData) { }
    public static void Changed(string id, string jsonData) { }
    public static void Removed(string id) { }
    public static void Scores_Updated(string tournamentID, string json) { }

    public static void Record_PuzzlePlaying(int puzzleID, PuzzleType puzzleType, int size, PuzzleDifficulty difficulty) { }
    public static void Record_PuzzleCompleted(int puzzleID, PuzzleType puzzleType) { }
    public static void Record_PuzzleExiting(int puzzleID, PuzzleType puzzleType) { }
    public static void Record_PuzzleTicked(int puzzleID, PuzzleType puzzleType) { }
    public static void Record_PuzzleUsedShowErrors(int puzzleID, PuzzleType puzzleType) { }
    public static void Record_PuzzleUsedHelper(int puzzleID, PuzzleType puzzleType, string helperName) { }
}
