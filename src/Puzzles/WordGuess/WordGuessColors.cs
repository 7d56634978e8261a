using Gridwise.Rules.WordGuess;
using SkiaSharp;

namespace Gridwise.Puzzles.WordGuess;

/// <summary>The colours and icons of the marks, for squares, keys and the legend. The icons are for players who can't distinguish the colours.</summary>
public static class WordGuessColors
{
    private static readonly SKPath Tick = SKPath.ParseSvgPathData("M-10 0L-3 8L11 -8");
    private static readonly SKPath BothWays = SKPath.ParseSvgPathData("M-11 0H11M-5 -7L-12 0L-5 7M5 -7L12 0L5 7");

    public static Color Of(GuessMark mark) =>
        mark switch
        {
            GuessMark.Absent => Color.Bytes(116, 137, 150),
            GuessMark.Elsewhere => Color.Bytes(204, 114, 215),
            GuessMark.Right => Color.Bytes(92, 162, 78),
            _ => Theme.Paper,
        };

    public static void PaintSign(Painter painter, GuessMark mark, float x, float y, float scale)
    {
        if (mark < GuessMark.Elsewhere)
            return;
        var line = painter.Stroke(Color.White, 5);
        (line.StrokeCap, line.StrokeJoin) = (SKStrokeCap.Round, SKStrokeJoin.Round);
        painter.Canvas.Save();
        painter.Canvas.Translate(x, y);
        painter.Canvas.Scale(scale);
        painter.Canvas.DrawPath(mark == GuessMark.Right ? Tick : BothWays, line);
        painter.Canvas.Restore();
    }
}
