namespace Gridwise.Adverts;

/// <summary>A slot of a bank, with room for one advert.</summary>
public sealed class AdStatus(string id)
{
    public string ID => id;

    public LoadedAdvert? Advert { get; private set; }

    /// <summary>The number of failures since the last success.</summary>
    public int LoadRetry { get; private set; }

    /// <summary>The routine that fills the slot.</summary>
    public Routine? Filling { get; set; }

    /// <summary>Whether loading has failed and the next attempt is still to come.</summary>
    public bool Waits { get; set; }

    /// <summary>Seconds until the next attempt: exponential backoff, limited to about a minute.</summary>
    public float RetryDelay => 1 << Math.Min(6, LoadRetry);

    public void StoreAd(LoadedAdvert loaded) => (Advert, LoadRetry) = (loaded, 0);

    public void Failed() => LoadRetry++;

    /// <summary>Removes the advert from the slot and returns it. The caller has to dispose of it.</summary>
    public LoadedAdvert? ClearAd()
    {
        var cleared = Advert;
        Advert = null;
        return cleared;
    }
}
