namespace Gridwise.Engagement;

/// <summary>The guided first run. There is none yet: it is never active, and counts as shown.</summary>
public static class Tutorial
{
    public static bool IsActive => false;
    public static bool shownDPTutorial => true;
    public static bool shownHUBTutorial => true;

    public static bool IsDailyPageTutorialActive() => false;
    public static bool IsHUBTutorialActive() => false;
    public static bool IsHUBBlocked() => false;

    public static void Configure() { }
    public static void ShowHUBBlocked() { }
    public static void StartDailyPage(bool force) { }
    public static void ShowingDPForPuzzleCompleted() { }
    public static void ToolTipHidden() { }
    public static void Entering_DailyPage(bool returningFromPuzzle) { }
    public static bool Entered_DailyPage() => false;
    public static void Exiting_DailyPage() { }
    public static void Changed_DailyPage() { }
    public static void UnlockingPuzzle(PuzzleType type) { }
    public static void UnlockCancelled() { }
    public static void PuzzleStarted() { }
    public static void Entering_HUB() { }
    public static void Entered_HUB() { }
    public static void Exiting_HUB() { }
    public static void PanelOpened() { }
    public static void PanelClosed() { }
}
