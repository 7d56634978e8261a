namespace Gridwise.Hub;

/// <summary>Shows a shelf: its kind, a dot for each issue, the pile of completed ones and the others' covers.</summary>
public sealed class HUBShelf : Component
{
    private const float AfterPile = 20;

    private List<Issue> open = [];

    // Set by the scene.
    public Text title { get; set; } = null!;
    public HUBMiniProgressStack miniProgressStack { get; set; } = null!;
    public CoverRow Row { get; set; } = null!;
    public HUBCompletedSpecialsStack completedIssues { get; set; } = null!;

    protected override void OnCreated() => completedIssues.Resized += ShowRow;

    public void Show(HUBSpecialIssueContainer shelf)
    {
        title.Value = shelf.Title;
        miniProgressStack.Show(shelf.Issues);
        completedIssues.Show([.. shelf.Issues.Where(static issue => issue.PercentComplete >= 100)]);
        open = [.. shelf.Issues.Where(static issue => issue.PercentComplete < 100)];
        ShowRow();
    }

    private void ShowRow() => Row.Show(open, completedIssues.Width > 0 ? completedIssues.Width + AfterPile : 0);
}
