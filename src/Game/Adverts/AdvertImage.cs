namespace Gridwise.Adverts;

/// <summary>Shows an advert's picture, cropped to the available space. It keeps the bottom of a cover, as the advert has its own title.</summary>
public sealed class AdvertImage : Component
{
    public required RawImage Back { get; init; }
    public required RawImage Front { get; init; }

    /// <param name="shown">Null to remove the pictures.</param>
    public void Show(LoadedAdvert? shown)
    {
        Lay(Back, shown?.Picture);
        Lay(Front, shown?.Front);
    }

    private void Lay(RawImage image, Texture? texture)
    {
        image.Texture = texture;
        image.Node.Active = texture is not null;
        if (texture is null)
            return;
        var (place, picture) = (Rect.Width / Rect.Height, (float)texture.Width / texture.Height);
        var (width, height) = place < picture ? (place / picture, 1f) : (1f, picture / place);
        image.Uv = new((1 - width) / 2, 0, width, height);
    }
}
