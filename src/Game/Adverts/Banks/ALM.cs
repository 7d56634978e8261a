using System.Collections;

namespace Gridwise.Adverts;

/// <summary>Keeps adverts of each format ready. It begins once the game is in the player's hands, and nothing ever waits for it.</summary>
public sealed class ALM : Component
{
    /// <summary>In seconds: the first presses have the computer to themselves.</summary>
    private const float Patience = 2;

    private const float RenewEvery = 10;

    private static readonly LiveComponent<ALM> Live = new();

    /// <summary>Own ones lie among the rewarded, too. Where a publisher's come before them, they wait here for their turn.</summary>
    private AdBank banners = null!, interstitials = null!, rewarded = null!, own = null!;

    private bool fails;

    public static ALM? Instance => Live.Value;

    public bool IsInitialised { get; private set; }

    public bool CanShowRewarded => IsInitialised && rewarded.CanShow;

    public bool IsShowingRewarded => IsInitialised && rewarded.IsShowing;

    public double Revenue_Rewarded => IsInitialised ? rewarded.Revenue : 0;

    public bool CanShowInterstitial => IsInitialised && interstitials.CanShow;

    public bool IsShowingInterstitial => IsInitialised && interstitials.IsShowing;

    public double Revenue_Interstitials => IsInitialised ? interstitials.Revenue : 0;

    public bool CanShowBanner => IsInitialised && banners.CanShow;

    public bool IsShowingBanner => IsInitialised && banners.IsShowing;

    public double Revenue_Banners => IsInitialised ? banners.Revenue : 0;

    /// <summary>One for each format.</summary>
    public IReadOnlyList<AdBank> Banks => IsInitialised ? [rewarded, interstitials, banners, own] : [];

    /// <summary>Builders can see how the game does without adverts.</summary>
    public bool LoadingFails
    {
        get => fails;
        set
        {
            fails = value;
            LookAnew();
        }
    }

    /// <summary>Names the places of the bank; it fills them at once.</summary>
    public void SetRewardedId(params ReadOnlySpan<string> rewardedIds) => rewarded.SetIds(rewardedIds);

    public void SetInterstitialId(params ReadOnlySpan<string> interstitialIds) => interstitials.SetIds(interstitialIds);

    public void SetBannerId(params ReadOnlySpan<string> bannerIds) => banners.SetIds(bannerIds);

    /// <summary>Shows a rewarded advert on the stage. False when none is ready; then nobody is told of an end.</summary>
    public bool ShowRewarded(Prize prize, Action<ShowEnd> action, bool isOwnTurn = false) => CanShowRewarded && ShowOnStage(isOwnTurn && own.CanShow ? own : rewarded, prize.Spot, prize, action);

    /// <summary>From now on one of the magazine's own is ready beside a publisher's.</summary>
    public void ReadyOwn() => own.SetIds("rewarded.own");

    /// <summary>The same with one that pays nothing.</summary>
    public bool ShowInterstitial(string spot, Action<ShowEnd> action) => CanShowInterstitial && ShowOnStage(interstitials, spot, null, action);

    /// <summary>Hands a banner to the strip, which shows it until it is hidden or out of date. False when none is ready, or one shows already.</summary>
    public bool ShowBanner(string spot) => CanShowBanner && BannerStrip.Instance is { } strip
        && banners.Show(spot, (advert, ended) => strip.Show(advert, () => banners.IsHeld(advert), ended), static _ => { });

    /// <summary>Shows the advert of one place, for those who build the game.</summary>
    public void Show(AdBank bank, AdStatus place)
    {
        if (bank != banners) ShowOnStage(bank, "Developer", bank == rewarded || bank == own ? Prize.Coins("Developer", 0) : null, static _ => { }, place);
        else if (BannerStrip.Instance is { } strip) bank.Show("Developer", (advert, ended) => strip.Show(advert, () => bank.IsHeld(advert), ended), static _ => { }, place);
    }

    protected override void OnCreated() => Live.Value = this;

    protected override void OnStarted() => Run(Init());

    private static bool ShowOnStage(AdBank bank, string spot, Prize? prize, Action<ShowEnd> action, AdStatus? place = null) =>
        VelmoraRewardedVideo.Instance is { } stage && bank.Show(spot, (advert, ended) => stage.Play(advert, prize, ended), action, place);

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
        PublishedAdverts.Instance?.Changed += LookAnew;
    }

    /// <param name="turn">How many had their turn before.</param>
    private AdBank Build(AdFormat format, int turn, bool ownOnly = false)
    {
        var carousel = new AdCarousel(turn);
        carousel.Add(format => fails ? [] : OwnShow.All(format));
        if (!ownOnly) carousel.Add(format => fails ? [] : PublishedAdverts.Instance?.All(format) ?? []);
        return new AdBank(format, new AdvertSource(carousel), this);
    }

    private void Renew()
    {
        foreach (var bank in Banks) bank.Renew();
    }

    private void LookAnew()
    {
        foreach (var bank in Banks) bank.LookAnew();
    }
}
