using Gridwise.Press.Composer;
using SkiaSharp;

namespace Gridwise.Press.Covers;

/// <summary>The cover of a special issue, identified by its shelf and its place there.</summary>
public sealed record ShelfCover(Shelf Shelf, int Place)
{
    private CoverTheme Theme => CoverTheme.Of(Shelf, Place);

    /// <summary>The issue's name, beginning with its number in the series.</summary>
    public string Title => $"#{Place}.{Shelf.Name} {Theme.Words}";

    /// <summary>The cover of an issue printed by this press. Null for issues from elsewhere, and for old ones with other themes.</summary>
    public static ShelfCover? Find(int issue, string title) =>
        Shelf.Find(issue) is { } found && new ShelfCover(found.Shelf, found.Place) is var cover && cover.Title == title ? cover : null;

    /// <summary>Paints the cover as a JPEG picture.</summary>
    public byte[] Paint() => CoverPainter.Paint(Shelf.Name, Theme, CoverBoard.Of(Shelf));

    /// <summary>Paints the cover as two layers: the background with the title, and the foreground.</summary>
    public (SKImage Back, SKImage Front) PaintLayers(int width) => CoverPainter.PaintLayers(Shelf.Name, Theme, CoverBoard.Of(Shelf), width);
}
