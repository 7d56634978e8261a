namespace Gridwise.Player.Save;

/// <summary>Puzzles, issues and daily extras that a publisher has hidden.</summary>
public sealed partial class GameSaveManager
{
    public static bool IsPuzzleHidden(PuzzleType type, int id) => SaveParts.HiddenPuzzles.Entries.Contains((type, id));

    public static bool IsIssueHidden(int id) => SaveParts.HiddenIssues.Entries.Contains(id);

    public static bool IsSnippetHidden(int date) => SaveParts.HiddenSnippets.Entries.Contains(date);

    public static bool RecordHiddenPuzzle(PuzzleType type, int id, bool hide) => SaveParts.HiddenPuzzles.Hide((type, id), hide);

    public static bool RecordHiddenIssue(int id, bool hide) => SaveParts.HiddenIssues.Hide(id, hide);

    public static bool RecordHiddenSnippet(int date, bool hide) => SaveParts.HiddenSnippets.Hide(date, hide);

    public static void HiddenReset()
    {
        SaveParts.HiddenPuzzles.ShowAll();
        SaveParts.HiddenIssues.ShowAll();
        SaveParts.HiddenSnippets.ShowAll();
    }
}
