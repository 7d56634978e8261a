namespace Gridwise.Hub;

/// <summary>The button for one page of a special issue, with the page's ring and number.</summary>
public sealed class HUBSpecialPage : Component
{
    /// <summary>Scales an event's pieces down to fit beside the ring.</summary>
    private const float PiecesScale = 0.62f;

    // Set by the scene.
    public required HUBDay Day { get; init; }
    public required Text Title { get; init; }
    public required EventTileContainer Pieces { get; init; }

    /// <summary>A frame that highlights the selected page, if there is one.</summary>
    public Graphic? Frame { get; set; }

    /// <summary>The page's number, from 1.</summary>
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
