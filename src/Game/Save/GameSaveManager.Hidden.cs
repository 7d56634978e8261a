/*
 * Keeps lists of hidden ids, one per puzzle type and one each for issues and snippets. The Record
 * methods pass their list to Hide, which changes it, tells GameState and marks the section as
 * changed; HiddenReset empties the lists without it.
 */
namespace Gridwise.Save;

/// <summary>Puzzles, issues and daily extras that a publisher has hidden.</summary>
public sealed partial class GameSaveManager
{
    public static bool IsPuzzleHidden(PuzzleType type, int id) => Now.HiddenPuzzles.Value.TryGetValue(type, out var ids) && ids.Contains(id);

    public static bool IsIssueHidden(int id) => Now.HiddenIssues.Value.Contains(id);

    public static bool IsSnippetHidden(int date) => Now.HiddenSnippets.Value.Contains(date);

    public static bool RecordHiddenPuzzle(PuzzleType type, int id, bool hide, bool loading = false)
    {
        // The list is made even for a request to show, and an empty one counts as nothing hidden.
        if (!Now.HiddenPuzzles.Value.TryGetValue(type, out var ids)) Now.HiddenPuzzles.Value[type] = ids = [];
        return Hide(ids, id, hide, loading, Now.HiddenPuzzles, () => GameState.instance?.Hidden_Puzzle(type, id));
    }

    public static bool RecordHiddenIssue(int id, bool hide, bool loading = false) =>
        Hide(Now.HiddenIssues.Value, id, hide, loading, Now.HiddenIssues, () => GameState.instance?.Hidden_Issue(id));

    public static bool RecordHiddenSnippet(int date, bool hide, bool loading = false) =>
        Hide(Now.HiddenSnippets.Value, date, hide, loading, Now.HiddenSnippets, () => GameState.instance?.Hidden_Snippet(date));

    public static void HiddenReset()
    {
        Now.HiddenPuzzles.Value.Clear();
        Now.HiddenIssues.Value.Clear();
        Now.HiddenSnippets.Value.Clear();
        // Clearing bypasses Hide, so the sections are marked by hand before saving.
        Now.HiddenPuzzles.Dirty = Now.HiddenIssues.Dirty = Now.HiddenSnippets.Dirty = true;
        instance?.SaveSettings();
    }

    private static bool Hide<T>(List<int> hidden, int id, bool hide, bool loading, DirtySection<T> section, Action tell)
    {
        // Repeated requests end here, so no id is added twice and one Remove suffices: with [4,
        // 9], hiding 4 returns false, showing it leaves [9] and returns true.
        if (hide == hidden.Contains(id)) return false;
        if (hide) hidden.Add(id);
        else hidden.Remove(id);
        // GameState hears of hiding only, also while loading.
        if (hide) tell();
        if (!loading) instance?.Changed(section);
        return true;
    }
}
