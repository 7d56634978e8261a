using System.Numerics;

namespace Gridwise.Hub;

/// <summary>Lets the player choose a page of a special issue. For a locked issue, shows the one to complete first.</summary>
public sealed class HUBPopupSelectSpecialPage : PopupHandler
{
    private const int FewPages = 10;

    private HUBSpecialPage? marked;

    private static readonly Vector2 LargeTile = new(149, 235), SmallTile = new(124, 196);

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
        title.Value = issue.GetDisplayTitle();
        Show(specialIssue, issue);
        marked = null;
        if (layout is null) return;
        layout.CellSize = issue.TotalPages <= FewPages ? LargeTile : SmallTile;
        for (var i = 0; i < pages.Count; i++)
        {
            if (issue.GetPage(i) is { } definition) pages[i].Setup(issue, definition, i, definition == page);
            else pages[i].Node.Active = false;
            if (page is not null && issue.GetPage(i) == page) marked = pages[i];
        }
        var rows = (Math.Min(issue.TotalPages, pages.Count) + layout.Columns - 1) / layout.Columns;
        Rect.Height = Frame + Math.Max(HUBSpecialIssue.Height, rows * (layout.CellSize.Y + layout.Spacing.Y) - layout.Spacing.Y);
    }

    public void ConfigurePreviousIssue(Issue? previous)
    {
        if (previousSpecialIssue is not { } cover || previousTitle is not { } words) return;
        cover.Node.Active = words.Node.Active = previous is not null;
        if (previous is null) return;
        words.Value = previous.GetDisplayTitle();
        Show(cover, previous);
    }

    public bool isThisIssue(Issue issue) => Node.Active && specialIssue.issue == issue;

    /// <summary>Updates a page that has changed while the popup is open.</summary>
    public void Recompute(Issue issue, int page)
    {
        if (isThisIssue(issue) && issue.GetPage(page) is { } definition && page < pages.Count) pages[page].Recompute(definition);
    }

    /// <summary>Moves the keyboard focus to a page with an event's pieces, or else to the last one played, or else to the first unsolved one.</summary>
    public override void TotallyVisible()
    {
        if (specialIssue.issue is not { Locked: false } issue) return;
        var offered = pages.Where(static page => page.Node.Active).MaxBy(page =>
            PuzzleEvents.PiecesOn(issue, page.PageNumber - 1).Count > 0 ? 3 : page == marked ? 2 : issue.GetPage(page.PageNumber - 1)?.GetUnfinishedPuzzlesCount() > 0 ? 1 : 0);
        if (offered is not null) World.Focus.LeadTo(offered.Node, asks: true);
    }

    public void Clicked_Page(HUBSpecialPage page)
    {
        if (IsSeen) Close(PopupButton.SelectPage, page.PageNumber);
    }

    public void Clicked_Cancel()
    {
        if (IsSeen) Close(PopupButton.Cancel);
    }

    private static void Show(HUBSpecialIssue cover, Issue issue)
    {
        cover.ShowZeroProgress = !issue.Locked;
        cover.Configure(issue);
    }
}
