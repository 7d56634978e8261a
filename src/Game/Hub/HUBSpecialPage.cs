namespace Gridwise.Hub;

/// <summary>A page of a special issue to choose: its ring and its number.</summary>
public sealed class HUBSpecialPage : Component
{
    /// <summary>That of a cover whose pieces are as large as here.</summary>
    private const float PiecesWidth = 200;

    // Set by the scene.
    public HUBDay Day { get; set; } = null!;
    public Text Title { get; set; } = null!;
    public EventTileContainer Pieces { get; set; } = null!;

    /// <summary>Counted from 1.</summary>
    public int PageNumber { get; private set; }

    public void Setup(Issue issue, PageDefinition page, int index, bool highlighted)
    {
        PageNumber = index + 1;
        Title.Value = StringTable.Get("suggestion_page", PageNumber);
        Recompute(page);
        Day.SetHighlight(highlighted);
        Pieces.Show(PuzzleEvents.PiecesOn(issue, index), PiecesWidth);
        Node.Active = true;
    }

    public void Recompute(PageDefinition page) => Day.Show(PageNumber, page, true);
}
