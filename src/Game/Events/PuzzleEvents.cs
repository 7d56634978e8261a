namespace Gridwise.Events;

/// <summary>The timed events. They come with a later issue: until then there is no event manager, and no puzzle belongs to an event.</summary>
public static class PuzzleEvents
{
    public enum PuzzleEventType
    {
        None = -1,
        Phrase = 0,
        Jigsaw = 1,
        PhotoAlbum = 3,
        PhraseWords = 4,
        WordStack = 5,
        PlayablePhrase = 6,
    }

    public static object? Instance => null;
    public static bool AnyActive => false;
    public static bool AnyEventsNeedUpdating => false;
    public static Node? UnplacedTileContainer => null;

    public static void Tick() { }
    public static void DayHasChanged() { }
    public static void ShowPageEvent() { }
    public static void ExitingPuzzle() { }
    public static void PlayingPuzzleVisible(PuzzleType type, int id) { }
    public static bool IsPuzzleBelongingToEvent(PuzzleType type, int id) => false;
    public static EventTileBase? ShowingPuzzleCompleted(PuzzleType type, int id) => null;
    public static void DeleteEventTile(EventTileBase tile) => tile.Node.Destroy();
    public static void ShowingIssue_Page(Issue issue, DailyPage page) { }
    public static void ShowingSpecialIssue_Page(Issue issue, DailyPage page) { }
    public static void ShowingPage_Panel(Puzzle_Panel panel) { }
    public static void IssueChanged(Issue originalIssue, Issue newIssue) { }
    public static void DebugCompleted(int eventID) { }
    public static void LoadFinished() { }
    public static void SaveProgress() { }

    public static bool GetEventStatus(int eventID, out bool tooearly, out bool active, out bool completed, out bool ended)
    {
        tooearly = active = completed = ended = false;
        return false;
    }

    public static bool GetEventAward_Reveal(int id, out string title, out string description, out byte[]? image, out PuzzleEventType kind)
    {
        title = description = "";
        image = null;
        kind = PuzzleEventType.None;
        return false;
    }
}
