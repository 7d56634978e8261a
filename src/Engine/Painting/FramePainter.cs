using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Keeps a picture of the world up to date, such as the window's, by repainting only what has changed.</summary>
public sealed class FramePainter : IDisposable
{
    private readonly World world;
    private readonly List<SKRectI> changed = [];
    private readonly DirtyArea dirty = new();
    private readonly PictureCache? kept;
    private SKSurface? surface;
    private SKPixmap? memory;
    private int width;
    private int height;
    private PageFit fit = new((int)World.Width, (int)World.Height);
    private bool all = true;
    private Color ground = Color.Bytes(62, 92, 144);

    public FramePainter(World world)
        : this(world, true) { }

    /// <summary>Creates a painter. Without cached pictures, every part is painted directly, exactly as it looks when nothing moves.</summary>
    internal FramePainter(World world, bool keeps)
    {
        this.world = world;
        if (keeps)
            kept = new PictureCache();
        world.Tracker.Follow(dirty);
    }

    /// <summary>The colour behind everything else.</summary>
    public Color Ground
    {
        get => ground;
        set
        {
            if (ground == value)
                return;
            ground = value;
            Invalidate();
        }
    }

    /// <summary>The pixels per canvas unit in the last picture.</summary>
    public float Scale => fit.Scale;

    /// <summary>The position of the page's top left corner in the last picture, in pixels.</summary>
    public SKPointI Origin => fit.Origin;

    /// <summary>Converts a pixel of the last picture, with y downwards, to canvas units, with y upwards.</summary>
    public Vector2 ToCanvas(float x, float y) => new((x - Origin.X) / Scale, World.Height - (y - Origin.Y) / Scale);

    /// <summary>Has the next picture painted completely.</summary>
    public void Invalidate() => all = true;

    /// <summary>Updates a picture that still contains the result of the last call. It has 4 bytes per pixel: blue, green, red and an unused one.</summary>
    /// <returns>The changed rectangles in pixels. The next call reuses the list.</returns>
    public IReadOnlyList<SKRectI> Paint(nint pixels, int width, int height, int rowBytes)
    {
        if (width <= 0 || height <= 0)
            return [];
        if (surface is null || pixels != memory!.GetPixels() || width != this.width || height != this.height)
        {
            Free();
            memory = new SKPixmap(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul), pixels, rowBytes);
            surface = SKSurface.Create(memory);
            Invalidate();
        }
        return Paint(surface, width, height);
    }

    /// <summary>Like the other overload, for a surface that the caller provides, for example on the graphics card.</summary>
    public IReadOnlyList<SKRectI> Paint(SKSurface target, int width, int height)
    {
        changed.Clear();
        if (width != this.width || height != this.height)
        {
            this.width = width;
            this.height = height;
            fit = new PageFit(width, height);
            Invalidate();
        }
        world.Tracker.Update();
        var whole = new SKRectI(0, 0, width, height);
        kept?.Begin(Scale, Origin, whole, dirty, all);
        if (all)
            changed.Add(whole);
        else
            dirty.ToPixels(Scale, Origin, whole, changed);
        dirty.Clear();
        if (changed.Count == 0)
            return changed;
        var place = Matrix3x2.CreateScale(Scale) * Matrix3x2.CreateTranslation(Origin.X, Origin.Y);
        foreach (var part in changed)
        {
            ParallelPainter.Paint(target, target == surface ? memory : null, part, canvas =>
            {
                if (!Renderer.Covers(world.Root, place, part))
                    canvas.Clear(ground.ToSkia());
                world.Renderer.PaintContent(canvas, world.Root, place, part, Scale, kept);
            });
        }
        target.Flush();
        all = false;
        return changed;
    }

    public void Dispose()
    {
        world.Tracker.Forget(dirty);
        kept?.Dispose();
        Free();
    }

    private void Free()
    {
        surface?.Dispose();
        memory?.Dispose();
    }
}
