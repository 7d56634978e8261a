using System.Numerics;

namespace Gridwise.Hub;

/// <summary>Lets the player choose a page of a special issue. For a locked issue, shows the one to complete first.</summary>
public sealed class HUBPopupSelectSpecialPage : PopupHandler
{
    private const int FewPages = 10;
    private const float FrameWidth = 5;

    private HUBSpecialPage? recommended;

    private static readonly Vector2 LargeTile = new(149, 235);
    private static readonly Vector2 SmallTile = new(124, 196);

    // Set by the scene.
    public Text title { get; set; } = null!;
    public HUBSpecialIssue specialIssue { get; set; } = null!;
    public IReadOnlyList<HUBSpecialPage> pages { get; set; } = [];
    public GridGroup? layout { get; set; }
    public HUBSpecialIssue? previousSpecialIssue { get; set; }
    public Text? previousTitle { get; set; }

    /// <summary>The height of the sheet without the page buttons.</summary>
    public float Frame { get; set; }

    public override PopupButton? BackAnswer => PopupButton.Cancel;

    /// <param name="page">The page to highlight, or null.</param>
    public void Configure(Issue issue, PageDefinition? page)
    {
        title.Value = TitleOf(issue);
        Show(specialIssue, issue);
        if (layout is null)
            return;
        layout.CellSize = issue.TotalPages <= FewPages ? LargeTile : SmallTile;
        for (var i = 0; i < pages.Count; i++)
        {
            if (issue.GetPage(i) is { } definition)
                pages[i].Setup(issue, definition, i, definition == page);
            else
                pages[i].Node.Active = false;
        }
        Recommend(issue, page);
        var rows = (Math.Min(issue.TotalPages, pages.Count) + layout.Columns - 1) / layout.Columns;
        Rect.Height = Frame + Math.Max(HUBSpecialIssue.Height, rows * (layout.CellSize.Y + layout.Spacing.Y) - layout.Spacing.Y);
    }

    public void ConfigurePreviousIssue(Issue? previous)
    {
        if (previousSpecialIssue is not { } cover || previousTitle is not { } words)
            return;
        cover.Node.Active = words.Node.Active = previous is not null;
        if (previous is null)
            return;
        words.Value = TitleOf(previous);
        Show(cover, previous);
    }

    public bool isThisIssue(Issue issue) => Node.Active && specialIssue.issue == issue;

    /// <summary>Updates a page that has changed while the popup is open.</summary>
    public void Recompute(Issue issue, int page)
    {
        if (isThisIssue(issue) && issue.GetPage(page) is { } definition && page < pages.Count)
            pages[page].Recompute(definition);
    }

    public override void TotallyVisible()
    {
        if (recommended is not null)
            World.Focus.LeadTo(recommended.Node, asks: true);
    }

    public void Clicked_Page(HUBSpecialPage page) => Close(PopupButton.SelectPage, page.PageNumber);

    public void Clicked_Cancel() => Close(PopupButton.Cancel);

    /// <summary>Highlights the page that Enter opens: one with an event's pieces, or else the last one selected, or else the first unsolved one.</summary>
    private void Recommend(Issue issue, PageDefinition? last)
    {
        recommended = pages
            .Where(static page => page.Node.Active)
            .MaxBy(page =>
                (page.PageNumber - 1) switch
                {
                    var index when PuzzleEvents.PiecesOn(issue, index).Count > 0 => 3,
                    var index when last is not null && issue.GetPage(index) == last => 2,
                    var index when issue.GetPage(index)?.GetUnfinishedPuzzlesCount() > 0 => 1,
                    _ => 0,
                }
            );
        foreach (var page in pages)
        {
            page.Get<Button>()!.AnswersEnter = page == recommended;
            page.Get<Panel>()!.BorderWidth = page == recommended ? FrameWidth : 0;
        }
    }

    /// <summary>The title without its number in the series. Only "#" begins such a number: "St. Patrick's Day" has none.</summary>
    private static string TitleOf(Issue issue) => issue.Title.StartsWith('#') ? issue.GetDisplayTitle() : issue.Title;

    private static void Show(HUBSpecialIssue cover, Issue issue)
    {
        cover.ShowZeroProgress = !issue.Locked;
        cover.Configure(issue);
    }
}
