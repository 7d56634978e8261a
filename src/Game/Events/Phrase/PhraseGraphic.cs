using SkiaSharp;

namespace Gridwise.Events.Phrase;

/// <summary>Draws a phrase as far as it is revealed. Hidden parts are empty places.</summary>
public abstract class PhraseGraphic : Graphic
{
    private static readonly Color Edge = Color.Bytes(176, 154, 206);
    private static readonly Color Hidden = Color.Bytes(112, 78, 162);
    private static readonly Color HiddenLine = Color.Bytes(178, 150, 214);

    public abstract void Show(string now);

    /// <summary>Shows the phrase with one more piece, which flies in. Returns the seconds until the player may go on.</summary>
    public abstract float Reveal(string now);

    protected static void PaintWon(Painter painter, SKRect box, string words)
    {
        var radius = box.Height / 7;
        var below = box;
        below.Offset(0, box.Height / 14);
        painter.Canvas.DrawRoundRect(below, radius, radius, painter.Fill(Edge));
        painter.Canvas.DrawRoundRect(box, radius, radius, painter.Fill(Theme.Paper));
        WriteWon(painter, box, words, 1);
    }

    protected static void WriteWon(Painter painter, SKRect box, string words, float alpha) =>
        painter.Write(words, box, box.Height * 0.62f, Theme.Ink.Fade(alpha), Face.Figtree700);

    protected static void PaintHidden(Painter painter, SKRect box)
    {
        var radius = box.Height / 7;
        painter.Canvas.DrawRoundRect(box, radius, radius, painter.Fill(Hidden));
        using var dashes = SKPathEffect.CreateDash([box.Height / 12, box.Height / 14], 0);
        var line = painter.Stroke(HiddenLine, box.Height / 38);
        line.PathEffect = dashes;
        painter.Canvas.DrawRoundRect(SKRect.Inflate(box, -2, -2), radius, radius, line);
        line.PathEffect = null;
    }
}
