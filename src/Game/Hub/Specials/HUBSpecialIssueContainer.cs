using System.Globalization;

namespace Gridwise.Hub;

/// <summary>A shelf of special issues. In a series, each issue unlocks the next.</summary>
public sealed class HUBSpecialIssueContainer(PuzzleType type, int subType)
{
    private const int LastOfSeries = 9999;
    private const int MostPasses = 20;

    private readonly List<Issue> issues = [];

    public PuzzleType Type { get; } = type;

    public int SubType { get; } = subType;

    public string Title =>
        Type == PuzzleType.Custom ? StringTable.Get("specials_mixed")
        : SubType != 0 ? PuzzleDataManager.GetPuzzleName(Type, SubType)
        : PuzzleDataManager.GetPuzzleName(Type);

    /// <summary>All issues in display order, including completed ones.</summary>
    public IReadOnlyList<Issue> Issues => issues;

    /// <summary>Unlocks all issues, for debugging.</summary>
    public bool debug_Unlocked { get; set; }

    /// <summary>The issue's number in its series, from a title such as "#12. Orchard"; 0 without one.</summary>
    public static int NumberOf(Issue issue)
    {
        var dot = issue.Title.IndexOf('.');
        return dot > 1 && int.TryParse(issue.Title.AsSpan(1, dot - 1), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)
            ? Math.Max(0, number)
            : 0;
    }

    public void AddIssue(Issue issue) => issues.Add(issue);

    public bool HideIssue(Issue issue) => issues.Remove(issue);

    public bool ContainsIssue(Issue issue) => issues.Contains(issue);

    /// <summary>The issue before this one in its series, or null.</summary>
    public Issue? GetPreviousIssue(Issue issue)
    {
        var number = NumberOf(issue);
        return number > LastOfSeries ? null : issues.Where(other => IsSameSeries(other, issue) && NumberOf(other) < number).MaxBy(NumberOf);
    }

    /// <summary>Sorts the issues by kind and number, and then by progress.</summary>
    public void FinalizeLayout()
    {
        issues.Sort((a, b) => PlaceOf(a).CompareTo(PlaceOf(b)));
        foreach (var issue in issues)
            Recompute(issue);
        UpdateOrdering();
    }

    public void UpdateProgress(Issue issue)
    {
        Recompute(issue);
        UpdateOrdering();
    }

    public static void Recompute(Issue issue) =>
        issue.SetPercentageComplete(
            GameSaveManager.Stats.IsIssueComplete(issue.dbID) ? 100 : (int)PuzzleDataManager.instance!.ComputeSpecialIssuePercentageComplete(issue)
        );

    /// <summary>Sorts begun issues by progress. Those not begun keep their places among them.</summary>
    private void UpdateOrdering()
    {
        var swapped = true;
        for (var pass = 0; swapped && pass < MostPasses; pass++)
        {
            swapped = false;
            for (var i = 0; i + 1 < issues.Count; i++)
            {
                if (StandsRight(issues[i], issues[i + 1]))
                    continue;
                (issues[i], issues[i + 1]) = (issues[i + 1], issues[i]);
                swapped = true;
            }
        }
        // Lock an issue until the previous one is completed, unless it was already begun (before this rule existed) or was a gift.
        foreach (var issue in issues)
            issue.Locked = !debug_Unlocked && issue.PercentComplete < 0 && GetPreviousIssue(issue) is { PercentComplete: < 100 } && !Gifts.HasOpened(issue);
    }

    private static bool StandsRight(Issue left, Issue right) =>
        left.PercentComplete > right.PercentComplete
        || (left.PercentComplete == right.PercentComplete || left.PercentComplete < 0) && PlaceOf(left).CompareTo(PlaceOf(right)) <= 0;

    private static bool IsSameSeries(Issue a, Issue b) => a.puzzleType_Icon == b.puzzleType_Icon && a.puzzleType_Sub == b.puzzleType_Sub;

    private static (PuzzleType, int, int) PlaceOf(Issue issue) => (issue.puzzleType_Icon, issue.puzzleType_Sub, NumberOf(issue));
}
