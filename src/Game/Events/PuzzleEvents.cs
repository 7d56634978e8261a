namespace Gridwise.Events;

/// <summary>The timed events. None is held yet, so that no puzzle belongs to one.</summary>
public static class PuzzleEvents
{
    /// <summary>Where pieces wait that lie on no tile.</summary>
    public static Node? UnplacedTileContainer => null;

    public static bool IsPuzzleBelongingToEvent(PuzzleType type, int id) => false;

    public static void LoadFinished() { }
    public static void Tick() { }
    public static void DayHasChanged() { }
    public static void IssueChanged(Issue originalIssue, Issue newIssue) { }
    public static void ShowPageEvent() { }
    public static void ShowingIssue_Page(Issue issue, DailyPage page) { }
    public static void ShowingSpecialIssue_Page(Issue issue, DailyPage page) { }
    public static void ShowingPage_Panel(Puzzle_Panel panel) { }
    public static void PlayingPuzzleVisible(PuzzleType type, int id) { }
    public static void ExitingPuzzle() { }
}
