/*
 * Draws one or more pieces as a single object and finds which of them lies under a point. Show
 * sets the pieces and must come before painting or hit tests. Outlines are in the coordinates of
 * the whole picture, so painting subtracts the slab's corner and hit tests add it. The blurred
 * shadow is kept as an image between paints, and dropped when the pieces, the lift or the
 * resolution change.
 */
using System.Numerics;
using SkiaSharp;

namespace Gridwise.Events.Jigsaw;

/// <summary>A piece or a group of joined pieces, which are lifted together, with their shadow.</summary>
public sealed class JigsawSlab : Graphic
{
    /// <summary>
    /// Room around the cells for tabs, ring and shadow. The shadow image and the overhang both use
    /// it, so they stay in step.
    /// </summary>
    private const float Reach = 90;
    /// <summary>
    /// Both rings are measured outwards from the outline: white covers the first 6, which leaves 4
    /// of the action colour.
    /// </summary>
    private const float RingWidth = 10;
    private const float WhiteWidth = 6;

    private static readonly Color Shadow = Color.Bytes(52, 30, 20).Fade(0.44f);

    private JigsawPicture picture = null!;
    /// <summary>
    /// The top left corner of the pieces' cells, in the whole picture.
    /// </summary>
    private Vector2 corner;
    private bool raised;
    private bool marked;
    private bool growing;
    private SKImage? shadow;
    private float shadowScale;

    public IReadOnlyList<int> Pieces { get; private set; } = [];

    /// <summary>Whether it is lifted. Its shadow is then larger.</summary>
    public bool Raised
    {
        get => raised;
        set
        {
            if (raised == value)
                return;
            // The blur is part of the image, and the scale alone can't reveal the change: raised
            // at 2 pixels per unit and resting at 1 both give 0.5.
            ForgetShadow();
            Set(ref raised, value);
        }
    }

    /// <summary>Whether it is selected with the keyboard.</summary>
    public bool Marked
    {
        get => marked;
        set => Set(ref marked, value);
    }

    /// <summary>Whether its size is changing between that in the tray and that on the table.</summary>
    public bool Growing
    {
        get => growing;
        set => Set(ref growing, value);
    }

    protected override float Overhang => Reach;

    public void Show(JigsawPicture from, JigsawTable table, IReadOnlyList<int> pieces)
    {
        (picture, Pieces) = (from, pieces);
        // Takes the least x and y separately, so the corner can lie where the group has no piece.
        // An empty list throws here. With cells of 100 at (100, 200) and (200, 200), the corner is
        // (100, 200) and the size 200 by 100.
        corner = pieces.Select(table.CornerOf).Aggregate(Vector2.Min);
        Rect.Size = pieces.Select(table.CornerOf).Aggregate(Vector2.Max) + table.Cell - corner;
        ForgetShadow();
        Repaint();
    }

    /// <summary>The piece at a point, measured from the top left corner; -1 for none.</summary>
    public int PieceAt(Vector2 point) => Pieces.FirstOrDefault(id => picture.Outline(id).Contains(corner.X + point.X, corner.Y + point.Y), -1);

    /// <summary>
    /// Tests the outlines, not the rectangle, so tabs can be hit and gaps in a group can't.
    /// </summary>
    protected override bool IsHit(Vector2 point, SKSize size) => PieceAt(point) >= 0;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        PaintShadow(painter);
        if (marked)
        {
            // A stroke lies half inside the outline, so its width is doubled. The pieces, painted
            // afterwards, cover the inner half and the lines between joined pieces.
            PaintRing(painter, Theme.Action, 2 * RingWidth);
            PaintRing(painter, Color.White, 2 * WhiteWidth);
        }
        foreach (var id in Pieces)
            picture.Paint(painter, id, -corner.X, -corner.Y, growing);
    }

    protected override void OnDestroyed() => ForgetShadow();

    private void PaintRing(Painter painter, Color color, float width)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(-corner.X, -corner.Y);
        foreach (var id in Pieces)
            canvas.DrawPath(picture.Outline(id), painter.Stroke(color, width));
        canvas.Restore();
    }

    private void PaintShadow(Painter painter)
    {
        var (fall, softness) = raised ? (26, 15f) : (5, 4f);
        // A low resolution is enough for a soft shadow.
        var scale = painter.PixelsPerUnit / (raised ? 4 : 2);
        if (shadow is null || shadowScale != scale)
        {
            ForgetShadow();
            shadowScale = scale;
            // Adding 1 keeps the last partial pixel: a width of 200 at scale 0.5 gives (200 + 180)
            // * 0.5 + 1 = 191.
            using var surface = SKSurface.Create(
                new SKImageInfo(
                    (int)((Rect.Width + 2 * Reach) * scale) + 1,
                    (int)((Rect.Height + 2 * Reach) * scale) + 1,
                    SKColorType.Bgra8888,
                    SKAlphaType.Premul
                )
            );
            // The layer is opened before the canvas is scaled, so the blur is given in pixels.
            using var blur = SKImageFilter.CreateBlur(softness * scale, softness * scale);
            using var soft = new SKPaint { ImageFilter = blur };
            using var fill = new SKPaint { Color = Shadow.ToSkia(), IsAntialias = true };
            // Blurs the group as a whole when the layer is restored, which must happen before the
            // snapshot.
            surface.Canvas.SaveLayer(soft);
            surface.Canvas.Scale(scale);
            surface.Canvas.Translate(Reach - corner.X, Reach - corner.Y);
            foreach (var id in Pieces)
                surface.Canvas.DrawPath(picture.Outline(id), fill);
            surface.Canvas.Restore();
            shadow = surface.Snapshot();
        }
        // The fall just moves the finished image. Dividing by the scale turns its pixels back into
        // units.
        painter.Canvas.DrawImage(
            shadow,
            SKRect.Create(-Reach, fall - Reach, shadow.Width / scale, shadow.Height / scale),
            new SKSamplingOptions(SKFilterMode.Linear),
            painter.Picture(Color.White)
        );
    }

    private void ForgetShadow()
    {
        shadow?.Dispose();
        // Makes the next paint build a new shadow, and lets this be called again without disposing
        // twice.
        shadow = null;
    }
}
