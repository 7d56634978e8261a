using System.Collections;

namespace Gridwise.Adverts;

/// <summary>Keeps adverts of each format ready. It begins once the game is in the player's hands, and nothing ever waits for it.</summary>
public sealed class ALM : Component
{
    /// <summary>In seconds: the first presses have the computer to themselves.</summary>
    private const float Patience = 2;

    private const float RenewEvery = 10;

    private static readonly LiveComponent<ALM> Live = new();

    private AdBank rewarded = null!;
    private AdvertSource source = null!;

    public static ALM? Instance => Live.Value;

    public bool IsInitialised { get; private set; }

    public bool CanShowRewarded => IsInitialised && rewarded.CanShow;

    public bool IsShowingRewarded => IsInitialised && rewarded.IsShowing;

    public double Revenue_Rewarded => IsInitialised ? rewarded.Revenue : 0;

    public IReadOnlyList<AdStatus> RewardedUnits => IsInitialised ? rewarded.Units : [];

    /// <summary>Builders can see how the game does without adverts.</summary>
    public bool LoadingFails
    {
        get => source.IsEmpty;
        set
        {
            source.IsEmpty = value;
            rewarded.Renew();
        }
    }

    /// <summary>Names the places of the bank; it fills them at once.</summary>
    public void SetRewardedId(params ReadOnlySpan<string> rewardedIds) => rewarded.SetIds(rewardedIds);

    /// <summary>Shows a rewarded advert on the stage. False when none is ready; then nobody is told of an end.</summary>
    public bool ShowRewarded(Prize prize, Action<ShowEnd> action) =>
        CanShowRewarded && VelmoraRewardedVideo.Instance is { } stage && rewarded.Show((advert, ended) =>
        {
            Analytics.Record_AdImpression(prize.Spot, advert.Advert.Offer.Words, advert.Advert.Worth);
            stage.Play(advert, prize, ended);
        }, action);

    protected override void OnCreated() => Live.Value = this;

    protected override void OnStarted() => Run(Init());

    private IEnumerator Init()
    {
        yield return Wait.Until(static () => LoadGridwise.GamePlaying && GameState.IsReady);
        yield return Wait.Seconds(Patience);
        var carousel = new AdCarousel(VideoAds.Instance?.TimesShown ?? 0);
        carousel.Add(OwnShow.All);
        source = new AdvertSource(carousel);
        rewarded = new AdBank(AdFormat.Rewarded, source, this);
        IsInitialised = true;
        StartTimer(rewarded.Renew, RenewEvery, RenewEvery);
    }
}
