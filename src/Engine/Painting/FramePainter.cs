using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Keeps one picture of the world up to date, such as a window's: only what has changed is painted again.</summary>
public sealed class FramePainter : IDisposable
{
    private readonly World world;
    private readonly List<SKRectI> changed = [];
    private readonly DirtyArea dirty = new();
    private readonly KeptPictures? kept;
    private SKSurface? surface;
    private SKPixmap? memory;
    private int width, height;
    private PageFit fit = new((int)World.Width, (int)World.Height);
    private bool all = true;
    private Color ground = Color.Bytes(62, 92, 144);

    public FramePainter(World world) : this(world, true) { }

    /// <summary>Without kept pictures every part is painted anew, as it looks at rest.</summary>
    internal FramePainter(World world, bool keeps)
    {
        this.world = world;
        if (keeps) kept = new KeptPictures();
        world.Tracker.Follow(dirty);
    }

    /// <summary>The calm colour behind all else.</summary>
    public Color Ground
    {
        get => ground;
        set
        {
            if (ground == value) return;
            ground = value;
            Invalidate();
        }
    }

    /// <summary>Pixels to a canvas unit in the last picture.</summary>
    public float Scale => fit.Scale;

    /// <summary>Where the page's top left corner stands in the last picture, in pixels.</summary>
    public SKPointI Origin => fit.Origin;

    /// <summary>From a pixel of the last picture, y downwards, to canvas units, y upwards.</summary>
    public Vector2 ToCanvas(float x, float y) => new((x - Origin.X) / Scale, World.Height - (y - Origin.Y) / Scale);

    /// <summary>Forgets what has been painted: the next picture is painted whole.</summary>
    public void Invalidate() => all = true;

    /// <summary>Brings a picture up to date that still holds what the last call painted, in 4 bytes a pixel: blue, green, red and one unused.</summary>
    /// <returns>The rectangles that changed, in pixels; none when nothing did. The list is used again by the next call.</returns>
    public IReadOnlyList<SKRectI> Paint(nint pixels, int width, int height, int rowBytes)
    {
        if (width <= 0 || height <= 0) return [];
        if (surface is null || pixels != memory!.GetPixels() || width != this.width || height != this.height)
        {
            Free();
            memory = new SKPixmap(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul), pixels, rowBytes);
            surface = SKSurface.Create(memory);
            Invalidate();
        }
        return Paint(surface, width, height);
    }

    /// <summary>As the other, for a surface of the host's own, such as one on the graphics card.</summary>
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
        if (all) changed.Add(whole);
        else dirty.ToPixels(Scale, Origin, whole, changed);
        dirty.Clear();
        if (changed.Count == 0) return changed;
        var place = Matrix3x2.CreateScale(Scale) * Matrix3x2.CreateTranslation(Origin.X, Origin.Y);
        foreach (var part in changed)
        {
            Bands.Paint(target, target == surface ? memory : null, part, canvas =>
            {
                if (!Renderer.Covers(world.Root, place, part)) canvas.Clear(ground.ToSkia());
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
