/*
 * Turns the SVG bodies of an icon set into flat lists of coloured, filled paths. ReadAll parses
 * the JSON and builds one drawing per icon; the constructor indexes elements by id and then walks
 * the tree with Read, which carries the transform, fill and fill rule down to each shape. Paths in
 * Shapes already have their transforms applied, so Draw and Bounds work in the drawing's own
 * coordinates. The list order is the paint order, with later shapes covering earlier ones.
 */
using System.Globalization;
using System.Text.Json;
using System.Xml.Linq;
using SkiaSharp;

namespace Gridwise.Pictures;

/// <summary>A vector drawing converted to filled shapes, in drawing order.</summary>
public sealed class FlatDrawing
{
    private const string Reference = "{http://www.w3.org/1999/xlink}href";
    private readonly Dictionary<string, XElement> named = [];

    private FlatDrawing(string body)
    {
        // The body is a fragment, so it needs one root to parse, and that root must declare the
        // xlink prefix for links written as xlink:href.
        var root = XElement.Parse($"<svg xmlns:xlink=\"http://www.w3.org/1999/xlink\">{body}</svg>");
        // Ids are collected before Read starts, because a use or a gradient fill may point to an
        // element further down. If an id occurs twice, the later element wins.
        foreach (var element in root.Descendants())
        {
            if (element.Attribute("id") is { } id)
                named[id.Value] = element;
        }
        Read(root, SKMatrix.Identity, "black", "nonzero");
    }

    public List<(SKPath Path, SKColor Color)> Shapes { get; } = [];

    /// <summary>
    /// Recalculated from all paths at each access. A drawing without shapes makes Aggregate throw,
    /// as it has no seed.
    /// </summary>
    public SKRect Bounds => Shapes.Select(shape => shape.Path.TightBounds).Aggregate(SKRect.Union);

    /// <summary>Reads all drawings from the file of an icon set.</summary>
    public static Dictionary<string, FlatDrawing> ReadAll(string file)
    {
        using var json = JsonDocument.Parse(File.ReadAllBytes(file));
        return json
            .RootElement.GetProperty("icons")
            .EnumerateObject()
            .ToDictionary(icon => icon.Name, icon => new FlatDrawing(icon.Value.GetProperty("body").GetString()!));
    }

    public void Draw(SKCanvas canvas)
    {
        // Without antialiasing, edge pixels keep the exact colour of a shape instead of a mix,
        // which Reduction would have to treat as a further colour.
        using var paint = new SKPaint { IsAntialias = false };
        foreach (var (path, color) in Shapes)
        {
            paint.Color = color;
            canvas.DrawPath(path, paint);
        }
    }

    private void Read(XElement element, SKMatrix matrix, string fill, string rule)
    {
        // PreConcat applies the element's own transform to the points first and the inherited one
        // after it.
        matrix = matrix.PreConcat(Transform(element));
        fill = (string?)element.Attribute("fill") ?? fill;
        rule = (string?)element.Attribute("fill-rule") ?? rule;
        // Elements without a case, such as defs and gradients, draw nothing here; their content
        // takes effect only when a use or a fill refers to it.
        switch (element.Name.LocalName)
        {
            case "svg" or "g":
                foreach (var child in element.Elements())
                    Read(child, matrix, fill, rule);
                break;
            case "use":
                var target = ((string?)element.Attribute("href") ?? (string?)element.Attribute(Reference))!.TrimStart('#');
                Read(named[target], matrix, fill, rule);
                break;
            case "path" or "rect" or "circle" or "ellipse":
                if (fill == "none")
                    break;
                var path = Shape(element);
                path.FillType = rule == "evenodd" ? SKPathFillType.EvenOdd : SKPathFillType.Winding;
                path.Transform(matrix);
                // Opacity only decides whether a shape is kept: below 0.3 it is dropped, and
                // otherwise the value is not carried into Shapes.
                if (Number(element, "opacity", 1) >= 0.3f && !path.IsEmpty)
                    Shapes.Add((path, Color(fill)));
                break;
        }
    }

    private static SKPath Shape(XElement element)
    {
        if (element.Name.LocalName == "path")
            return SKPath.ParseSvgPathData((string)element.Attribute("d")!);
        using var path = new SKPathBuilder();
        switch (element.Name.LocalName)
        {
            case "rect":
                var corner = SKRect.Create(Number(element, "x"), Number(element, "y"), Number(element, "width"), Number(element, "height"));
                path.AddRoundRect(corner, Number(element, "rx"), Number(element, "rx"));
                break;
            case "circle":
                path.AddCircle(Number(element, "cx"), Number(element, "cy"), Number(element, "r"));
                break;
            default:
                float x = Number(element, "cx");
                float y = Number(element, "cy");
                float width = Number(element, "rx");
                float height = Number(element, "ry");
                path.AddOval(new(x - width, y - height, x + width, y + height));
                break;
        }
        return path.Detach();
    }

    /// <summary>Returns a plain colour, or the average of a gradient's stops.</summary>
    private SKColor Color(string fill)
    {
        if (!fill.StartsWith("url(#", StringComparison.Ordinal))
            return SKColor.Parse(
                fill is "black" ? "#000"
                : fill is "white" ? "#fff"
                : fill
            );
        // For url(#b), the range 5..^1 leaves b. Stops count equally whatever their offset, and
        // the cast cuts off fractions: red 100 and 255 average 177.5 and give 177.
        var stops = named[fill[5..^1]].Elements().Select(stop => SKColor.Parse((string)stop.Attribute("stop-color")!)).ToArray();
        return new((byte)stops.Average(stop => stop.Red), (byte)stops.Average(stop => stop.Green), (byte)stops.Average(stop => stop.Blue));
    }

    private static SKMatrix Transform(XElement element)
    {
        var matrix = SKMatrix.Identity;
        // Splitting at the closing bracket turns "translate(10) scale(2)" into "translate(10" and
        // "scale(2". PreConcat makes the last step act first, so x = 3 becomes 6 and then 16.
        foreach (var step in ((string?)element.Attribute("transform") ?? "").Split(')', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var parts = step.Split('(');
            var values = parts[1]
                .Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
                .Select(value => float.Parse(value, CultureInfo.InvariantCulture))
                .ToArray();
            // Left-out values are 0 for translate and rotate, while scale reuses its first value.
            // SVG lists a matrix by columns and SKMatrix takes it by rows, hence the order 0, 2,
            // 4, 1, 3, 5.
            matrix = matrix.PreConcat(
                parts[0].Trim(' ', ',') switch
                {
                    "translate" => SKMatrix.CreateTranslation(values[0], values.ElementAtOrDefault(1)),
                    "rotate" => SKMatrix.CreateRotationDegrees(values[0], values.ElementAtOrDefault(1), values.ElementAtOrDefault(2)),
                    "scale" => SKMatrix.CreateScale(values[0], values.Length > 1 ? values[1] : values[0]),
                    "matrix" => new SKMatrix(values[0], values[2], values[4], values[1], values[3], values[5], 0, 0, 1),
                    _ => throw new InvalidDataException($"Unknown transform {step}."),
                }
            );
        }
        return matrix;
    }

    private static float Number(XElement element, string name, float missing = 0) =>
        element.Attribute(name) is { } value ? float.Parse(value.Value, CultureInfo.InvariantCulture) : missing;
}
