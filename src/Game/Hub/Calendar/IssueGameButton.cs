namespace Gridwise.Hub;

/// <summary>Searches the month for one kind of puzzle. A second click ends the search.</summary>
public sealed class IssueGameButton : Component, IKindButton
{
    private const float ColorTime = 0.15f;

    private bool selected;

    // Set by the scene.
    public PuzzleType puzzleType { get; set; }
    public required Panel Ground { get; init; }
    public required Icon icon { get; init; }
    public required Text titleText { get; init; }
    public Color Unselected { get; set; }

    public bool Selected
    {
        get => selected;
        set
        {
            if (selected == value)
                return;
            selected = value;
            Ground.GlideTo(value ? Theme.Chosen : Unselected, ColorTime);
            foreach (var written in new Graphic[] { titleText, icon })
                written.GlideTo(value ? Theme.Ink : Theme.OnColour, ColorTime);
            titleText.Face = value ? Face.Figtree700 : Face.Figtree600;
            icon.Accent = value ? Theme.OnColour : null;
        }
    }

    public void Clicked()
    {
        Sfx.Play("SelectPuzzle");
        if (selected)
            ManageIssues.instance?.HUBClearSearch();
        else
            ManageIssues.instance?.Clicked_PuzzleType(puzzleType);
    }
}
