using SkiaSharp;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>The clues of a column, above the grid.</summary>
public sealed class VerticalValues : ClueStrip
{
    protected override SKPoint At(float along, SKSize size) => new(size.Width / 2, along);
}
