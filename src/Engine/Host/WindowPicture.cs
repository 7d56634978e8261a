using System.Numerics;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Gridwise.Engine;

/// <summary>Paints the world directly into the window's pixels, and sends only the changed rectangles to the screen.</summary>
internal sealed unsafe class WindowPicture(World world, SDL_Window* window) : IDisposable
{
    private const int IconSize = 128;

    private readonly FramePainter painter = new(world);
    private SDL_Surface* own;
    private SDL_Rect[] sent = new SDL_Rect[16];
    private bool sendAll = true;

    /// <summary>Whether the last frame has changed the picture.</summary>
    public bool HasChanged { get; private set; }

    /// <summary>Converts a point of the window to canvas units.</summary>
    public Vector2 ToCanvas(float x, float y)
    {
        var density = SDL_GetWindowPixelDensity(window);
        return painter.ToCanvas(x * density, y * density);
    }

    /// <summary>Sends the whole picture again, after the system has lost the window's content.</summary>
    public void SendAll() => sendAll = true;

    /// <summary>Paints the whole picture again. If a window shrinks and grows at once, its new surface is empty,
    /// but can have the size and address of the old one.</summary>
    public void Invalidate() => painter.Invalidate();

    public void Update()
    {
        // After each resize, the window has a new surface.
        var surface = SDL_GetWindowSurface(window);
        if (surface is null)
        {
            world.Log.WarnOnce($"The window can't be drawn: {SDL_GetError()}");
            return;
        }
        var target = surface->format is SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888 or SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888 ? surface : OwnSurface(surface);
        var changed = painter.Paint(target->pixels, target->w, target->h, target->pitch);
        HasChanged = changed.Count > 0;
        if (target != surface)
        {
            // By default, SDL takes ten bits per colour for an HDR picture, and would darken this one.
            SDL_SetSurfaceColorspace(surface, SDL_Colorspace.SDL_COLORSPACE_SRGB);
            for (var i = 0; i < changed.Count; i++)
            {
                var part = ToSdl(changed[i]);
                SDL_BlitSurface(target, &part, surface, &part);
            }
        }
        if (sendAll)
            SDL_UpdateWindowSurface(window);
        else if (changed.Count > 0)
            Send(changed);
        sendAll = false;
    }

    public void SetIcon(string name)
    {
        var icon = SDL_CreateSurface(IconSize, IconSize, SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888);
        if (icon is null)
            return;
        var node = Node.At("Icon", null, 0, 0, IconSize, IconSize);
        node.Add<Icon>(picture => picture.Picture = name);
        using (var surface = SKSurface.Create(new SKImageInfo(IconSize, IconSize, SKColorType.Bgra8888, SKAlphaType.Premul), icon->pixels, icon->pitch))
            world.Renderer.Paint(surface.Canvas, node, 1);
        SDL_SetWindowIcon(window, icon);
        SDL_DestroySurface(icon);
    }

    public void Dispose()
    {
        painter.Dispose();
        if (own is not null)
            SDL_DestroySurface(own);
    }

    private void Send(IReadOnlyList<SKRectI> changed)
    {
        if (changed.Count > sent.Length)
            sent = new SDL_Rect[changed.Count * 2];
        for (var i = 0; i < changed.Count; i++)
            sent[i] = ToSdl(changed[i]);
        fixed (SDL_Rect* rectangles = sent)
            SDL_UpdateWindowSurfaceRects(window, rectangles, changed.Count);
    }

    /// <summary>The surface to paint on for screens with another pixel format. Its content is converted when it is sent.</summary>
    private SDL_Surface* OwnSurface(SDL_Surface* shown)
    {
        if (own is not null && own->w == shown->w && own->h == shown->h)
            return own;
        if (own is not null)
            SDL_DestroySurface(own);
        painter.Invalidate();
        return own = SDL_CreateSurface(shown->w, shown->h, SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888);
    }

    private static SDL_Rect ToSdl(SKRectI area) =>
        new()
        {
            x = area.Left,
            y = area.Top,
            w = area.Width,
            h = area.Height,
        };
}
