namespace Gridwise.Puzzles.Desk;

/// <summary>A line of text about the state of a game. It is below the board, or on the wide sheet, below the title.</summary>
public sealed class StatusLine : Component, IResponsivePart
{
    private const float Top = 264;
    private const float Height = 56;

    private (float Size, Color Color, TextAlign Align) onPage;

    public required Text Words { get; init; }

    /// <summary>Moves the line to the column, and returns the position of its lower edge.</summary>
    public float LayInColumn()
    {
        onPage = (Words.Size, Words.Color, Words.Align);
        // Scale it from its left edge, so that it doesn't grow over the board.
        Rect.Pivot = new(0, 0.5f);
        Rect.Place(WideDesk.ColumnLeft, Top, WideDesk.ColumnWidth, Height);
        (Words.Size, Words.Color, Words.Align) = (44, Theme.InkSoft, TextAlign.Left);
        return Top + Height;
    }

    public void LayOnPage()
    {
        Rect.Pivot = new(0.5f);
        (Words.Size, Words.Color, Words.Align) = onPage;
    }
}
