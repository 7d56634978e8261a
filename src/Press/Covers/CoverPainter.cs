using SkiaSharp;

namespace Gridwise.Press.Covers;

/// <summary>Draws the covers of special issues: a board of the kind in the scene of the theme.</summary>
public static class CoverPainter
{
    public const int Width = 256;
    public const int Height = 360;

    /// <summary>Covers are drawn larger than shown, so that they stay sharp in the popups.</summary>
    private const int Scale = 2;

    internal static DrawingSheet Drawings { get; } = DrawingSheet.Load("covers.svg");

    /// <summary>The cover as a PNG picture.</summary>
    public static byte[] Paint(string title, CoverTheme theme, CoverBoard board)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Width * Scale, Height * Scale, SKColorType.Rgba8888, SKAlphaType.Opaque));
        var canvas = surface.Canvas;
        canvas.Scale(Scale);
        PaintScene(canvas, theme);
        PaintWords(canvas, title, CoverFonts.Title, 56, 62, theme.Title);
        PaintWords(canvas, theme.Words.ToLowerInvariant().Replace("gridwise", "Gridwise"), CoverFonts.Text, 26, 96, theme.Subtitle);

        Drawings.Draw(canvas, theme.Drawings[0], Square(-14, 238, 112));
        canvas.Save();
        canvas.RotateDegrees(-6, 132, 214);
        board.Paint(canvas, SKRect.Create(54, 136, 156, 156), theme);
        canvas.Restore();
        Drawings.Draw(canvas, theme.Drawings[1], Square(16, 108, 66));
        Drawings.Draw(canvas, theme.Drawings[2], Square(184, 104, 58));

        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    private static void PaintScene(SKCanvas canvas, CoverTheme theme)
    {
        canvas.Clear(theme.Paper);
        using var paint = new SKPaint { IsAntialias = true, Color = theme.Glow };
        canvas.DrawCircle(132, 232, 146, paint);
        paint.Color = theme.Ground;
        using var ground = SKPath.ParseSvgPathData("M0 322C50 302 90 306 136 320S220 334 256 314V360H0Z");
        canvas.DrawPath(ground, paint);
    }

    /// <summary>A centred line that shrinks until it fits.</summary>
    private static void PaintWords(SKCanvas canvas, string words, SKTypeface face, float size, float baseline, SKColor color)
    {
        using var font = new SKFont(face, size) { Edging = SKFontEdging.Antialias, Subpixel = true };
        font.Size = Math.Min(size, size * (Width - 24) / font.MeasureText(words));
        using var paint = new SKPaint { IsAntialias = true, Color = color };
        canvas.DrawText(words, Width / 2f, baseline, SKTextAlign.Center, font, paint);
    }

    private static SKRect Square(float x, float y, float side) => SKRect.Create(x, y, side, side);
}
