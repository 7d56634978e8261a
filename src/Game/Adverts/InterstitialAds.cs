namespace Gridwise.Adverts;

/// <summary>Decides when a full-screen advert appears by itself: after a solved puzzle, not too often, and never for new players.
/// If none is loaded at that moment, it is skipped, so nothing ever waits for it.</summary>
public sealed class InterstitialAds : Component
{
    private static readonly LiveComponent<InterstitialAds> Live = new();

    private DateTime? previousAdTime;

    public static InterstitialAds? Instance => Live.Value;

    /// <summary>In seconds.</summary>
    public static long minimum_time_between_ads => Settings.SecondsBetweenAdverts.ValueOr(Settings.SecondsBetweenAdvertsBefore);

    public bool IsShowing => AdWrapper.Instance is { IsShowingInterstitial: true };

    /// <summary>Whether enough time has passed since the last advert. A clock that was set back doesn't prolong the wait.</summary>
    public bool SufficientProgress_RequestShowAdvert() =>
        previousAdTime is not { } previous || (World.Clock.Date - previous).Duration().TotalSeconds >= minimum_time_between_ads;

    /// <summary>Called after the daily reward: the last advert counts as ten minutes ago.</summary>
    public void Reset() => previousAdTime = World.Clock.Date.AddMinutes(-10);

    protected override void OnCreated()
    {
        Live.Value = this;
        MessageQueue.Add(MessageKind.Advert, Ask);
    }

    private Wait? Ask()
    {
        if (
            AppHistory.Instance.GetDay() < Settings.AdvertsFromDay.Value
            || GameState.InterstitialsDisabled
            || GameSaveManager.Stats.PuzzlesCompleted < Settings.AdvertsFromPuzzle.Value
            || !SufficientProgress_RequestShowAdvert()
        )
            return null;
        var shows = AdWrapper.Instance?.ShowInterstitial("End Of Puzzle", static _ => { }) == true;
        Analytics.Record_InterstitialRequest("End Of Puzzle", shows);
        if (!shows)
            return null;
        previousAdTime = World.Clock.Date;
        return Wait.While(() => IsShowing);
    }
}
