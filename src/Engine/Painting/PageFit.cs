using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>The position of the page in a picture: complete, and centred at its upper edge.</summary>
internal readonly record struct PageFit
{
    public PageFit(int width, int height)
    {
        Scale = Math.Min(width / World.Width, height / World.Height);
        Origin = new SKPointI((int)((width - World.Width * Scale) / 2), 0);
        // Round to whole units, so that pictures with the same proportions show the same area at any size.
        View = new SKRect(
            MathF.Floor(-Origin.X / Scale + 0.01f),
            MathF.Floor(-Origin.Y / Scale + 0.01f),
            MathF.Ceiling((width - Origin.X) / Scale - 0.01f),
            MathF.Ceiling((height - Origin.Y) / Scale - 0.01f)
        );
    }

    /// <summary>The pixels per canvas unit.</summary>
    public float Scale { get; }

    /// <summary>The position of the page's top left corner, in pixels.</summary>
    public SKPointI Origin { get; }

    /// <summary>The area of the canvas that the picture shows, in units from the page's top left corner.</summary>
    public SKRect View { get; }
}
