namespace Gridwise.Adverts;

/// <summary>Adverts that come by themselves: after a solved puzzle, seldom, and to nobody who is new. One is asked for only in the frame that shows it, so that nothing ever waits for it.</summary>
public sealed class InterstitialAds : Component
{
    private static readonly LiveComponent<InterstitialAds> Live = new();

    private DateTime? previousAdTime;

    public static InterstitialAds? Instance => Live.Value;

    /// <summary>In seconds.</summary>
    public static long minimum_time_between_ads => Settings.SecondsBetweenAdverts.ValueOr(Settings.SecondsBetweenAdvertsBefore);

    public bool IsShowing => AdWrapper.Instance is { IsShowingInterstitial: true };

    /// <summary>Whether the last one is long enough ago. A clock that was set back holds up none.</summary>
    public bool SufficientProgress_RequestShowAdvert() => previousAdTime is not { } previous || (World.Clock.Date - previous).Duration().TotalSeconds >= minimum_time_between_ads;

    /// <summary>A new day's reward has been seen: the last advert counts as ten minutes ago.</summary>
    public void Reset() => previousAdTime = World.Clock.Date.AddMinutes(-10);

    protected override void OnCreated()
    {
        Live.Value = this;
        WaitingLine.Join(Turn.Advert, Ask);
    }

    private Wait? Ask()
    {
        if (AppHistory.Instance.GetDay() < Settings.AdvertsFromDay.Value || GameState.InterstitialsDisabled
            || GameSaveManager.Stats.PuzzlesCompleted < Settings.AdvertsFromPuzzle.Value
            || !SufficientProgress_RequestShowAdvert()) return null;
        var shows = AdWrapper.Instance?.ShowInterstitial("End Of Puzzle", static _ => { }) == true;
        Analytics.Record_InterstitialRequest("End Of Puzzle", shows);
        if (!shows) return null;
        previousAdTime = World.Clock.Date;
        return Wait.While(() => IsShowing);
    }
}
