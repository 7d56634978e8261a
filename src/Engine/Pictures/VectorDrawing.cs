using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A vector drawing, read from SVG. It supports plain shapes with fill, stroke, opacity and transformation.
/// One colour can be set by the caller.</summary>
public sealed class VectorDrawing
{
    private static readonly Style Plain = new(new Ink(Color.Black), default, 1, SKStrokeCap.Butt, SKStrokeJoin.Miter, 1, false);

    private readonly List<Part> parts = [];

    public VectorDrawing(XElement element)
    {
        ViewBox = ReadBox(element);
        Read(element, Plain, SKMatrix.Identity);
        var colours = parts.SelectMany(part => new[] { part.Style.Fill, part.Style.Line }).Where(ink => ink.Color is not null).Distinct().ToArray();
        if (colours.Length == 1 && parts.Exists(part => part.Style.Fill.Own || part.Style.Line.Own))
            Accent = colours[0].Color;
    }

    public SKRect ViewBox { get; }

    /// <summary>The drawing's colour besides the caller's, if there is exactly one.</summary>
    public Color? Accent { get; }

    /// <summary>Paints the drawing as large as fits, centred in the rectangle.</summary>
    /// <param name="own">The caller's colour.</param>
    /// <param name="accent">Replaces <see cref="Accent"/>.</param>
    /// <param name="alpha">The opacity of all colours except the caller's.</param>
    public void Paint(Painter painter, SKRect into, Color own, Color? accent = null, float alpha = 1)
    {
        var canvas = painter.Canvas;
        var scale = Math.Min(into.Width / ViewBox.Width, into.Height / ViewBox.Height);
        canvas.Save();
        canvas.Translate(into.MidX - ViewBox.MidX * scale, into.MidY - ViewBox.MidY * scale);
        canvas.Scale(scale);
        foreach (var part in parts)
        {
            var style = part.Style;
            if (style.Fill.Pick(own, accent, Accent, style.Opacity, alpha) is { } fill)
                canvas.DrawPath(part.Path, painter.Fill(fill));
            if (style.Line.Pick(own, accent, Accent, style.Opacity, alpha) is not { } line)
                continue;
            var stroke = painter.Stroke(line, style.Thickness);
            stroke.StrokeCap = style.Cap;
            stroke.StrokeJoin = style.Join;
            canvas.DrawPath(part.Path, stroke);
        }
        canvas.Restore();
    }

    private void Read(XElement element, Style above, SKMatrix place)
    {
        var style = ReadStyle(element, above);
        if ((string?)element.Attribute("transform") is { } transform)
            place = place.PreConcat(ReadTransform(transform));
        if (MakePath(element) is { } path)
        {
            if (!place.IsIdentity)
                path.Transform(place);
            if (style.EvenOdd)
                path.FillType = SKPathFillType.EvenOdd;
            parts.Add(new Part(path, style));
        }
        foreach (var child in element.Elements())
            if (child.Name.LocalName is not ("defs" or "clipPath" or "mask" or "title"))
                Read(child, style, place);
    }

    private static Style ReadStyle(XElement element, Style above)
    {
        var style = above;
        foreach (var attribute in element.Attributes())
        {
            var value = attribute.Value;
            style = attribute.Name.LocalName switch
            {
                "fill" => style with { Fill = ReadInk(value) },
                "stroke" => style with { Line = ReadInk(value) },
                "stroke-width" => style with { Thickness = Number(value) },
                "stroke-linecap" => style with
                {
                    Cap = value switch
                    {
                        "round" => SKStrokeCap.Round,
                        "square" => SKStrokeCap.Square,
                        _ => SKStrokeCap.Butt,
                    },
                },
                "stroke-linejoin" => style with
                {
                    Join = value switch
                    {
                        "round" => SKStrokeJoin.Round,
                        "bevel" => SKStrokeJoin.Bevel,
                        _ => SKStrokeJoin.Miter,
                    },
                },
                "opacity" or "fill-opacity" => style with { Opacity = style.Opacity * Number(value) },
                "fill-rule" => style with { EvenOdd = value == "evenodd" },
                _ => style,
            };
        }
        return style;
    }

    private static SKPath? MakePath(XElement element)
    {
        float Of(string name) => (string?)element.Attribute(name) is { } value ? Number(value) : 0;
        using var path = new SKPathBuilder();
        switch (element.Name.LocalName)
        {
            case "path":
                return SKPath.ParseSvgPathData((string?)element.Attribute("d"));
            case "circle":
                path.AddCircle(Of("cx"), Of("cy"), Of("r"));
                break;
            case "ellipse":
                path.AddOval(new SKRect(Of("cx") - Of("rx"), Of("cy") - Of("ry"), Of("cx") + Of("rx"), Of("cy") + Of("ry")));
                break;
            case "rect":
                path.AddRoundRect(SKRect.Create(Of("x"), Of("y"), Of("width"), Of("height")), Of("rx"), Math.Max(Of("ry"), Of("rx")));
                break;
            case "line":
                path.MoveTo(Of("x1"), Of("y1"));
                path.LineTo(Of("x2"), Of("y2"));
                break;
            case "polygon" or "polyline":
                var numbers = Numbers((string?)element.Attribute("points") ?? "");
                var points = new SKPoint[numbers.Length / 2];
                for (var i = 0; i < points.Length; i++)
                    points[i] = new SKPoint(numbers[i * 2], numbers[i * 2 + 1]);
                path.AddPoly(points, element.Name.LocalName == "polygon");
                break;
            default:
                return null;
        }
        return path.Detach();
    }

    private static SKRect ReadBox(XElement element)
    {
        var box = Numbers((string?)element.Attribute("viewBox") ?? "");
        if (box.Length == 4)
            return SKRect.Create(box[0], box[1], box[2], box[3]);
        return SKRect.Create(
            (string?)element.Attribute("width") is { } width ? Number(width) : 24,
            (string?)element.Attribute("height") is { } height ? Number(height) : 24
        );
    }

    private static SKMatrix ReadTransform(string text)
    {
        var whole = SKMatrix.Identity;
        foreach (var call in text.Split(')', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var parts = call.Split('(');
            if (parts.Length != 2)
                continue;
            var n = Numbers(parts[1]);
            var step = parts[0].Trim(' ', ',') switch
            {
                "translate" => SKMatrix.CreateTranslation(n[0], n.Length > 1 ? n[1] : 0),
                "scale" => SKMatrix.CreateScale(n[0], n.Length > 1 ? n[1] : n[0]),
                "rotate" => n.Length > 2 ? SKMatrix.CreateRotationDegrees(n[0], n[1], n[2]) : SKMatrix.CreateRotationDegrees(n[0]),
                "matrix" => new SKMatrix(n[0], n[2], n[4], n[1], n[3], n[5], 0, 0, 1),
                _ => SKMatrix.Identity,
            };
            whole = whole.PreConcat(step);
        }
        return whole;
    }

    private static Ink ReadInk(string value) =>
        value switch
        {
            "none" or "transparent" => default,
            "currentColor" => new Ink(null, true),
            _ => SKColor.TryParse(value, out var color) ? new Ink(Color.Bytes(color.Red, color.Green, color.Blue, color.Alpha)) : new Ink(Color.Black),
        };

    private static float[] Numbers(string text) => text.Split([' ', ',', '\n', '\t'], StringSplitOptions.RemoveEmptyEntries).Select(Number).ToArray();

    private static float Number(string text) =>
        float.TryParse(text.AsSpan().TrimEnd("px"), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private readonly record struct Ink(Color? Color, bool Own = false)
    {
        public Color? Pick(Color own, Color? accent, Color? accentNow, float opacity, float alpha)
        {
            if (Own)
                return own.Fade(own.A * opacity);
            var color = accent is not null && Color == accentNow ? accent : Color;
            return color is { } picked ? picked.Fade(picked.A * opacity * alpha) : null;
        }
    }

    private sealed record Style(Ink Fill, Ink Line, float Thickness, SKStrokeCap Cap, SKStrokeJoin Join, float Opacity, bool EvenOdd);

    private sealed record Part(SKPath Path, Style Style);
}
