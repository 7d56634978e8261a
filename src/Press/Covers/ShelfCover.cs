using Gridwise.Press.Composer;
using SkiaSharp;

namespace Gridwise.Press.Covers;

/// <summary>The cover of a special issue, by its shelf and its place there.</summary>
public sealed record ShelfCover(Shelf Shelf, int Place)
{
    private CoverTheme Theme => CoverTheme.Of(Shelf, Place);

    /// <summary>The issue's name, which begins with its number in the series.</summary>
    public string Title => $"#{Place}.{Shelf.Name} {Theme.Words}";

    /// <summary>The cover of an issue that this press prints; null for one that comes from elsewhere, or from before its themes changed.</summary>
    public static ShelfCover? Find(int issue, string title) =>
        Shelf.Find(issue) is { } found && new ShelfCover(found.Shelf, found.Place) is var cover && cover.Title == title ? cover : null;

    /// <summary>The cover as a JPEG picture.</summary>
    public byte[] Paint() => CoverPainter.Paint(Shelf.Name, Theme, CoverBoard.Of(Shelf));

    /// <summary>The cover as two pictures that lie on each other: the scene with its words, and all that stands before it.</summary>
    public (SKImage Back, SKImage Front) PaintLayers(int width) => CoverPainter.PaintLayers(Shelf.Name, Theme, CoverBoard.Of(Shelf), width);
}
