/*
 * Serialises the shapes of a FlatDrawing as one path element each, in paint order and with
 * unscaled coordinates, so a drawing has to fit the fixed 32 by 32 view box.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Gridwise.Pictures;

/// <summary>Writes a drawing as an SVG that only contains filled paths.</summary>
public static partial class IconWriter
{
    public static string Write(FlatDrawing drawing)
    {
        var paths = drawing.Shapes.Select(shape =>
            $"<path fill=\"#{shape.Color.Red:x2}{shape.Color.Green:x2}{shape.Color.Blue:x2}\" d=\"{Data(shape.Path)}\"/>\n"
        );
        return $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 32 32\">\n{string.Concat(paths)}</svg>\n";
    }

    private static string Data(SKPath path)
    {
        using var winding = new SKPath();
        // The output has no fill-rule attribute, which means nonzero in SVG, so even-odd paths are
        // converted to keep their holes.
        var plain = path.FillType == SKPathFillType.EvenOdd && path.ToWinding(winding) ? winding : path;
        // Only numbers with three or more decimals match: 12.3456 becomes 12.35, and 1.5 stays as
        // it is.
        return LongNumber()
            .Replace(plain.ToSvgPathData(), number =>
                Math.Round(double.Parse(number.Value, CultureInfo.InvariantCulture), 2).ToString(CultureInfo.InvariantCulture)
            );
    }

    [GeneratedRegex(@"-?\d*\.\d{3,}(e-?\d+)?")]
    private static partial Regex LongNumber();
}
