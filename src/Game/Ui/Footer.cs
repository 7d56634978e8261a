namespace Gridwise.Ui;

/// <summary>The bar at the foot of the pages.</summary>
public sealed class Footer : Component
{
    private static readonly WorldLocal<Footer?> Live = new();

    public static Footer? instance => Live.Value is { Destroyed: false } live ? live : null;

    protected override void OnCreated() => Live.Value = this;

    public void Show(bool visible) => Node.Active = visible;

    /// <summary>Names the month in the middle. The rule above it and the arrows beside it belong to the page screen.</summary>
    public void ShowMonthlyIssue(Issue issue) { }

    public void RemoveMonthlyIssue() { }

    public void ShowSpecialIssue(Issue issue) { }

    public void RemoveSpecialIssue() { }

    public void HideActiveEvent() { }

    public void ShowActivePuzzle(bool special, PuzzleType type, int puzzleID, PuzzleDifficulty difficulty) { }

    public void RemoveActivePuzzle() { }
}
