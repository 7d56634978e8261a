/*
 * Paints a sprite or a plain rectangle, optionally only a part of it. `OnPaint` sets a clip for
 * the partial fills, then `PaintWhole` chooses between rectangle, vector drawing and texture, and
 * `PaintSliced` splits a texture into nine pieces. The setters request the repaint themselves.
 * Changes of texture are also reported through `Texture.Show`, from the `Sprite` setter and when
 * the component is created or destroyed.
 */
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Shows a sprite multiplied with a colour, or without a sprite, a plain rectangle.</summary>
public sealed class Image : Graphic, IPreferredSize
{
    private Sprite? sprite;
    private bool preserveAspect;
    private bool sliced;
    private ImageFill fill;
    private float from;
    private float to = 1;

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (sprite == value)
                return;
            // Must come before the assignment, while the old texture is still known. `OnCreated`
            // and `OnDestroyed` make the matching calls, with null for the missing side.
            Texture.Show(this, sprite?.Texture, value?.Texture);
            sprite = value;
            Repaint();
        }
    }

    /// <summary>The name of a picture in the asset folder. Setting it shows that picture.</summary>
    public string Picture
    {
        get => sprite?.Name ?? "";
        set => Sprite = value.Length > 0 ? World.Pictures[value] : null;
    }

    /// <summary>Whether the sprite keeps its proportions and is drawn as large as fits. Otherwise it is stretched.</summary>
    public bool PreserveAspect
    {
        get => preserveAspect;
        set => Set(ref preserveAspect, value);
    }

    /// <summary>Whether the sprite's borders keep their size, and only the area between them is stretched.</summary>
    public bool Sliced
    {
        get => sliced;
        set => Set(ref sliced, value);
    }

    public ImageFill Fill
    {
        get => fill;
        set => Set(ref fill, value);
    }

    /// <summary>The start of the visible part, from 0 to 1.</summary>
    public float FillFrom
    {
        get => from;
        set => Set(ref from, value);
    }

    /// <summary>The end of the visible part, from 0 to 1.</summary>
    public float FillTo
    {
        get => to;
        set => Set(ref to, value);
    }

    public float PreferredWidth => sprite?.Width ?? 0;

    /// <summary>
    /// Keeps the sprite's proportions: one of 200 by 100 asks for a height of 25 at width 50. The
    /// pattern also rules out a division by a zero width.
    /// </summary>
    public float PreferredHeight(float width) => sprite is { Width: > 0 } ? width * sprite.Height / sprite.Width : 0;

    /// <summary>
    /// A sprite may have transparent places and a partial fill leaves gaps, so only the whole plain
    /// rectangle can count, and only if colour and tint together are opaque.
    /// </summary>
    protected internal override bool IsSolid => sprite is null && fill == ImageFill.Whole && Color.A * Tint.A >= 1;

    protected internal override void OnPaint(Painter painter, SKSize size)
    {
        var into = new SKRect(0, 0, size.Width, size.Height);
        if (fill != ImageFill.Whole && to - from <= 0)
            return;
        // A span of 1 or more needs no clip. The clip uses the full rectangle, even if the sprite
        // is then fitted into a smaller one, so the fractions refer to the component's size.
        var cut = fill != ImageFill.Whole && to - from < 1;
        if (cut)
        {
            painter.Canvas.Save();
            Clip(painter.Canvas, into);
        }
        PaintWhole(painter, preserveAspect && sprite is not null ? into.AspectFit(sprite.Part.Size) : into);
        if (cut)
            painter.Canvas.Restore();
    }

    protected internal override void OnCreated() => Texture.Show(this, null, sprite?.Texture);

    protected internal override void OnDestroyed() => Texture.Show(this, sprite?.Texture, null);

    /// <summary>
    /// A drawing takes precedence over a texture and ignores slicing. A sprite that has neither
    /// paints nothing.
    /// </summary>
    private void PaintWhole(Painter painter, SKRect into)
    {
        if (sprite is null)
            painter.Canvas.DrawRect(into, painter.Fill(Color));
        else if (sprite.Drawing is { } drawing)
            drawing.Paint(painter, into, Color, null, Color.A);
        else if (sprite.Texture is { } texture)
        {
            if (sliced && sprite.Border != default)
                PaintSliced(painter, texture, into);
            else
                painter.DrawTexture(texture, sprite.Part, into, Color);
        }
    }

    private void PaintSliced(Painter painter, Texture texture, SKRect into)
    {
        var part = sprite!.Part;
        var border = sprite.Border;
        // If the borders don't fit, shrink all of them by the same factor.
        var scale = Math.Min(1, Math.Min(into.Width / Math.Max(1, border.X + border.Z), into.Height / Math.Max(1, border.Y + border.W)));
        ReadOnlySpan<float> partX = [part.Left, part.Left + border.X, part.Right - border.Z, part.Right];
        ReadOnlySpan<float> partY = [part.Top, part.Top + border.Y, part.Bottom - border.W, part.Bottom];
        ReadOnlySpan<float> intoX = [into.Left, into.Left + border.X * scale, into.Right - border.Z * scale, into.Right];
        ReadOnlySpan<float> intoY = [into.Top, into.Top + border.Y * scale, into.Bottom - border.W * scale, into.Bottom];
        for (var y = 0; y < 3; y++)
        {
            for (var x = 0; x < 3; x++)
            {
                var piece = new SKRect(partX[x], partY[y], partX[x + 1], partY[y + 1]);
                var place = new SKRect(intoX[x], intoY[y], intoX[x + 1], intoY[y + 1]);
                // A missing border, or borders that use up all the space, leave pieces without an
                // area, which are skipped.
                if (piece.Width > 0 && piece.Height > 0 && place.Width > 0 && place.Height > 0)
                    painter.DrawTexture(texture, piece, place, Color);
            }
        }
    }

    private void Clip(SKCanvas canvas, SKRect into)
    {
        // Up counts from the bottom while the canvas counts from the top, hence the `1 -`: 0 to
        // 0.25 of a height of 100 clips to 75 to 100.
        if (fill == ImageFill.Across)
            canvas.ClipRect(new SKRect(into.Width * from, 0, into.Width * to, into.Height), antialias: true);
        else if (fill == ImageFill.Up)
            canvas.ClipRect(new SKRect(0, into.Height * (1 - to), into.Width, into.Height * (1 - from)), antialias: true);
        else
        {
            using var wedge = new SKPathBuilder();
            // Width plus height is more than the distance from the centre to a corner, so the arc
            // lies outside the rectangle and only the wedge's straight sides cut.
            var reach = into.Width + into.Height;
            wedge.MoveTo(into.MidX, into.MidY);
            // Skia measures angles clockwise from the right, so -90 moves the start to the top.
            // From 0.25 to 0.5 starts at 0 and sweeps 90 degrees: the lower right quarter.
            wedge.ArcTo(new SKRect(into.MidX - reach, into.MidY - reach, into.MidX + reach, into.MidY + reach), from * 360 - 90, (to - from) * 360, false);
            wedge.Close();
            using var path = wedge.Detach();
            canvas.ClipPath(path, antialias: true);
        }
    }
}
