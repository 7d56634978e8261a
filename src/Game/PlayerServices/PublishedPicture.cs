using SkiaSharp;

namespace Gridwise.PlayerServices;

/// <summary>A publisher's picture, cut and shrunk to the place that it is meant for, so that it takes no more memory than that.</summary>
internal static class PublishedPicture
{
    private const long LargestFile = 16 << 20;

    /// <summary>A small file can hold a picture that would fill the memory.</summary>
    private const int LargestSide = 4096;

    /// <summary>Null when it is missing, or no whole picture of a sensible size.</summary>
    /// <param name="path">A copy, which is deleted unless it is to be kept.</param>
    public static SKImage? Read(string path, int width, int height, bool keep = false)
    {
        try
        {
            using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None, 4096, keep ? FileOptions.None : FileOptions.DeleteOnClose);
            return Cut(file, Math.Max(1, width), Math.Max(1, height));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static SKImage? Cut(FileStream file, int width, int height)
    {
        if (file.Length > LargestFile) return null;
        using var data = SKData.Create(file);
        using var codec = SKCodec.Create(data);
        if (codec is not { Info: { Width: <= LargestSide, Height: <= LargestSide } }) return null;
        using var whole = new SKBitmap(new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Bgra8888, SKAlphaType.Premul));
        // Half a picture was still on its way when it was fetched.
        if (codec.GetPixels(whole.Info, whole.GetPixels()) != SKCodecResult.Success) return null;
        using var picture = SKImage.FromBitmap(whole);
        using var cut = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
        var scale = Math.Max((float)width / whole.Width, (float)height / whole.Height);
        var (shownWidth, shownHeight) = (whole.Width * scale, whole.Height * scale);
        cut.Canvas.DrawImage(picture, SKRect.Create((width - shownWidth) / 2, (height - shownHeight) / 2, shownWidth, shownHeight), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        return cut.Snapshot();
    }
}
