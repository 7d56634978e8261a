using SkiaSharp;

namespace Gridwise.Press.Covers;

/// <summary>Paints the covers of special issues: a puzzle in front of the theme's scene.</summary>
public static class CoverPainter
{
    /// <summary>The size of the scenes. Covers are printed smaller, but larger than they are usually shown, so that they are sharp in popups.</summary>
    private const int Width = 768;
    private const int Height = 1080;

    private const float Scale = 2 / 3f;
    private const float BoardSide = 470;
    private const float BoardX = 384;
    private const float BoardY = 640;
    private const float BoardTilt = -6;

    /// <summary>Paints the cover as a JPEG picture.</summary>
    public static byte[] Paint(string title, CoverTheme theme, CoverBoard board)
    {
        using var image = Print(Scale, SKAlphaType.Opaque, canvas =>
        {
            PaintBack(canvas, title, theme);
            PaintFront(canvas, theme, board);
        });
        using var data = image.Encode(SKEncodedImageFormat.Jpeg, 88);
        return data.ToArray();
    }

    /// <summary>Paints the background and the foreground of the cover as separate pictures.</summary>
    public static (SKImage Back, SKImage Front) PaintLayers(string title, CoverTheme theme, CoverBoard board, int width)
    {
        var scale = Math.Min(1, width / (float)Width);
        return (
            Print(scale, SKAlphaType.Opaque, canvas => PaintBack(canvas, title, theme)),
            Print(scale, SKAlphaType.Premul, canvas => PaintFront(canvas, theme, board))
        );
    }

    private static SKImage Print(float scale, SKAlphaType alpha, Action<SKCanvas> paint)
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)(Width * scale), (int)(Height * scale), SKColorType.Bgra8888, alpha));
        surface.Canvas.Scale(scale);
        paint(surface.Canvas);
        return surface.Snapshot();
    }

    private static void PaintBack(SKCanvas canvas, string title, CoverTheme theme)
    {
        PaintPicture(canvas, $"{theme.Scene}.jpg");
        PaintWords(canvas, title, CoverFiles.Title, 164, 172, theme.Title);
        PaintWords(canvas, theme.Words, CoverFiles.Text, 76, 276, theme.Subtitle);
    }

    private static void PaintFront(SKCanvas canvas, CoverTheme theme, CoverBoard board)
    {
        canvas.Save();
        canvas.RotateDegrees(BoardTilt, BoardX, BoardY);
        board.Paint(canvas, SKRect.Create(BoardX - BoardSide / 2, BoardY - BoardSide / 2, BoardSide, BoardSide), theme);
        canvas.Restore();
        PaintPicture(canvas, $"{theme.Scene}-front.png");
    }

    private static void PaintPicture(SKCanvas canvas, string name)
    {
        using var encoded = SKImage.FromEncodedData(CoverFiles.Open(name));
        // Decode it now, so that its memory is freed at the end. Otherwise, Skia would cache the decoded picture.
        using var picture = encoded.ToRasterImage(true);
        canvas.DrawImage(picture, SKRect.Create(Width, Height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    /// <summary>Draws a centred line of text, which is scaled down to fit.</summary>
    private static void PaintWords(SKCanvas canvas, string words, SKTypeface face, float size, float baseline, SKColor color)
    {
        using var font = new SKFont(face, size) { Edging = SKFontEdging.Antialias, Subpixel = true };
        font.Size = Math.Min(size, size * (Width - 72) / font.MeasureText(words));
        using var paint = new SKPaint { IsAntialias = true, Color = color };
        canvas.DrawText(words, Width / 2f, baseline, SKTextAlign.Center, font, paint);
    }
}
