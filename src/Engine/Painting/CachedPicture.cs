using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>The cached picture of a part of the tree. It is used while the part moves, scales or fades.</summary>
internal sealed class CachedPicture
{
    private readonly DirtyArea dirty = new();
    private readonly List<SKRectI> pixels = [];
    private CachedPicture? outer;
    private Matrix3x2 toOuter;
    private SKRectI area;
    private float scale;
    private Texture? texture;

    /// <summary>The position, opacity and frame number when the part was last painted, and the frame in which it last moved.</summary>
    public Matrix3x2 Place;
    public float Opacity;
    public long Frame;
    public long MovedAt;

    /// <summary>The pixels per unit at which to paint the picture.</summary>
    public float PixelsPerUnit;

    /// <summary>The frame in which the picture was last used.</summary>
    public long UsedAt;

    /// <summary>The total area of all changes since the part was last painted, in square units. Repeated changes count each time.</summary>
    public float Changed = float.MaxValue;

    /// <summary>The value of <see cref="Changed"/> at the start of the last frame in which the part was painted.</summary>
    public float ChangedLately;

    /// <summary>Whether the part is moving, so that the picture is used.</summary>
    public bool Moving;

    /// <summary>Whether the picture was last shown without any difference from painting the part directly.</summary>
    public bool Exact;

    public long Bytes => texture is null ? 0 : 4L * texture.Width * texture.Height;

    /// <summary>Sets the cached picture that this one is a part of.</summary>
    public void SetOuter(CachedPicture? outer, in Matrix3x2 toOuter)
    {
        this.outer = outer;
        this.toOuter = toOuter;
    }

    /// <summary>Records a changed area, in the object's painting space.</summary>
    public void Mark(in SKRect rect, bool here = false)
    {
        Changed += (rect.Right - rect.Left) * (rect.Bottom - rect.Top);
        if (texture is not null)
            dirty.Add(rect);
        if (!here)
            outer?.Mark(toOuter.Map(rect));
    }

    /// <summary>Discards the picture's content, so that it is painted again completely.</summary>
    public void Invalidate() => (scale, Changed) = (0, float.MaxValue);

    public void Free()
    {
        texture?.Dispose();
        texture = null;
        dirty.Clear();
    }

    /// <summary>Repaints the changed areas. False if the part is too large to be cached.</summary>
    /// <param name="pixelsPerUnit">The resolution of the window's picture.</param>
    public bool Refresh(Renderer renderer, Node node, float pixelsPerUnit, long mostPixels)
    {
        var whole = node.PaintedState.Whole;
        var needed = new SKRectI(
            (int)MathF.Floor(whole.Left * PixelsPerUnit) - 1,
            (int)MathF.Floor(whole.Top * PixelsPerUnit) - 1,
            (int)MathF.Ceiling(whole.Right * PixelsPerUnit) + 1,
            (int)MathF.Ceiling(whole.Bottom * PixelsPerUnit) + 1
        );
        if ((long)needed.Width * needed.Height > mostPixels)
            return false;
        if (texture is null || scale != PixelsPerUnit || !area.Contains(needed))
        {
            // Half pixels are rounded to even ones, so the picture begins at an even pixel of the window.
            needed.Left -= (needed.Left + (int)MathF.Round(Place.M31)) & 1;
            needed.Top -= (needed.Top + (int)MathF.Round(Place.M32)) & 1;
            if (texture is null || texture.Width != needed.Width || texture.Height != needed.Height)
            {
                Free();
                texture = new Texture(needed.Width, needed.Height, false);
            }
            area = needed;
            scale = PixelsPerUnit;
            dirty.Clear();
            dirty.Add(new SKRect(area.Left / scale, area.Top / scale, area.Right / scale, area.Bottom / scale));
        }
        if (dirty.IsEmpty)
            return true;
        dirty.ToPixels(scale, new SKPointI(-area.Left, -area.Top), new SKRectI(0, 0, texture.Width, texture.Height), pixels);
        dirty.Clear();
        var place = Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(-area.Left, -area.Top);
        texture.Draw(pixels, (canvas, part) =>
        {
            canvas.Clear();
            renderer.PaintContent(canvas, node, place, part, pixelsPerUnit);
        });
        return true;
    }

    /// <summary>Draws the picture at the part's current position.</summary>
    public void Draw(SKCanvas canvas, SKPaint paint, Sampler sampler)
    {
        Exact = IsExactAt(scale);
        if (IsUprightAt(scale))
        {
            // Round to whole pixels, so that a sliding page can be copied without resampling.
            canvas.ResetMatrix();
            canvas.DrawImage(
                texture!.Image,
                MathF.Round(Place.M31) + area.Left,
                MathF.Round(Place.M32) + area.Top,
                new SKSamplingOptions(SKFilterMode.Nearest),
                paint
            );
            return;
        }
        sampler.Draw(canvas, texture!, Matrix3x2.CreateTranslation(area.Left, area.Top) * Matrix3x2.CreateScale(1 / scale) * Place, paint);
    }

    /// <summary>Whether a picture at this resolution looks exactly like painting the part directly.</summary>
    public bool IsExactAt(float pixelsPerUnit) =>
        Opacity >= 1
        && IsUprightAt(pixelsPerUnit)
        && Math.Abs(MathF.Round(Place.M31) - Place.M31) < 0.01f
        && Math.Abs(MathF.Round(Place.M32) - Place.M32) < 0.01f;

    private bool IsUprightAt(float pixelsPerUnit) =>
        Place.M12 == 0 && Place.M21 == 0 && Math.Abs(Place.M11 - pixelsPerUnit) < 1e-4f && Math.Abs(Place.M22 - pixelsPerUnit) < 1e-4f;
}
