namespace Gridwise.Hub;

/// <summary>The home screen.</summary>
public sealed class HUBScreen : PuzzleScreen
{
    public void SetDefaultMode(HUBMode mode, Issue? issue, PageDefinition? page) { }
    /// <summary>The header's home button was pressed at home: an open panel closes.</summary>
    public void HUBButtonClicked() { }

    /// <summary>A popup has gone: what waited for it may come.</summary>
    public void PopupOrAdFinished() { }

    public void OpenPanel(HUBMode mode) { }
    public void ClearDefaultIssue() { }
    public void FinalizeSetup() { }
    public void RemotelyUpdated() { }
    public void DayHasChanged() { }
    public void PageChanged(Issue issue, PageDefinition page) { }
    public void UpdatePuzzle(PuzzleType type, int id, bool completed) { }
    public void UpdateContinuePlaying(Issue issue) { }
    public void PuzzleHidden(PuzzleType type, int id) { }
    public void RecomputePage(Issue issue, int pageIndex) { }
    public void HideIssue(Issue issue) { }
    public void LinkSuggestionsToTasks(bool animate) { }
    public void TasksChangedRemotely() { }
    public void UpdateBonusCards(bool setScrollToStart) { }
    public void UpdateProgressCircle() { }
    public void SafeAreaChanged(bool instant) { }

    /// <summary>Whether a puzzle is one of today's suggestions, and the colours of its card.</summary>
    public bool IsPuzzleASuggestion(PuzzleType type, int id, out Color suggestionColor, out Color titleColor)
    {
        suggestionColor = titleColor = default;
        return false;
    }

    /// <summary>Whether a popup may come now.</summary>
    public bool CanInterrupt() => true;

    public bool NeedToShowTutorial() => !Tutorial.Instance.shownHUBTutorial;
}
