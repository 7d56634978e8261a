namespace Gridwise.Adverts;

/// <summary>What the rest of the game asks whether an advert can be shown, and has one shown by.</summary>
public sealed class AdWrapper : Component
{
    private static readonly LiveComponent<AdWrapper> Live = new();

    public static AdWrapper? Instance => Live.Value;

    /// <summary>A rewarded advert has ended, whoever asked for it; told before he is.</summary>
    public event Action<ShowEnd>? OnDidShowRewardedVideoEvent;

    public bool IsShowingRewardedVideo { get; private set; }

    public bool CanShowRewardedVideo => !IsShowingRewardedVideo && Settings.Ads_Rewarded.Value && ALM.Instance is { CanShowRewarded: true };

    /// <summary>Shows a rewarded advert. False when none can be shown; then nobody is told of an end.</summary>
    /// <param name="own">Rather one of the magazine's own.</param>
    public bool ShowRewardedVideo(Prize prize, Action<ShowEnd> action, bool own = false)
    {
        if (!CanShowRewardedVideo) return false;
        return IsShowingRewardedVideo = ALM.Instance!.ShowRewarded(prize, end =>
        {
            IsShowingRewardedVideo = false;
            OnDidShowRewardedVideoEvent?.Invoke(end);
            action(end);
        }, own);
    }

    public bool IsShowingInterstitial => ALM.Instance is { IsShowingInterstitial: true };

    public bool CanShowInterstitial => !IsShowingRewardedVideo && Settings.Ads_Interstitials.Value && ALM.Instance is { CanShowInterstitial: true };

    /// <summary>Shows an advert that fills the window, and can be closed at once. False when none can be shown.</summary>
    public bool ShowInterstitial(string spot, Action<ShowEnd> action) => CanShowInterstitial && ALM.Instance!.ShowInterstitial(spot, action);

    public bool IsShowingBanner => ALM.Instance is { IsShowingBanner: true };

    public bool CanShowBanner => Settings.Ads_Banners.Value && ALM.Instance is { CanShowBanner: true };

    public bool ShowBanner(string spot) => CanShowBanner && ALM.Instance!.ShowBanner(spot);

    public void HideBanner() => BannerStrip.Instance?.Hide();

    protected override void OnCreated() => Live.Value = this;
}
