using Gridwise.Platform;
using Gridwise.Press.Covers;
using SkiaSharp;

namespace Gridwise.Adverts;

/// <summary>Loads adverts with their pictures. Pictures are downloaded and drawn on another thread, so that the game never waits for them.</summary>
public sealed class AdvertSource(AdCarousel carousel)
{
    /// <summary>How many of the publisher's adverts are tried at a time, in case their pictures are missing.</summary>
    private const int MostTries = 5;

    /// <summary>Loads the next advert that can be shown; null if there is none.</summary>
    public async Task<LoadedAdvert?> Load(AdFormat format)
    {
        var tries = 0;
        foreach (var advert in carousel.Next(format))
        {
            var published = advert.Published;
            if (published is not null && (published.RestsUntil > World.Current.Clock.Now || tries++ >= MostTries))
                continue;
            if (await TryLoad(advert, format) is { } loaded)
            {
                published?.Succeeded();
                return loaded;
            }
            published?.Failed(World.Current.Clock.Now);
            if (published is null or { Issue: not 0 })
                World.Current.Log.WarnOnce($"\"{advert.Name}\" has no picture to be shown with.");
        }
        return null;
    }

    /// <summary>Whether a loaded advert can still be shown. Its issue may have been begun or replaced meanwhile, or the advert may have ended.</summary>
    public bool IsReady(AdFormat format, LoadedAdvert loaded) => carousel.All(format).Any(loaded.Advert.IsAbout);

    public bool HasAny(AdFormat format) => carousel.All(format).Any();

    public (int Priority, double Worth) HighestRank(AdFormat format) => carousel.All(format).Select(advert => advert.Rank(format)).DefaultIfEmpty().Max();

    /// <summary>Loads an advert; null if that fails for any reason, so that the next one can be tried.</summary>
    private static async Task<LoadedAdvert?> TryLoad(Advert advert, AdFormat format)
    {
        try
        {
            return await (
                advert.Published is { } published ? LoadPublished(advert, published, format) : LoadCover(advert, advert.Offer.Issue, OwnShow.CoverWidth)
            );
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            World.Current.Log.Error($"Loading \"{advert.Name}\"", exception);
            return null;
        }
    }

    private static async Task<LoadedAdvert?> LoadCover(Advert advert, Issue? issue, float widest)
    {
        if (issue is null)
            return null;
        if (ShelfCover.Find(issue.dbID, issue.Title) is not { } cover)
            return issue.coverTexture is { } whole ? new(advert, whole, borrowed: true) : null;
        var width = (int)MathF.Ceiling(widest * WideSheet.PixelsPerUnit);
        var (back, front) = await PendingRequests.Count(Task.Run(() => cover.PaintLayers(width), World.Current.Outside));
        return new(advert, new Texture(back), new Texture(front));
    }

    private static async Task<LoadedAdvert?> LoadPublished(Advert advert, PublishedAdvert published, AdFormat format)
    {
        var (width, height) =
            format == AdFormat.Banner ? (BannerStrip.PictureSide, BannerStrip.PictureSide)
            : WideSheet.IsShown ? (WideDesk.Side, WideDesk.Side)
            : (AdvertSheet.Width, AdvertSheet.PictureHeight);
        if (published.Issue != 0)
            return await LoadCover(advert, PuzzleDataManager.instance?.GetIssueUsingDBID(published.Issue), width);
        if (Firebase_Database.Instance?.Publisher is not { } publisher)
            return null;
        // Round up. In a smaller picture, the paper behind it would show as a line at the edge.
        var scale = WideSheet.PixelsPerUnit;
        return await FindPicture(publisher, published.Name, (int)MathF.Ceiling(width * scale), (int)MathF.Ceiling(height * scale)) is { } picture
            ? new(advert, new Texture(picture))
            : null;
    }

    /// <summary>Downloads the picture of an advert. If it is missing or invalid, that is logged.</summary>
    internal static Task<SKImage?> FindPicture(IPublisher publisher, string advert, int width, int height) =>
        PublishedPicture.Fetch(
            publisher,
            $"The picture of the advert {advert}",
            [$"{PublishedAdverts.List}/{advert}.jpg", $"{PublishedAdverts.List}/{advert}.png"],
            width,
            height
        );
}
