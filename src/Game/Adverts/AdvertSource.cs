using Gridwise.Press.Covers;

namespace Gridwise.Adverts;

/// <summary>Makes adverts ready to be shown. Their pictures are painted on another thread, so that the game never waits for one.</summary>
public sealed class AdvertSource(AdCarousel carousel)
{
    /// <summary>In canvas units: no show needs its pictures wider.</summary>
    private const float WidestPicture = 880;

    /// <summary>There is nothing to be had, as if the publishers had nothing to offer. Builders try that.</summary>
    public bool IsEmpty { get; set; }

    /// <summary>The next advert with its pictures; null when there is none, or none that can be shown.</summary>
    public async Task<LoadedAdvert?> Load(AdFormat format)
    {
        if (IsEmpty) return null;
        foreach (var advert in carousel.Next(format))
        {
            if (await Load(advert) is { } loaded) return loaded;
            World.Current.Log.WarnOnce($"\"{advert.Offer.Words}\" has no picture to be shown with.");
        }
        return null;
    }

    /// <summary>Whether it can still be shown: an issue may have been begun, or printed anew.</summary>
    public bool IsReady(AdFormat format, LoadedAdvert loaded) => !IsEmpty && carousel.All(format).Any(loaded.Advert.IsAbout);

    private static async Task<LoadedAdvert?> Load(Advert advert)
    {
        if (advert.Offer.Issue is not { } issue) return null;
        if (ShelfCover.Find(issue.dbID, issue.Title) is not { } cover) return issue.coverTexture is { } whole ? new(advert, whole) : null;
        var width = (int)(WidestPicture * World.Current.PixelsPerUnit);
        var (back, front) = await Task.Run(() => cover.PaintLayers(width), World.Current.Outside);
        return new(advert, new Texture(back), new Texture(front));
    }
}
