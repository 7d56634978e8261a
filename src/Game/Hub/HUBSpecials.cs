namespace Gridwise.Hub;

/// <summary>The shelves of the special issues.</summary>
public sealed class HUBSpecials : Component
{
    /// <summary>Puts an issue on its shelf, in the place of an older print if there is one.</summary>
    public void AddIssue(Issue issue, string shelf, bool free, Issue? replaced) { }

    public void FinalizeSetup() { }
    public void SetupToViewPage(Issue issue, int page) { }
    public void UpdateProgress() { }
    public void UpdateProgress(Issue issue) { }
    public void PageChanged(Issue issue, PageDefinition page) { }
    public void RecomputePage(Issue issue, int page) { }
    public void HideIssue(Issue issue) { }
    public void UpdateContinuePlaying(Issue issue) { }
    public void ShowPage(Issue issue, PageDefinition page) { }

    /// <summary>The issue in progress that is nearest to its end, or null.</summary>
    public Issue? MostCompleteSpecialIssue { get; private set; }

    /// <summary>Whether an issue still stands on a shelf.</summary>
    public bool IsStillActive(Issue issue) => false;
}
