using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>How the page lies in a picture: whole, and in the middle of its upper edge.</summary>
internal readonly record struct PageFit
{
    public PageFit(int width, int height)
    {
        Scale = Math.Min(width / World.Width, height / World.Height);
        Origin = new SKPointI((int)((width - World.Width * Scale) / 2), 0);
        // Whole units, so that pictures of one shape show the same at any size.
        View = new SKRect(
            MathF.Floor(-Origin.X / Scale + 0.01f), MathF.Floor(-Origin.Y / Scale + 0.01f),
            MathF.Ceiling((width - Origin.X) / Scale - 0.01f), MathF.Ceiling((height - Origin.Y) / Scale - 0.01f));
    }

    /// <summary>Pixels to a canvas unit.</summary>
    public float Scale { get; }

    /// <summary>Where the page's top left corner stands, in pixels.</summary>
    public SKPointI Origin { get; }

    /// <summary>All that the picture shows, in canvas units from the page's top left corner.</summary>
    public SKRect View { get; }
}
