using SkiaSharp;

namespace Gridwise.Events.Jigsaw;

/// <summary>The surface of the table, in pale wood.</summary>
public sealed class WoodenBoard : Graphic
{
    private const float Plank = 240;

    private static readonly Color[] Planks =
    [
        Color.Bytes(234, 213, 180),
        Color.Bytes(229, 206, 171),
        Color.Bytes(236, 216, 185),
        Color.Bytes(231, 209, 175),
        Color.Bytes(227, 204, 168),
        Color.Bytes(235, 214, 182),
    ];
    private static readonly Color Grain = Color.Bytes(190, 154, 108).Fade(0.2f);
    private static readonly Color Gap = Color.Bytes(176, 140, 98).Fade(0.38f);

    private readonly CachedDrawing wood = new(new SKRect(0, 0, JigsawTable.Width, JigsawTable.Height), static painter => Paint(painter.Canvas));

    protected override void OnPaint(Painter painter, SKSize size) => wood.Draw(painter);

    protected override void OnDisabled() => wood.Dispose();

    private static void Paint(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true };
        canvas.ClipRoundRect(new SKRect(0, 0, JigsawTable.Width, JigsawTable.Height), Theme.RadiusLarge);
        for (var i = 0; i * Plank < JigsawTable.Width; i++)
        {
            var left = i * Plank;
            (paint.Style, paint.Color) = (SKPaintStyle.Fill, Planks[i % Planks.Length].ToSkia());
            canvas.DrawRect(left, 0, Plank, JigsawTable.Height, paint);
            (paint.Style, paint.Color) = (SKPaintStyle.Stroke, Grain.ToSkia());
            for (var line = 0; line < 4; line++)
            {
                float x = left + 34 + line * 56 + (i * 37 + line * 19) % 22;
                float bend = (i * 7 + line * 5) % 9 * 4 - 16;
                using var fibre = new SKPathBuilder();
                fibre.MoveTo(x, 0);
                fibre.CubicTo(x + bend, 420, x - bend, 900, x + bend / 2, JigsawTable.Height);
                paint.StrokeWidth = 3 + line % 2 * 2;
                canvas.DrawPath(fibre, paint);
            }
            if (i == 0)
                continue;
            (paint.Style, paint.Color) = (SKPaintStyle.Fill, Gap.ToSkia());
            canvas.DrawRect(left - 2, 0, 4, JigsawTable.Height, paint);
        }
    }
}
