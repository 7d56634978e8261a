namespace Gridwise.Hub;

/// <summary>A page of a special issue to choose: its ring and its number.</summary>
public sealed class HUBSpecialPage : Component
{
    /// <summary>Small enough to stand beside the ring.</summary>
    private const float PiecesScale = 0.62f;

    // Set by the scene.
    public HUBDay Day { get; set; } = null!;
    public Text Title { get; set; } = null!;
    public EventTileContainer Pieces { get; set; } = null!;

    /// <summary>Marks the page in front, where there is one.</summary>
    public Graphic? Frame { get; set; }

    /// <summary>Counted from 1.</summary>
    public int PageNumber { get; private set; }

    public void Setup(Issue issue, PageDefinition page, int index, bool highlighted)
    {
        PageNumber = index + 1;
        Title.Value = StringTable.Get("suggestion_page", PageNumber);
        Recompute(page);
        Day.SetHighlight(highlighted);
        Pieces.Show(PuzzleEvents.PiecesOn(issue, index), PiecesScale);
        Node.Active = true;
    }

    public void Recompute(PageDefinition page) => Day.Show(PageNumber, page, true);
}
