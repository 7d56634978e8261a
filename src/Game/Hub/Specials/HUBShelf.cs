namespace Gridwise.Hub;

/// <summary>Shows a shelf: its kind, a dot for each issue, the pile of completed ones and the others' covers.</summary>
public sealed class HUBShelf : Component
{
    /// <summary>How many covers stand side by side in the open panel.</summary>
    public const int Columns = 5;

    private const float AfterPile = 20, SmallTitle = 28;

    private List<Issue> open = [];

    // Set by the scene.
    public Text title { get; set; } = null!;
    public HUBMiniProgressStack miniProgressStack { get; set; } = null!;
    public CoverRow Row { get; set; } = null!;
    public HUBCompletedSpecialsStack completedIssues { get; set; } = null!;

    /// <summary>The pile is spread out, or piled up again: the shelf needs another width.</summary>
    public event Action? WidthChanged;

    /// <summary>How many covers wide it has to be.</summary>
    public static int ColumnsOf(HUBSpecialIssueContainer shelf) =>
        Math.Min(Columns, shelf.Issues.Count(static issue => issue.PercentComplete < 100) + (shelf.Issues.Any(static issue => issue.PercentComplete >= 100) ? 1 : 0));

    /// <summary>The spread pile takes the whole row.</summary>
    public bool IsSpread => Node.Active && completedIssues.Spread is { IsOpen: true } or { IsPlaying: true };

    protected override void OnCreated()
    {
        completedIssues.Resized += ShowRow;
        completedIssues.Spread.CloseDone += () => WidthChanged?.Invoke();
        completedIssues.Spreading += () => WidthChanged?.Invoke();
    }

    /// <summary>Takes its place beside others.</summary>
    /// <param name="columns">Its width in covers.</param>
    public void Place(int column, float top, int columns, float height)
    {
        var width = columns * CoverRow.Step;
        Rect.Place(column * CoverRow.Step, top, width, height);
        Row.Width = width;
        // The dots stand at the end, where the title leaves room for them; a single cover tells for itself.
        miniProgressStack.Node.Active = columns > 1;
        miniProgressStack.Rect.X = title.Rect.X + width - (CoverRow.Step - HUBSpecialIssue.Width) - HUBMiniProgressStack.Width;
        title.Rect.Width = columns > 2 ? width - HUBMiniProgressStack.Width : columns * HUBSpecialIssue.Width - (columns - 1) * 2 * HUBMiniProgressStack.Dot;
        title.ShrinkTo = SmallTitle;
    }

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
