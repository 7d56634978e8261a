namespace Gridwise.Adverts;

/// <summary>An advert with its pictures, ready to be shown at once.</summary>
/// <param name="picture">All of it, or the back of two layers.</param>
/// <param name="front">What lies before the back; null for a picture in one piece.</param>
/// <param name="borrowed">The picture belongs to an issue, which keeps it.</param>
public sealed class LoadedAdvert(Advert advert, Texture picture, Texture? front = null, bool borrowed = false) : IDisposable
{
    public Advert Advert => advert;

    public Texture Picture => picture;

    public Texture? Front => front;

    public void Dispose()
    {
        front?.Dispose();
        if (!borrowed) picture.Dispose();
    }
}
