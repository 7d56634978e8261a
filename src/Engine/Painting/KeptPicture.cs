using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A part of the tree as one picture, while it slides, grows or fades.</summary>
internal sealed class KeptPicture
{
    private readonly DirtyArea dirty = new();
    private readonly List<SKRectI> pixels = [];
    private KeptPicture? outer;
    private Matrix3x2 toOuter;
    private SKRectI area;
    private float scale;
    private Texture? texture;

    /// <summary>Where, how strongly and when it was last painted.</summary>
    public Matrix3x2 Place;
    public float Opacity;
    public long Frame, MovedAt;

    /// <summary>Pixels to a unit it is to be painted with.</summary>
    public float Fineness;

    /// <summary>When it was last painted from here.</summary>
    public long UsedAt;

    /// <summary>How much of it has changed since it was last painted, in square units; what changed twice counts twice.</summary>
    public float Changed = float.MaxValue;

    /// <summary>As much as had changed when the last frame began that painted it.</summary>
    public float ChangedLately;

    /// <summary>It is moving now, so it is painted from here and not anew.</summary>
    public bool Moving;

    /// <summary>The picture looked just as if painted anew.</summary>
    public bool Exact;

    public long Bytes => texture is null ? 0 : 4L * texture.Width * texture.Height;

    /// <summary>Tells which other kept picture this one is a part of.</summary>
    public void StandsIn(KeptPicture? outer, in Matrix3x2 toOuter)
    {
        this.outer = outer;
        this.toOuter = toOuter;
    }

    /// <summary>Notes a change in its own painting space.</summary>
    public void Mark(in SKRect rect, bool here = false)
    {
        Changed += (rect.Right - rect.Left) * (rect.Bottom - rect.Top);
        if (texture is not null) dirty.Add(rect);
        if (!here) outer?.Mark(toOuter.Map(rect));
    }

    /// <summary>Nothing of it can be trusted any more.</summary>
    public void Spoil() => (scale, Changed) = (0, float.MaxValue);

    public void Free()
    {
        texture?.Dispose();
        texture = null;
        dirty.Clear();
    }

    /// <summary>Paints what changed since the last time. False when the part is too large to be kept.</summary>
    /// <param name="pixelsPerUnit">How fine the window's picture is.</param>
    public bool Refresh(Renderer renderer, Node node, float pixelsPerUnit, long mostPixels)
    {
        var whole = node.Footprint.Whole;
        var needed = new SKRectI(
            (int)MathF.Floor(whole.Left * Fineness) - 1, (int)MathF.Floor(whole.Top * Fineness) - 1,
            (int)MathF.Ceiling(whole.Right * Fineness) + 1, (int)MathF.Ceiling(whole.Bottom * Fineness) + 1);
        if ((long)needed.Width * needed.Height > mostPixels) return false;
        if (texture is null || scale != Fineness || !area.Contains(needed))
        {
            if (texture is null || texture.Width != needed.Width || texture.Height != needed.Height)
            {
                Free();
                texture = new Texture(needed.Width, needed.Height, false);
            }
            area = needed;
            scale = Fineness;
            dirty.Clear();
            dirty.Add(new SKRect(area.Left / scale, area.Top / scale, area.Right / scale, area.Bottom / scale));
        }
        if (dirty.IsEmpty) return true;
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

    /// <summary>Draws the picture where the part stands now.</summary>
    public void Draw(SKCanvas canvas, SKPaint paint, Sampler sampler)
    {
        Exact = IsExactAt(scale);
        if (IsUprightAt(scale))
        {
            // Whole pixels: a sliding page is copied, not sampled.
            canvas.ResetMatrix();
            canvas.DrawImage(texture!.Image, MathF.Round(Place.M31) + area.Left, MathF.Round(Place.M32) + area.Top, new SKSamplingOptions(SKFilterMode.Nearest), paint);
            return;
        }
        sampler.Draw(canvas, texture!, Matrix3x2.CreateTranslation(area.Left, area.Top) * Matrix3x2.CreateScale(1 / scale) * Place, paint);
    }

    /// <summary>Whether a picture of this scale looks here just as if painted anew.</summary>
    public bool IsExactAt(float pixelsPerUnit) =>
        Opacity >= 1 && IsUprightAt(pixelsPerUnit) && Math.Abs(MathF.Round(Place.M31) - Place.M31) < 0.01f && Math.Abs(MathF.Round(Place.M32) - Place.M32) < 0.01f;

    private bool IsUprightAt(float pixelsPerUnit) =>
        Place.M12 == 0 && Place.M21 == 0 && Math.Abs(Place.M11 - pixelsPerUnit) < 1e-4f && Math.Abs(Place.M22 - pixelsPerUnit) < 1e-4f;
}
