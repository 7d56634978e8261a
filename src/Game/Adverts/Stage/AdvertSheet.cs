namespace Gridwise.Adverts;

/// <summary>Shows a publisher's full-screen advert, with its picture, texts and button.</summary>
public sealed class AdvertSheet : Component
{
    public const float Width = 1240;
    public const float PictureHeight = 1211;

    // Set by the scene.
    public required AdvertImage Picture { get; init; }
    public required Text Title { get; init; }
    public required Text Words { get; init; }
    public required Text Look { get; init; }

    /// <summary>Lays out the texts for the current layout.</summary>
    public Action Laid { get; set; } = null!;

    private LoadedAdvert? shownAdvert;

    public void SheetTurned()
    {
        Laid();
        if (shownAdvert is not null)
            Picture.Show(shownAdvert);
    }

    public void Show(LoadedAdvert shown)
    {
        shownAdvert = shown;
        Picture.Show(shown);
        var advert = shown.Advert.Published!;
        (Title.Value, Words.Value, Look.Value) = (Text.Escape(advert.Title), Text.Escape(advert.Words), advert.ButtonWords);
        Laid();
    }

    public void Clear()
    {
        shownAdvert = null;
        Picture.Show(null);
    }
}
