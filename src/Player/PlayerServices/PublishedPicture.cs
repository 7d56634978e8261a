using Gridwise.Platform;
using SkiaSharp;

namespace Gridwise.Player.PlayerServices;

/// <summary>Loads a picture from the publisher, cropped and scaled to the size at which it is shown, to save memory.</summary>
public static class PublishedPicture
{
    private const string Missing = "is missing";

    private const long LargestFile = 16 << 20;

    /// <summary>Limits the decoded size, as even a small file can hold a picture that would use up the memory.</summary>
    private const int LargestSide = 4096;

    /// <summary>Reads a picture; null if the file is missing, invalid or too large.</summary>
    /// <param name="path">The downloaded file. It is deleted afterwards, unless "keep" is set.</param>
    /// <returns>The picture, or an error message.</returns>
    public static (SKImage? Picture, string Fault) Read(string path, int width, int height, bool keep = false)
    {
        try
        {
            using var file = LockedFile.Retry(() =>
                new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None, 4096, keep ? FileOptions.None : FileOptions.DeleteOnClose)
            );
            if (file.Length > LargestFile)
                return (null, $"is larger than {LargestFile >> 20} MB");
            using var data = SKData.Create(file);
            using var codec = SKCodec.Create(data);
            if (codec is { Info: { Width: > LargestSide } or { Height: > LargestSide } })
                return (null, $"is larger than {LargestSide} pixels");
            return codec is not null && Cut(codec, data, Math.Max(1, width), Math.Max(1, height)) is { } picture
                ? (picture, "")
                : (null, "is no whole picture");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return (null, Missing);
        }
    }

    /// <summary>Downloads a picture and reads it. If it is missing or invalid, that is logged.</summary>
    /// <param name="what">What the log calls it.</param>
    /// <param name="names">The names that its file may have in the feed.</param>
    public static async Task<SKImage?> Fetch(IPublisher publisher, string what, IEnumerable<string> names, int width, int height)
    {
        var path = Path.Combine(Path.GetTempPath(), $"gridwise-{Path.GetRandomFileName()}");
        var why = Missing;
        foreach (var name in names)
        {
            if (!await publisher.Fetch(name, path, World.Current.Outside))
                continue;
            var (picture, fault) = await Task.Run(() => Read(path, width, height));
            if (picture is not null)
                return picture;
            why = fault;
        }
        World.Current.Log.WarnOnce($"{what} {why}.");
        return null;
    }

    private static SKImage? Cut(SKCodec codec, SKData data, int width, int height)
    {
        using var whole = new SKBitmap(new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Bgra8888, SKAlphaType.Premul));
        // The file may have been incomplete when it was downloaded.
        if (codec.GetPixels(whole.Info, whole.GetPixels()) != SKCodecResult.Success)
            return null;
        // Phones store photos as the sensor saw them, with a note on how to turn them. Only this reader follows it.
        using var picture = codec.EncodedOrigin == SKEncodedOrigin.TopLeft ? SKImage.FromBitmap(whole) : SKImage.FromEncodedData(data);
        using var cut = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
        var scale = Math.Max((float)width / picture.Width, (float)height / picture.Height);
        var (shownWidth, shownHeight) = (picture.Width * scale, picture.Height * scale);
        cut.Canvas.DrawImage(
            picture,
            SKRect.Create((width - shownWidth) / 2, (height - shownHeight) / 2, shownWidth, shownHeight),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
        );
        return cut.Snapshot();
    }
}
