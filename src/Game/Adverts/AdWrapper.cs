namespace Gridwise.Adverts;

/// <summary>The interface to adverts for the rest of the game: tells whether one can be shown, and shows it.</summary>
public sealed class AdWrapper : Component
{
    private static readonly LiveComponent<AdWrapper> Live = new();

    public static AdWrapper? Instance => Live.Value;

    /// <summary>Raised when any rewarded advert has ended, before its caller is told.</summary>
    public event Action<ShowEnd>? OnDidShowRewardedVideoEvent;

    public bool IsShowingRewardedVideo { get; private set; }

    /// <summary>Whether there are any rewarded adverts, even if none is loaded yet.</summary>
    public bool HasRewardedVideo => Settings.Ads_Rewarded.Value && ALM.Instance is { HasRewarded: true };

    public bool CanShowRewardedVideo =>
        !IsShowingRewardedVideo && !IsShowingInterstitial && Settings.Ads_Rewarded.Value && ALM.Instance is { CanShowRewarded: true };

    /// <summary>Shows a rewarded advert. False if none is available; then the callback isn't called.</summary>
    /// <param name="own">Whether to prefer one of the magazine's own.</param>
    public bool ShowRewardedVideo(Prize prize, Action<ShowEnd> action, bool own = false)
    {
        if (!CanShowRewardedVideo)
            return false;
        return IsShowingRewardedVideo = ALM.Instance!.ShowRewarded(
            prize,
            end =>
            {
                IsShowingRewardedVideo = false;
                OnDidShowRewardedVideoEvent?.Invoke(end);
                action(end);
            },
            own
        );
    }

    public bool IsShowingInterstitial => ALM.Instance is { IsShowingInterstitial: true };

    public bool CanShowInterstitial => !IsShowingRewardedVideo && Settings.Ads_Interstitials.Value && ALM.Instance is { CanShowInterstitial: true };

    /// <summary>Shows a full-screen advert that can be closed at once. False if none is available.</summary>
    public bool ShowInterstitial(string spot, Action<ShowEnd> action) => CanShowInterstitial && ALM.Instance!.ShowInterstitial(spot, action);

    public bool IsShowingBanner => ALM.Instance is { IsShowingBanner: true };

    public bool CanShowBanner => Settings.Ads_Banners.Value && ALM.Instance is { CanShowBanner: true };

    public bool ShowBanner(string spot) => CanShowBanner && ALM.Instance!.ShowBanner(spot);

    public void HideBanner() => BannerStrip.Instance?.Hide();

    protected override void OnCreated() => Live.Value = this;
}
