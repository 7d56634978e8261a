/*
 * Renders a world off screen into an image, which Save also encodes as a PNG. The world is entered
 * and laid out before a temporary painter draws it.
 */
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Takes pictures of the canvas at any size, for tests and demonstrations.</summary>
public static class Snapshot
{
    /// <summary>
    /// The caller must dispose the image, which stays valid after its surface is gone.
    /// </summary>
    public static SKImage Take(World world, int width = 768, int height = 1024)
    {
        world.Enter();
        world.LayOut();
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
        using var painter = new FramePainter(world, false);
        painter.Paint(surface, width, height);
        return surface.Snapshot();
    }

    /// <summary>Writes a PNG file.</summary>
    public static void Save(World world, string path, int width = 768, int height = 1024)
    {
        using var image = Take(world, width, height);
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        // The folder is null for a root path. Missing folders are created, and an existing file is
        // overwritten.
        if (Path.GetDirectoryName(Path.GetFullPath(path)) is { } folder)
            Directory.CreateDirectory(folder);
        File.WriteAllBytes(path, data.ToArray());
    }
}
