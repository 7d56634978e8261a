using System.Collections;

namespace Gridwise.Adverts;

/// <summary>Keeps a few adverts of one format loaded, and shows one at a time. After a showing, its slot is filled again.</summary>
/// <param name="runner">Runs the loading. Has to live as long as the bank.</param>
public sealed class AdBank(AdFormat format, AdvertSource source, Component runner)
{
    private readonly List<AdStatus> units = [];

    /// <summary>The format's name in analytics.</summary>
    public string Name { get; } = format.ToString().ToLowerInvariant();

    public IReadOnlyList<AdStatus> Units => units;

    public bool IsShowing { get; private set; }

    /// <summary>What the publisher has earned by showings since the start.</summary>
    public double Revenue { get; private set; }

    /// <summary>Whether an advert can be shown now.</summary>
    public bool CanShow => !IsShowing && FindReady() is not null;

    /// <summary>Adds slots with these ids, and starts to fill them.</summary>
    public void SetIds(params ReadOnlySpan<string> ids)
    {
        foreach (var id in ids)
        {
            if (id.Length == 0 || units.Exists(unit => unit.ID == id))
                continue;
            units.Add(new AdStatus(id));
            Begin(units[^1]);
        }
    }

    /// <summary>Shows the first advert that is ready. False if there is none; then no callback is called.</summary>
    /// <param name="spot">Where in the game it is shown.</param>
    /// <param name="stage">Shows an advert, and reports how it ended.</param>
    /// <param name="place">The slot to use; null to let the bank choose.</param>
    public bool Show(string spot, Action<LoadedAdvert, Action<ShowEnd>> stage, Action<ShowEnd> done, AdStatus? place = null)
    {
        if (IsShowing || (place ?? FindReady()) is not { Advert: not null } unit)
            return false;
        IsShowing = true;
        // Move the slot to the end, as the others have waited longer.
        units.Remove(unit);
        units.Add(unit);
        var advert = unit.ClearAd()!;
        Note("Show");
        Analytics.Record_AdImpression(advert.Advert.Name, unit.ID, Name, advert.Advert.Worth, spot);
        stage(advert, end =>
        {
            IsShowing = false;
            Note(end == ShowEnd.Left ? "Hidden" : "Rewarded");
            // Whoever leaves a rewarded advert early brings nothing.
            if (format != AdFormat.Rewarded || end != ShowEnd.Left)
                Revenue += Math.Max(0, advert.Advert.Worth);
            Begin(unit);
            done(end);
        });
        return true;
    }

    /// <summary>Replaces adverts that have expired.</summary>
    public void Renew()
    {
        foreach (var unit in units)
        {
            if (unit.Advert is not { } loaded || source.IsReady(format, loaded))
                continue;
            unit.ClearAd()!.Dispose();
            Begin(unit);
        }
    }

    /// <summary>Called when there may be new adverts: retries failed slots at once, and clears one slot if there is an advert with a higher rank than all that
    /// are loaded.</summary>
    public void Refresh()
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
            if (!unit.Waits)
                continue;
            unit.Filling!.Stop();
            Begin(unit);
        }
    }

    /// <summary>Whether an advert on screen is still valid.</summary>
    public bool IsHeld(LoadedAdvert shown) => source.IsReady(format, shown);

    private void Begin(AdStatus unit) => unit.Filling = runner.Run(Fill(unit));

    /// <summary>Finds the next advert to show. Empty slots are skipped.</summary>
    private AdStatus? FindReady()
    {
        var ready = units
            .Where(unit => unit.Advert is { } loaded && source.IsReady(format, loaded))
            .OrderByDescending(unit => unit.Advert!.Advert.Rank(format));
        return format == AdFormat.Banner ? ready.ThenByDescending(units.IndexOf).FirstOrDefault() : ready.FirstOrDefault();
    }

    /// <summary>Adds a line to the log for the help desk.</summary>
    private void Note(string line) =>
        HSX.Instance?.LogEvent(
            format switch
            {
                AdFormat.Rewarded => HSX.MaxEventsRVKey,
                AdFormat.Interstitial => HSX.MaxEventsInterstitialKey,
                _ => HSX.MaxEventsBannerKey,
            },
            line
        );

    /// <summary>Loads an advert, and retries with exponential backoff.</summary>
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
                // If there are no adverts at all, that isn't a failure.
                if (source.HasAny(format))
                    Note("Load failed");
                unit.Waits = true;
                yield return Wait.Seconds(unit.RetryDelay);
            }
        }
    }
}
