using Gridwise.Engine;
using Gridwise.Player.PlayerServices;
using SkiaSharp;

namespace Gridwise.Game.Tests.PlayerServices;

public sealed class PublishedPictureTests
{
    /// <summary>A note in a photo (EXIF) that it has to be turned to the right, as phones write it.</summary>
    private static readonly byte[] Turned = Convert.FromHexString(
        "FFE10022457869660000" + "4D4D002A00000008" + "0001" + "011200030000000100060000" + "00000000"
    );

    [Fact]
    public void An_upright_photo_from_a_phone_stands_upright()
    {
        using var stored = new SKBitmap(80, 40);
        stored.Erase(SKColors.Blue);
        stored.Erase(SKColors.Red, new SKRectI(0, 0, 40, 40));
        using var encoded = stored.Encode(SKEncodedImageFormat.Jpeg, 100);
        byte[] photo = [.. encoded.Span[..2], .. Turned, .. encoded.Span[2..]];
        var path = Path.GetTempFileName();
        File.WriteAllBytes(path, photo);

        using var cover = Texture.FromBytes(photo, 40f)!;
        using var advert = new Texture(PublishedPicture.Read(path, 40, 80).Picture!);
        foreach (var shown in new[] { cover, advert })
        {
            Assert.Equal((40, 80), (shown.Width, shown.Height));
            var pixels = shown.GetPixels();
            Assert.True(pixels[20 * 40 + 20].R > 0.9f && pixels[60 * 40 + 20].B > 0.9f);
        }
    }

    [Fact]
    public void A_cover_that_a_virus_scanner_still_reads_does_not_count_as_missing()
    {
        var path = Path.GetTempFileName();
        using var picture = new SKBitmap(1, 1);
        using (var file = File.Create(path))
            picture.Encode(file, SKEncodedImageFormat.Png, 100);
        var scanner = File.Open(path, FileMode.Open, FileAccess.Read, FileShare.Read);
        using var release = new Timer(_ => scanner.Dispose(), null, 300, Timeout.Infinite);
        using var cover = PublishedPicture.Read(path, 1, 1).Picture;
        Assert.NotNull(cover);
    }
}
