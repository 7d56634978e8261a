using SkiaSharp;

namespace Gridwise.Engine;

public sealed partial class Text
{
    protected internal override float Overhang
    {
        get
        {
            // Accents and slanted letters can extend beyond their line, and long texts beyond the rectangle.
            var area = Rect.Size;
            var reach = size * 0.3f + outline + Math.Max(0, Math.Max(Layout.Width - area.X, layout!.Height - area.Y));
            if (looks is not { Count: > 0 })
                return reach;
            float away = 0;
            foreach (var look in looks.Values)
                away = Math.Max(away, look.Offset.Length() + (Math.Max(look.Scale.X, look.Scale.Y) - 1) * size * 2);
            return reach + away;
        }
    }

    protected internal override void OnPaint(Painter painter, SKSize area)
    {
        if (value.Length == 0 || visibleCharacters == 0)
            return;
        var pieces = Layout.Pieces;
        var top = TextTop(area.Height);
        var all = visibleCharacters < 0 || visibleCharacters >= layout!.Shaped.Characters.Length;
        var singly = looks is { Count: > 0 } || !all;
        if (outline > 0)
            Paint(painter, singly ? pieces.Singles : pieces.Whole, area.Width, top, all, true);
        Paint(painter, singly ? pieces.Singles : pieces.Whole, area.Width, top, all, false);
    }

    private void Paint(Painter painter, TextPiece[] pieces, float width, float top, bool all, bool outlines)
    {
        var canvas = painter.Canvas;
        foreach (var piece in pieces)
        {
            if (!all && piece.Start >= visibleCharacters)
                continue;
            var line = layout!.Lines[piece.Line];
            var x = LineStart(line, width);
            var y = top + line.Baseline;
            var look = Look(piece.Start);
            var color = look.Color ?? piece.Color ?? Color;
            color = color.Fade((look.Color is null && piece.Color is null ? Color.A : color.A * Color.A) * look.Alpha);
            if (look == default)
            {
                Paint(painter, piece, x, y, color, outlines);
                continue;
            }
            canvas.Save();
            canvas.Translate(x + piece.Area.MidX + look.Offset.X, y + piece.Area.MidY - look.Offset.Y);
            canvas.RotateDegrees(-look.Rotation);
            canvas.Scale(look.Scale.X, look.Scale.Y);
            Paint(painter, piece, -piece.Area.MidX, -piece.Area.MidY, color, outlines);
            canvas.Restore();
        }
    }

    private void Paint(Painter painter, TextPiece piece, float x, float y, Color color, bool outlines)
    {
        if (outlines)
        {
            if (piece.Letters is null)
                return;
            var around = painter.Stroke(outlineColor.Fade(outlineColor.A * color.A), outline * 2);
            around.StrokeJoin = SKStrokeJoin.Round;
            painter.Canvas.DrawText(piece.Letters, x, y, around);
        }
        else if (piece.Letters is not null)
            painter.Canvas.DrawText(piece.Letters, x, y, painter.Fill(color));
        else
        {
            var area = piece.Area;
            area.Offset(x, y);
            if (piece.Picture is { } picture)
                InlinePictures.Paint(picture, painter, area, color);
            else
                painter.Canvas.DrawRect(area, painter.Fill(color));
        }
    }

    private float LineStart(in TextLine line, float width) =>
        align switch
        {
            TextAlign.Centre => (width - line.Width) / 2,
            TextAlign.Right => width - line.Width,
            _ => 0,
        };

    private float TextTop(float height)
    {
        var free = height - layout!.Height;
        // If the shrunk text is higher than the rectangle, only its line spacing is too large. Centre it, so that the letters stay inside.
        if (shrinkTo > 0 && free < 0)
            return free / 2;
        return verticalAlign switch
        {
            TextVerticalAlign.Middle => free / 2,
            TextVerticalAlign.Bottom => free,
            _ => 0,
        };
    }
}
