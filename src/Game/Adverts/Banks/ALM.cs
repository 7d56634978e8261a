using System.Collections;

namespace Gridwise.Adverts;

/// <summary>Keeps adverts of each format loaded. It starts after the game has become playable, and nothing ever waits for it.</summary>
public sealed class ALM : Component
{
    /// <summary>Seconds to wait before loading, so as not to slow down the player's first actions.</summary>
    private const float Patience = 2;

    private const float RenewEvery = 10;

    private static readonly LiveComponent<ALM> Live = new();

    /// <summary>Rewarded adverts include the magazine's own. If the publisher's take precedence, the separate bank has one of the magazine's own
    /// ready.</summary>
    private AdBank banners = null!;
    private AdBank interstitials = null!;
    private AdBank rewarded = null!;
    private AdBank own = null!;

    private bool fails;

    public static ALM? Instance => Live.Value;

    public bool IsInitialised { get; private set; }

    public bool HasRewarded => BuildCarousel().All(AdFormat.Rewarded).Any();

    public bool CanShowRewarded => IsInitialised && rewarded.CanShow;

    public bool IsShowingRewarded => IsInitialised && rewarded.IsShowing;

    public double Revenue_Rewarded => IsInitialised ? rewarded.Revenue : 0;

    public bool CanShowInterstitial => IsInitialised && interstitials.CanShow;

    public bool IsShowingInterstitial => IsInitialised && interstitials.IsShowing;

    public double Revenue_Interstitials => IsInitialised ? interstitials.Revenue : 0;

    public bool CanShowBanner => IsInitialised && banners.CanShow;

    public bool IsShowingBanner => IsInitialised && banners.IsShowing;

    public double Revenue_Banners => IsInitialised ? banners.Revenue : 0;

    /// <summary>One bank for each format, and one for the magazine's own adverts.</summary>
    public IReadOnlyList<AdBank> Banks => IsInitialised ? [rewarded, interstitials, banners, own] : [];

    /// <summary>For developers: simulates that no adverts are available.</summary>
    public bool LoadingFails
    {
        get => fails;
        set
        {
            fails = value;
            Refresh();
        }
    }

    /// <summary>Adds slots to a bank, and starts to load adverts into them.</summary>
    public void SetRewardedId(params ReadOnlySpan<string> rewardedIds) => rewarded.SetIds(rewardedIds);

    public void SetInterstitialId(params ReadOnlySpan<string> interstitialIds) => interstitials.SetIds(interstitialIds);

    public void SetBannerId(params ReadOnlySpan<string> bannerIds) => banners.SetIds(bannerIds);

    /// <summary>Shows a rewarded advert. False if none is ready; then the callback isn't called.</summary>
    public bool ShowRewarded(Prize prize, Action<ShowEnd> action, bool isOwnTurn = false) =>
        CanShowRewarded && ShowOnStage(isOwnTurn && own.CanShow ? own : rewarded, prize.Spot, prize, action);

    /// <summary>Starts to keep one of the magazine's own adverts loaded, besides the publisher's.</summary>
    public void ReadyOwn() => own.SetIds("rewarded.own");

    /// <summary>Shows an advert without a reward, in the same way.</summary>
    public bool ShowInterstitial(string spot, Action<ShowEnd> action) => CanShowInterstitial && ShowOnStage(interstitials, spot, null, action);

    /// <summary>Shows a banner until it is hidden or expires. False if none is ready or one is already showing.</summary>
    public bool ShowBanner(string spot) =>
        CanShowBanner
        && BannerStrip.Instance is { } strip
        && banners.Show(spot, (advert, ended) => strip.Show(advert, () => banners.IsHeld(advert), ended), static _ => { });

    /// <summary>Shows the advert in a certain slot, for developers.</summary>
    public void Show(AdBank bank, AdStatus place)
    {
        if (bank != banners)
            ShowOnStage(bank, "Developer", bank == rewarded || bank == own ? Prize.Coins("Developer", 0) : null, static _ => { }, place);
        else if (BannerStrip.Instance is { } strip)
            bank.Show("Developer", (advert, ended) => strip.Show(advert, () => bank.IsHeld(advert), ended), static _ => { }, place);
    }

    protected override void OnCreated() => Live.Value = this;

    protected override void OnStarted() => Run(Init());

    /// <summary>Shows an advert that fills the window. False if another one is still playing, as that would never end then.</summary>
    private static bool ShowOnStage(AdBank bank, string spot, Prize? prize, Action<ShowEnd> action, AdStatus? place = null) =>
        VelmoraRewardedVideo.Instance is { IsPlaying: false } stage && bank.Show(spot, (advert, ended) => stage.Play(advert, prize, ended), action, place);

    private IEnumerator Init()
    {
        yield return Wait.Until(static () => LoadGridwise.GamePlaying && GameState.IsReady);
        yield return Wait.Seconds(Patience);
        var shown = VideoAds.Instance?.TimesShown ?? 0;
        (rewarded, own) = (Build(AdFormat.Rewarded, shown), Build(AdFormat.Rewarded, shown, true));
        var start = AppHistory.Instance.GetLaunchCount();
        (interstitials, banners) = (Build(AdFormat.Interstitial, start), Build(AdFormat.Banner, start));
        IsInitialised = true;
        StartTimer(Renew, RenewEvery, RenewEvery);
        PublishedAdverts.Instance?.Changed += Refresh;
    }

    /// <param name="turn">How many adverts were shown before, so that the order continues where it stopped.</param>
    private AdBank Build(AdFormat format, int turn, bool ownOnly = false) => new(format, new AdvertSource(BuildCarousel(turn, ownOnly)), this);

    private AdCarousel BuildCarousel(int turn = 0, bool ownOnly = false)
    {
        var carousel = new AdCarousel(turn);
        carousel.Add(format => fails ? [] : OwnShow.All(format));
        if (!ownOnly)
            carousel.Add(format => fails ? [] : PublishedAdverts.Instance?.All(format) ?? []);
        return carousel;
    }

    private void Renew()
    {
        foreach (var bank in Banks)
            bank.Renew();
    }

    private void Refresh()
    {
        foreach (var bank in Banks)
            bank.Refresh();
    }
}
