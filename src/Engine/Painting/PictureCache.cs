using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Manages the cached pictures of one window: decides which parts use one, and limits their memory.</summary>
internal sealed class PictureCache : IDisposable
{
    /// <summary>The maximum memory for all pictures, as a multiple of the window's.</summary>
    private const int MostWindows = 5;

    /// <summary>The number of frames without movement after which a part counts as resting.</summary>
    private const int Rest = 3;

    /// <summary>The number of frames after which an unused picture is deleted.</summary>
    private const int Forget = 300;

    /// <summary>A fraction of the window's area. If a larger area of a resting part has to be repainted, something is moving in front of or behind it,
    /// and probably continues to.</summary>
    private const float LargePart = 0.125f;

    private readonly List<(Node Node, CachedPicture Picture)> moving = [];
    private readonly List<CachedPicture> held = [];
    private readonly Sampler sampler = new();
    private long frame = 1;
    private bool keepsResting;
    private float scale;
    private SKRect window;

    /// <summary>Starts a frame. Parts that have stopped moving are marked for repainting, unless their picture was exact.</summary>
    /// <param name="whole">Whether the whole window is repainted, for example after a resize. Resting parts aren't cached then.</param>
    public void Begin(float pixelsPerUnit, SKPointI origin, SKRectI bounds, DirtyArea dirty, bool whole)
    {
        frame++;
        sampler.Begin();
        keepsResting = !whole;
        scale = pixelsPerUnit;
        window = bounds;
        for (var i = moving.Count - 1; i >= 0; i--)
        {
            var (node, picture) = moving[i];
            if (node.PaintedState.Seen && frame - picture.MovedAt < Rest)
                continue;
            moving.RemoveAt(i);
            picture.Moving = false;
            if (picture.Exact || !node.PaintedState.Seen)
                continue;
            var place = picture.Place * Matrix3x2.CreateTranslation(-origin.X, -origin.Y) * Matrix3x2.CreateScale(1 / scale);
            dirty.Add(place.Map(node.PaintedState.Whole));
        }
        for (var i = held.Count - 1; i >= 0; i--)
            if (frame - held[i].UsedAt > Forget)
                Drop(i);
        if (held.Count == 0)
            sampler.Dispose();
    }

    /// <summary>Draws a part from its cached picture, if it moves or fades, or if something moves in front of or behind it.
    /// False if it has to be painted directly.</summary>
    /// <param name="above">The parent's transformation to pixels.</param>
    /// <param name="clip">The area to paint, in pixels.</param>
    public bool Paint(Renderer renderer, SKCanvas canvas, Node node, in Matrix3x2 place, in Matrix3x2 above, float opacity, in SKRect clip)
    {
        var print = node.PaintedState;
        var picture = print.Cached ??= new CachedPicture();
        if (picture.Frame != frame)
        {
            // A part that first appears transparent or outside the window is about to move in.
            var moved =
                picture.Frame == 0
                    ? opacity < 1 || !window.Holds(place.Map(new SKRect(1, 1, print.Size.X - 1, print.Size.Y - 1)))
                    : picture.Place != place || picture.Opacity != opacity;
            picture.Place = place;
            picture.Opacity = opacity;
            picture.Frame = frame;
            // Keep the resolution during the whole movement, as otherwise the picture would have to be painted again in each step.
            if (!picture.Moving)
                picture.PixelsPerUnit = PixelsPerUnitBelow(above);
            if (moved)
                picture.MovedAt = frame;
            (picture.ChangedLately, picture.Changed) = (picture.Changed, 0);
            if (moved && !picture.Moving)
            {
                picture.Moving = true;
                moving.Add((node, picture));
            }
        }
        if (
            !picture.Moving
            && !(keepsResting && picture.IsExactAt(picture.PixelsPerUnit) && IsWorthKeeping(Plane.Common(clip, place.Map(print.Whole)), picture))
        )
            return false;
        picture.UsedAt = frame;
        var pixels = (long)(window.Width * window.Height);
        if (!picture.Refresh(renderer, node, scale, pixels + pixels / 2))
            return false;
        if (!held.Contains(picture))
            held.Add(picture);
        KeepWithin(pixels * 4 * MostWindows);
        picture.Draw(canvas, renderer.PictureWith(opacity), sampler);
        return true;
    }

    public void Dispose()
    {
        while (held.Count > 0)
            Drop(0);
        sampler.Dispose();
    }

    /// <summary>The pixels per unit for the content of an object. It is higher than the page's if the object is enlarged, as on a wide sheet.</summary>
    private float PixelsPerUnitBelow(in Matrix3x2 place)
    {
        var enlarged = MathF.Sqrt(place.M11 * place.M11 + place.M12 * place.M12);
        return enlarged > scale + 1e-4f ? enlarged : scale;
    }

    /// <summary>Whether a large area of a resting part has to be painted, of which only little has changed.</summary>
    private bool IsWorthKeeping(in SKRect asked, CachedPicture picture)
    {
        var area = asked.Has() ? asked.Width * asked.Height : 0;
        return area > LargePart * window.Width * window.Height && picture.ChangedLately * picture.PixelsPerUnit * picture.PixelsPerUnit < area / 2;
    }

    private void KeepWithin(long most)
    {
        var bytes = 0L;
        foreach (var picture in held)
            bytes += picture.Bytes;
        while (bytes > most)
        {
            var oldest = -1;
            for (var i = 0; i < held.Count; i++)
                if (held[i].UsedAt != frame && (oldest < 0 || held[i].UsedAt < held[oldest].UsedAt))
                    oldest = i;
            if (oldest < 0)
                return;
            bytes -= held[oldest].Bytes;
            Drop(oldest);
        }
    }

    private void Drop(int index)
    {
        held[index].Free();
        held.RemoveAt(index);
    }
}
