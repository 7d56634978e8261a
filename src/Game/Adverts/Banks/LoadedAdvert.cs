namespace Gridwise.Adverts;

/// <summary>An advert whose pictures are loaded, so that it can be shown at once.</summary>
/// <param name="picture">The whole picture, or the back one of two layers.</param>
/// <param name="front">The front layer, or null if there is only one.</param>
/// <param name="borrowed">Whether the picture belongs to an issue. Then it isn't disposed of.</param>
public sealed class LoadedAdvert(Advert advert, Texture picture, Texture? front = null, bool borrowed = false) : IDisposable
{
    public Advert Advert => advert;

    public Texture Picture => picture;

    public Texture? Front => front;

    public void Dispose()
    {
        front?.Dispose();
        if (!borrowed)
            picture.Dispose();
    }
}
