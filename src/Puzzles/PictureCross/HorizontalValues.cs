using SkiaSharp;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>The clues of a row, left of the grid.</summary>
public sealed class HorizontalValues : ClueStrip
{
    protected override SKPoint At(float along, SKSize size) => new(along, size.Height / 2);
}
