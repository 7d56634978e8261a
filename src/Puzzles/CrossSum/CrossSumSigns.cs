using SkiaSharp;

namespace Gridwise.Puzzles.CrossSum;

/// <summary>The shapes of the operators, each around its own centre.</summary>
public static class CrossSumSigns
{
    /// <summary>The index of the equals sign. The indices before it are those of the operators.</summary>
    public const int Gives = 4;

    private const float Thickness = 11;
    private const float Dot = 8.5f;
    private const float DotHeight = 23;

    private static readonly SKPath[] signs =
    [
        SKPath.ParseSvgPathData("M-25 0H25M0 -25V25"),
        SKPath.ParseSvgPathData("M-25 0H25"),
        SKPath.ParseSvgPathData("M-19 -19L19 19M-19 19L19 -19"),
        SKPath.ParseSvgPathData("M-27 0H27"),
        SKPath.ParseSvgPathData("M-23 -12H23M-23 12H23"),
    ];

    public static void Paint(Painter painter, int sign)
    {
        var line = painter.Stroke(Theme.Ink, Thickness);
        line.StrokeCap = SKStrokeCap.Round;
        painter.Canvas.DrawPath(signs[sign], line);
        if (sign != (int)Gridwise.Rules.CrossSum.Operator.divide)
            return;
        painter.Canvas.DrawCircle(0, -DotHeight, Dot, painter.Fill(Theme.Ink));
        painter.Canvas.DrawCircle(0, DotHeight, Dot, painter.Fill(Theme.Ink));
    }
}
