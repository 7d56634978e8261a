namespace Gridwise.Adverts;

/// <summary>A publisher's advert on the stage: a sheet of paper with its picture, its words and the way there.</summary>
public sealed class AdvertSheet : Component
{
    public const float Width = 1240, PictureHeight = 1211;

    // Set by the scene.
    public AdvertImage Picture { get; set; } = null!;
    public Text Title { get; set; } = null!;
    public Text Words { get; set; } = null!;
    public Text Look { get; set; } = null!;

    public void Show(LoadedAdvert shown)
    {
        Picture.Show(shown);
        var advert = shown.Advert.Published!;
        (Title.Value, Words.Value, Look.Value) = (Text.Escape(advert.Title), Text.Escape(advert.Words), advert.ButtonWords);
    }

    public void Clear() => Picture.Show(null);
}
