using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;

namespace Gridwise.Press.Covers;

/// <summary>Drawings from an SVG file, each made of filled and outlined paths.</summary>
internal sealed class DrawingSheet
{
    private readonly Dictionary<string, Drawing> drawings;

    private DrawingSheet(Dictionary<string, Drawing> drawings) => this.drawings = drawings;

    /// <summary>Reads an embedded file.</summary>
    public static DrawingSheet Load(string name)
    {
        using var stream = CoverFiles.Open(name);
        return new(
            XDocument
                .Load(stream)
                .Descendants()
                .Where(element => element.Name.LocalName == "symbol")
                .ToDictionary(symbol => symbol.Attribute("id")!.Value, Read)
        );
    }

    public void Draw(SKCanvas canvas, string name, SKRect place, SKColor? lines = null)
    {
        if (!drawings.TryGetValue(name, out var drawing))
            throw new CommandException(
                $"There is no drawing \"{name}\". A kind of puzzle needs its sign in assets/icons/kinds.svg before anything is printed."
            );
        canvas.Save();
        canvas.Translate(place.Left, place.Top);
        canvas.Scale(place.Width / drawing.Side);
        using var paint = new SKPaint
        {
            IsAntialias = true,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
        };
        foreach (var shape in drawing.Shapes)
        {
            paint.Color = shape.Color ?? lines ?? SKColors.White;
            paint.Style = shape.Line > 0 ? SKPaintStyle.Stroke : SKPaintStyle.Fill;
            paint.StrokeWidth = shape.Line;
            canvas.DrawPath(shape.Path, paint);
        }
        canvas.Restore();
    }

    private static Drawing Read(XElement symbol)
    {
        var side = float.Parse(symbol.Attribute("viewBox")!.Value.Split(' ')[2], CultureInfo.InvariantCulture);
        return new(side, [.. symbol.Descendants().Where(element => element.Name.LocalName == "path").Select(ReadShape)]);
    }

    private static Shape ReadShape(XElement path)
    {
        var outline = SKPath.ParseSvgPathData(path.Attribute("d")!.Value);
        if ((string?)path.Attribute("fill-rule") == "evenodd")
            outline.FillType = SKPathFillType.EvenOdd;
        var line = (string?)path.Attribute("stroke") is { } stroke && stroke != "none" ? stroke : null;
        var color = line ?? (string?)path.Attribute("fill") ?? "#000";
        return new(
            outline,
            color == "currentColor" ? null : SKColor.Parse(color),
            line is null ? 0 : float.Parse((string?)path.Attribute("stroke-width") ?? "1", CultureInfo.InvariantCulture)
        );
    }

    private sealed record Drawing(float Side, IReadOnlyList<Shape> Shapes);

    /// <param name="Color">The colour, or null to use that of the surrounding lines.</param>
    /// <param name="Line">The width of the line; 0 for a filled shape.</param>
    private sealed record Shape(SKPath Path, SKColor? Color, float Line);
}
