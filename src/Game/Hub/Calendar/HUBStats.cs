namespace Gridwise.Hub;

/// <summary>Statistics beside a pie chart: those of a month so far, or all of the player's.</summary>
public sealed class HUBStats : Component
{
    // Set by the scene.
    public required HUBStatPieChart pieChart { get; init; }

    /// <summary>Fades the numbers and the pie together.</summary>
    public required Tween Fading { get; init; }

    /// <summary>For a month: its dates, its puzzles and the solved ones. For all: pages, puzzles, issues and achievements.</summary>
    public IReadOnlyList<Text> statValues { get; set; } = [];

    public void ShowIssueStats(Issue issue, int totalDays)
    {
        var (first, last) = (StringTable.Date(issue.Date, "MMM d"), StringTable.Date(issue.Date.AddDays(Math.Max(0, totalDays - 1)), "MMM d"));
        var completed = issue.GetPuzzlesCompletedToDay(false, totalDays, PuzzleType.Total, Issue.AllSizes);
        Write(
            $"{(totalDays > 1 ? $"{first} - {last}" : first)}\n{issue.Date.Year}",
            Numbers.Grouped(issue.GetTotalPuzzlesToDay(totalDays, PuzzleType.Total, Issue.AllSizes)),
            completed > 0 ? Numbers.Grouped(completed) : "-"
        );
        pieChart.ShowIssueStats(issue, totalDays);
        Node.Active = true;
        Fading.Open();
    }

    public void ShowGameStats(Statistics stats)
    {
        Write(
            Numbers.Grouped(stats.PagesCompleted),
            Numbers.Grouped(stats.PuzzlesCompleted),
            Numbers.Grouped(stats.IssuesCompleted),
            Numbers.Grouped(stats.AchievementsWon)
        );
        pieChart.ShowGameStats(stats);
        Fading.Set(true);
    }

    /// <param name="atOnce">Whether something else needs the space.</param>
    public void Hide(bool atOnce = false)
    {
        if (atOnce)
            Node.Active = false;
        else
            Fading.Close();
    }

    protected override void OnCreated() => Fading.CloseDone += () => Node.Active = false;

    /// <summary>Fades in each time the panel around it opens.</summary>
    protected override void OnEnabled() => Fading.Open();

    protected override void OnDisabled() => Fading.Set(false);

    private void Write(params ReadOnlySpan<string> values)
    {
        for (var i = 0; i < values.Length; i++)
            statValues[i].Value = values[i];
    }
}
