namespace Gridwise.Adverts;

/// <summary>One place of a bank, which holds one advert at a time.</summary>
public sealed class AdStatus(string id)
{
    public string ID => id;

    /// <summary>What is loaded, or null.</summary>
    public LoadedAdvert? Advert { get; private set; }

    /// <summary>How often loading has failed since it last succeeded.</summary>
    public int LoadRetry { get; private set; }

    /// <summary>Tries to fill it.</summary>
    public Routine? Filling { get; set; }

    /// <summary>Its last try has failed, and the next one is still to come.</summary>
    public bool Waits { get; set; }

    /// <summary>In seconds; a publisher who has nothing now may have something later.</summary>
    public float RetryDelay => 1 << Math.Min(6, LoadRetry);

    public void StoreAd(LoadedAdvert loaded) => (Advert, LoadRetry) = (loaded, 0);

    public void Failed() => LoadRetry++;

    /// <summary>Hands its advert over; whoever takes it frees its pictures.</summary>
    public LoadedAdvert? ClearAd()
    {
        var cleared = Advert;
        Advert = null;
        return cleared;
    }
}
