namespace Gridwise.Adverts;

/// <summary>Adverts that come by themselves: after a solved puzzle, seldom, and to nobody who is new. One is asked for only in the frame that shows it, so that nothing ever waits for it.</summary>
public sealed class InterstitialAds : Component
{
    private static readonly LiveComponent<InterstitialAds> Live = new();

    private DateTime? previousAdTime;

    public static InterstitialAds? Instance => Live.Value;

    /// <summary>In seconds.</summary>
    public static long minimum_time_between_ads => GameConfigData.GetInt("ads_time_between_interstitials", 300);

    public bool IsShowing => AdWrapper.Instance is { IsShowingInterstitial: true };

    /// <summary>Whether the last one is long enough ago. A clock that was set back holds up none.</summary>
    public bool SufficientProgress_RequestShowAdvert() => previousAdTime is not { } previous || (World.Clock.Date - previous).Duration().TotalSeconds >= minimum_time_between_ads;

    protected override void OnCreated()
    {
        Live.Value = this;
        WaitingLine.Join(Turn.Advert, Ask);
    }

    private Wait? Ask()
    {
        if (AppHistory.Instance.GetDay() < GameConfigData.GetInt("ads_interstitials_firstavailable_days", 1) || GameState.InterstitialsDisabled
            || GameSaveManager.Stats.PuzzlesCompleted < GameConfigData.GetInt("ads_interstitials_firstavailable_puzzles", 10)
            || !SufficientProgress_RequestShowAdvert() || AdWrapper.Instance?.ShowInterstitial("End Of Puzzle", static _ => { }) != true) return null;
        previousAdTime = World.Clock.Date;
        return Wait.While(() => IsShowing);
    }
}
