using SkiaSharp;

namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>Paints O and X. Given symbols look printed, and the player's handwritten.</summary>
public static class NoughtXSigns
{
    /// <summary>The width and height that the drawings are based on.</summary>
    public const float Sheet = 104;

    private static readonly SKPath PrintedX = SKPath.ParseSvgPathData("M14 14L90 90M90 14L14 90");
    private static readonly SKPath PrintedO = SKPath.ParseSvgPathData("M52 12A40 40 0 1 1 51.9 12Z");
    private static readonly SKPath WrittenX = SKPath.ParseSvgPathData("M17 13C33 33 62 66 90 93M88 11C69 31 38 62 14 92");
    private static readonly SKPath WrittenO = SKPath.ParseSvgPathData("M60 10C32 6 10 28 11 56C12 82 34 97 57 94C82 91 96 71 94 48C92 25 74 10 48 13");

    /// <summary>Paints a symbol, centred at the origin.</summary>
    public static void Paint(Painter painter, bool cross, bool byHand, float size, float thickness, Color color)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Scale(size / Sheet);
        canvas.Translate(-Sheet / 2, -Sheet / 2);
        var stroke = painter.Stroke(color, thickness);
        stroke.StrokeCap = SKStrokeCap.Round;
        stroke.StrokeJoin = SKStrokeJoin.Round;
        canvas.DrawPath(
            (cross, byHand) switch
            {
                (true, true) => WrittenX,
                (true, false) => PrintedX,
                (false, true) => WrittenO,
                (false, false) => PrintedO,
            },
            stroke
        );
        canvas.Restore();
    }
}
