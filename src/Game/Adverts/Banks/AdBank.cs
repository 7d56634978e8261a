using System.Collections;

namespace Gridwise.Adverts;

/// <summary>Keeps a few adverts of one format ready, and shows one at a time. Each place is filled again as soon as its advert was shown.</summary>
/// <param name="runner">Lives as long as the bank.</param>
public sealed class AdBank(AdFormat format, AdvertSource source, Component runner)
{
    private readonly List<AdStatus> units = [];

    /// <summary>The format as it reads in the measurements.</summary>
    public string Name { get; } = format.ToString().ToLowerInvariant();

    public IReadOnlyList<AdStatus> Units => units;

    public bool IsShowing { get; private set; }

    /// <summary>What its showings have earned the publisher since the start.</summary>
    public double Revenue { get; private set; }

    /// <summary>Whether a showing could begin now.</summary>
    public bool CanShow => !IsShowing && FindReady() is not null;

    /// <summary>Gives the bank its places, and begins to fill them.</summary>
    public void SetIds(params ReadOnlySpan<string> ids)
    {
        foreach (var id in ids)
        {
            if (id.Length == 0 || units.Exists(unit => unit.ID == id)) continue;
            units.Add(new AdStatus(id));
            Begin(units[^1]);
        }
    }

    /// <summary>Shows the first advert that is ready. False when there is none; then nobody is told of an end.</summary>
    /// <param name="spot">Where in the game it is seen.</param>
    /// <param name="stage">Shows an advert, and tells how that ended.</param>
    /// <param name="place">The advert of this place; by default the bank chooses.</param>
    public bool Show(string spot, Action<LoadedAdvert, Action<ShowEnd>> stage, Action<ShowEnd> done, AdStatus? place = null)
    {
        if (IsShowing || (place ?? FindReady()) is not { Advert: not null } unit) return false;
        IsShowing = true;
        // The others have waited longer now.
        units.Remove(unit);
        units.Add(unit);
        var advert = unit.ClearAd()!;
        Note("Show");
        Analytics.Record_AdImpression(advert.Advert.Name, unit.ID, Name, advert.Advert.Worth, spot);
        stage(advert, end =>
        {
            IsShowing = false;
            Note(end == ShowEnd.Left ? "Hidden" : "Rewarded");
            Revenue += Math.Max(0, advert.Advert.Worth);
            Begin(unit);
            done(end);
        });
        return true;
    }

    /// <summary>Replaces what is out of date.</summary>
    public void Renew()
    {
        foreach (var unit in units)
        {
            if (unit.Advert is not { } loaded || source.IsReady(format, loaded)) continue;
            unit.ClearAd()!.Dispose();
            Begin(unit);
        }
    }

    /// <summary>There may be something new: what is empty waits no longer, and one place is cleared for what comes before all that is there.</summary>
    public void LookAnew()
    {
        Renew();
        var highest = source.HighestRank(format);
        if (units.Count > 0 && units.TrueForAll(unit => unit.Advert?.Advert.Rank(format).CompareTo(highest) < 0))
        {
            units[^1].ClearAd()!.Dispose();
            Begin(units[^1]);
        }
        foreach (var unit in units)
        {
            if (!unit.Waits) continue;
            unit.Filling!.Stop();
            Begin(unit);
        }
    }

    /// <summary>Whether what is shown is still to be seen.</summary>
    public bool IsHeld(LoadedAdvert shown) => source.IsReady(format, shown);

    private void Begin(AdStatus unit) => unit.Filling = runner.Run(Fill(unit));

    /// <summary>An empty place hides none that is filled.</summary>
    private AdStatus? FindReady()
    {
        var ready = units.Where(unit => unit.Advert is { } loaded && source.IsReady(format, loaded)).OrderByDescending(unit => unit.Advert!.Advert.Rank(format));
        return format == AdFormat.Banner ? ready.ThenByDescending(units.IndexOf).FirstOrDefault() : ready.FirstOrDefault();
    }

    /// <summary>For a letter to the help desk.</summary>
    private void Note(string line) => HSX.Instance?.LogEvent(format switch { AdFormat.Rewarded => HSX.MaxEventsRVKey, AdFormat.Interstitial => HSX.MaxEventsInterstitialKey, _ => HSX.MaxEventsBannerKey }, line);

    /// <summary>Loads until it succeeds, more and more seldom.</summary>
    private IEnumerator Fill(AdStatus unit)
    {
        while (unit.Advert is null)
        {
            unit.Waits = false;
            var loading = source.Load(format);
            yield return loading;
            if (loading.Result is { } loaded)
            {
                unit.StoreAd(loaded);
                Note($"Loaded: \"{loaded.Advert.Offer.Title}\"");
            }
            else
            {
                unit.Failed();
                // Where nobody advertises nothing is amiss.
                if (source.HasAny(format)) Note("Load failed");
                unit.Waits = true;
                yield return Wait.Seconds(unit.RetryDelay);
            }
        }
    }
}
