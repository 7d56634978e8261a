using System.Numerics;

namespace Gridwise.Overview;

/// <summary>The special issues of one shelf, or on the wide sheet, of all. It shows their covers, and when one is selected, also the pages of that issue.</summary>
public sealed class SpecialIssueContainer : Component
{
    public const float ClosedHeight = 422;
    public const float OpenedHeight = 700;

    private const float ResizeTime = 0.25f;

    private readonly Dictionary<Issue, Panel> frames = [];
    private readonly List<APage> pages = [];
    private Routine? resizing;

    // Set by the scene.
    public required Text Title { get; init; }
    public required Node container_Issue { get; init; }
    public required ScrollView container_Pages { get; init; }
    public Func<Node, APage> MakePage { get; set; } = null!;

    /// <summary>Creates the cover of an issue, and returns the frame around it.</summary>
    public Func<Node, Issue, Panel> MakeCover { get; set; } = null!;

    /// <summary>The selected issue, whose pages are shown, or null.</summary>
    public Issue? ActiveIssue { get; private set; }

    public bool Opened => ActiveIssue is not null;

    /// <summary>Shows the issues of one of the home screen's shelves.</summary>
    public void Fill(HUBSpecialIssueContainer shelf)
    {
        if (!WideSheet.IsShown)
            Title.Value = shelf.Type == PuzzleType.Custom ? shelf.Title : StringTable.Get("overview_kind", shelf.Title);
        foreach (var issue in shelf.Issues)
            frames[issue] = MakeCover(container_Issue, issue);
    }

    /// <summary>Selects an issue and shows its pages. Selecting it again closes the box; on the wide sheet, the pages stay, as they have their own place.</summary>
    /// <returns>What the player should see of the selected issue.</returns>
    public Node AssignIssue(Issue issue, bool instant)
    {
        ActiveIssue = ActiveIssue == issue && !WideSheet.IsShown ? null : issue;
        foreach (var (other, frame) in frames)
        {
            frame.Color = other == ActiveIssue ? Theme.Chosen : Color.Clear;
            frame.Node.GetBelow<HUBSpecialIssue>()!.Chosen = other == ActiveIssue;
        }
        if (Opened)
            ShowPages(issue);
        if (WideSheet.IsShown)
        {
            Title.Value = issue.GetDisplayTitle();
            return frames[issue].Node;
        }
        resizing?.Stop();
        var size = new Vector2(Rect.Width, Opened ? OpenedHeight : ClosedHeight);
        if (instant)
            Rect.Size = size;
        else
            resizing = Run(Animations.Resize(Node, size, 0, ResizeTime));
        return Node;
    }

    private void ShowPages(Issue issue)
    {
        while (pages.Count < issue.TotalPages)
            pages.Add(MakePage(container_Pages.Content!));
        for (var index = 0; index < pages.Count; index++)
        {
            pages[index].Node.Active = index < issue.TotalPages;
            if (pages[index].Node.Active)
                pages[index].AssignPageDefinition(issue, index, StringTable.Get("page_number", issue.Pages[index].PageNumber), null);
        }
        LayoutSystem.RebuildNow(container_Pages.Content!);
        // Scroll to the first page with an unsolved puzzle.
        var next = issue.Pages.FindIndex(static page => page.GetUnfinishedPuzzlesCount() > 0);
        container_Pages.Reveal(pages[Math.Max(0, next)].Node, seconds: 0);
    }
}
