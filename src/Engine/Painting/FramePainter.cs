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
    private nint pixels;
    private int width, height;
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

    /// <summary>The calm colour beside and below the canvas.</summary>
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
    public float Scale { get; private set; } = 1;

    /// <summary>Where the canvas's top left corner stands in the last picture, in pixels.</summary>
    public SKPointI Origin { get; private set; }

    /// <summary>From a pixel of the last picture, y downwards, to canvas units, y upwards.</summary>
    public Vector2 ToCanvas(float x, float y) => new((x - Origin.X) / Scale, World.Height - (y - Origin.Y) / Scale);

    /// <summary>Forgets what has been painted: the next picture is painted whole.</summary>
    public void Invalidate() => all = true;

    /// <summary>Brings a picture up to date that still holds what the last call painted, in 4 bytes a pixel: blue, green, red and one unused.</summary>
    /// <returns>The rectangles that changed, in pixels; none when nothing did. The list is used again by the next call.</returns>
    public IReadOnlyList<SKRectI> Paint(nint pixels, int width, int height, int rowBytes)
    {
        if (width <= 0 || height <= 0) return [];
        if (surface is null || pixels != this.pixels || width != this.width || height != this.height)
        {
            surface?.Dispose();
            surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul), pixels, rowBytes);
            this.pixels = pixels;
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
            Scale = Math.Min(width / World.Width, height / World.Height);
            Origin = new SKPointI((int)((width - World.Width * Scale) / 2), (int)((height - World.Height * Scale) / 2));
            Invalidate();
        }
        world.Tracker.Update();
        var sheet = new SKRectI(Origin.X, Origin.Y,
            Math.Min(width, Origin.X + (int)MathF.Ceiling(World.Width * Scale - 0.01f)), Math.Min(height, Origin.Y + (int)MathF.Ceiling(World.Height * Scale - 0.01f)));
        kept?.Begin(Scale, Origin, sheet, dirty, all);
        var canvas = target.Canvas;
        if (all)
        {
            canvas.Clear(ground.ToSkia());
            PaintSurroundings(canvas);
            changed.Add(sheet);
        }
        else dirty.ToPixels(Scale, Origin, sheet, changed);
        dirty.Clear();
        if (changed.Count == 0) return changed;
        var place = Matrix3x2.CreateScale(Scale) * Matrix3x2.CreateTranslation(Origin.X, Origin.Y);
        foreach (var part in changed)
        {
            canvas.Save();
            canvas.ClipRect(part);
            if (!all) canvas.Clear(ground.ToSkia());
            world.Renderer.PaintContent(canvas, world.Root, place, part, Scale, kept);
            canvas.Restore();
        }
        target.Flush();
        if (!all) return changed;
        all = false;
        changed[0] = new SKRectI(0, 0, width, height);
        return changed;
    }

    private void PaintSurroundings(SKCanvas canvas)
    {
        if (world.Surroundings is not { } around || Origin is { X: 0, Y: 0 }) return;
        around.Rect.Size = new Vector2(width, height) / Scale;
        world.Renderer.Paint(canvas, around, Scale);
    }

    public void Dispose()
    {
        world.Tracker.Forget(dirty);
        kept?.Dispose();
        surface?.Dispose();
    }
}
