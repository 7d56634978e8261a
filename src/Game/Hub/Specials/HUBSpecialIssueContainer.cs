using System.Globalization;

namespace Gridwise.Hub;

/// <summary>A shelf of special issues. Those of a series open one after the other.</summary>
public sealed class HUBSpecialIssueContainer(PuzzleType type, int subType)
{
    private const int LastOfSeries = 9999, MostPasses = 20;

    private readonly List<Issue> issues = [];

    public PuzzleType Type { get; } = type;

    public int SubType { get; } = subType;

    public string Title => Type == PuzzleType.Custom ? StringTable.Get("specials_mixed") : SubType != 0 ? PuzzleDataManager.GetPuzzleName(Type, SubType) : PuzzleDataManager.GetPuzzleName(Type);

    /// <summary>In the order they stand; completed ones too.</summary>
    public IReadOnlyList<Issue> Issues => issues;

    /// <summary>None waits for the one before it; for those who build the game.</summary>
    public bool debug_Unlocked { get; set; }

    /// <summary>Its place in the series, which the title begins with, as in "#12. Orchard"; 0 without one.</summary>
    public static int NumberOf(Issue issue)
    {
        var dot = issue.Title.IndexOf('.');
        return dot > 1 && int.TryParse(issue.Title.AsSpan(1, dot - 1), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? Math.Max(0, number) : 0;
    }

    public void AddIssue(Issue issue, Issue? original)
    {
        var place = original is null ? -1 : issues.LastIndexOf(original);
        if (place < 0) issues.Add(issue);
        else issues[place] = issue;
    }

    public bool HideIssue(Issue issue) => issues.Remove(issue);

    public bool ContainsIssue(Issue issue) => issues.Contains(issue);

    /// <summary>The one before it in its series, or null.</summary>
    public Issue? GetPreviousIssue(Issue issue)
    {
        var number = NumberOf(issue);
        return number > LastOfSeries ? null : issues.Where(other => IsSameSeries(other, issue) && NumberOf(other) < number).MaxBy(NumberOf);
    }

    /// <summary>Puts the issues by kind and number, and then by how far the player is.</summary>
    public void FinalizeLayout()
    {
        issues.Sort((a, b) => PlaceOf(a).CompareTo(PlaceOf(b)));
        foreach (var issue in issues) Recompute(issue);
        UpdateOrdering();
    }

    public void UpdateProgress(Issue issue)
    {
        Recompute(issue);
        UpdateOrdering();
    }

    private static void Recompute(Issue issue) => issue.SetPercentageComplete(
        GameSaveManager.Stats.IsIssueComplete(issue.dbID) ? 100 : (int)PuzzleDataManager.instance!.ComputeSpecialIssuePercentageComplete(issue));

    /// <summary>Begun issues come by their progress; one that is not begun keeps its place among them.</summary>
    private void UpdateOrdering()
    {
        var swapped = true;
        for (var pass = 0; swapped && pass < MostPasses; pass++)
        {
            swapped = false;
            for (var i = 0; i + 1 < issues.Count; i++)
            {
                if (StandsRight(issues[i], issues[i + 1])) continue;
                (issues[i], issues[i + 1]) = (issues[i + 1], issues[i]);
                swapped = true;
            }
        }
        // An issue waits for the one before it, unless it was begun before that rule could hold, or came as a gift.
        foreach (var issue in issues) issue.Locked = !debug_Unlocked && issue.PercentComplete < 0 && GetPreviousIssue(issue) is { PercentComplete: < 100 } && !Gifts.HasOpened(issue);
    }

    private static bool StandsRight(Issue left, Issue right) =>
        left.PercentComplete > right.PercentComplete || (left.PercentComplete == right.PercentComplete || left.PercentComplete < 0) && PlaceOf(left).CompareTo(PlaceOf(right)) <= 0;

    private static bool IsSameSeries(Issue a, Issue b) => a.puzzleType_Icon == b.puzzleType_Icon && a.puzzleType_Sub == b.puzzleType_Sub;

    private static (PuzzleType, int, int) PlaceOf(Issue issue) => (issue.puzzleType_Icon, issue.puzzleType_Sub, NumberOf(issue));
}
