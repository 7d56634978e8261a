namespace Gridwise.Puzzles.Desk;

/// <summary>Words in one line by which a game tells how things stand: below the board, or below the title of the wide sheet.</summary>
public sealed class SaidLine : Component, ILaidOnBothSheets
{
    private const float Top = 264, Height = 56;

    private (float Size, Color Color, TextAlign Align) onPage;

    public required Text Words { get; init; }

    /// <summary>Tells where it ends.</summary>
    public float LayInColumn()
    {
        onPage = (Words.Size, Words.Color, Words.Align);
        // It swells away from the board.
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
