namespace Gridwise.Hub;

/// <summary>Shows a shelf: its kind, a dot for each issue, the pile of completed ones, and the covers of the others.</summary>
public sealed class HUBShelf : Component
{
    /// <summary>The number of covers per row in the open panel.</summary>
    public const int Columns = 5;

    private const float AfterPile = 20;
    private const float SmallTitle = 22;
    private const float Gap = CoverRow.Step - HUBSpecialIssue.Width;

    private List<Issue> open = [];

    public required Text title { get; init; }
    public required HUBMiniProgressStack miniProgressStack { get; init; }
    public required CoverRow Row { get; init; }
    public required HUBCompletedSpecialsStack completedIssues { get; init; }

    /// <summary>Raised when the pile is spread out or piled up, as the shelf then needs another width.</summary>
    public event Action? WidthChanged;

    /// <summary>The width of a shelf in covers.</summary>
    public static int ColumnsOf(HUBSpecialIssueContainer shelf) =>
        Math.Min(
            Columns,
            shelf.Issues.Count(static issue => issue.PercentComplete < 100) + (shelf.Issues.Any(static issue => issue.PercentComplete >= 100) ? 1 : 0)
        );

    /// <summary>Whether the pile is spread out, which takes the whole row.</summary>
    public bool IsSpread => Node.Active && completedIssues.Spread is { IsOpen: true } or { IsPlaying: true };

    protected override void OnCreated()
    {
        completedIssues.Resized += ShowRow;
        completedIssues.Spread.CloseDone += () => WidthChanged?.Invoke();
        completedIssues.Spreading += () => WidthChanged?.Invoke();
    }

    /// <summary>Places the shelf in its row.</summary>
    /// <param name="columns">Its width in covers.</param>
    public void Place(int column, float top, int columns, float height)
    {
        var width = columns * CoverRow.Step;
        Rect.Place(column * CoverRow.Step, top, width, height);
        Row.Width = width;
        // Put the dots at the right end, if the title leaves space for them. A single cover doesn't need any.
        miniProgressStack.Node.Active = columns > 1;
        miniProgressStack.Rect.X = title.Rect.X + width - Gap - HUBMiniProgressStack.Width;
        FitTitle();
    }

    public void Show(HUBSpecialIssueContainer shelf)
    {
        title.Value = shelf.Title;
        miniProgressStack.Show(shelf.Issues);
        FitTitle();
        completedIssues.Show([.. shelf.Issues.Where(static issue => issue.PercentComplete >= 100)]);
        open = [.. shelf.Issues.Where(static issue => issue.PercentComplete < 100)];
        ShowRow();
    }

    private void FitTitle()
    {
        title.Rect.Width = Rect.Width - Gap - (miniProgressStack.Node.Active ? miniProgressStack.DotsWidth : 0);
        title.ShrinkTo = SmallTitle;
    }

    private void ShowRow() => Row.Show(open, completedIssues.Width + (completedIssues.Width > 0 && open.Count > 0 ? AfterPile : 0));
}
