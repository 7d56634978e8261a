namespace Gridwise.Hub;

/// <summary>The statistics of an issue: its dates, its puzzles and how many of each kind are solved.</summary>
public sealed class HUBStats : Component
{
    public void ShowIssueStats(Issue issue, int days) { }

    public void Hide() { }
}
