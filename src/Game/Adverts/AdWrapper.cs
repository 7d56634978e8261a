namespace Gridwise.Adverts;

/// <summary>What the rest of the game asks whether an advert can be shown, and has one shown by.</summary>
public sealed class AdWrapper : Component
{
    private static readonly LiveComponent<AdWrapper> Live = new();

    public static AdWrapper? Instance => Live.Value;

    /// <summary>A rewarded advert has ended, whoever asked for it; told before he is.</summary>
    public event Action<ShowEnd>? OnDidShowRewardedVideoEvent;

    public bool IsShowingRewardedVideo { get; private set; }

    public bool CanShowRewardedVideo => !IsShowingRewardedVideo && CONFIGPU.GetBool("Ads_Rewarded", true) && ALM.Instance is { CanShowRewarded: true };

    /// <summary>Shows a rewarded advert. False when none can be shown; then nobody is told of an end.</summary>
    public bool ShowRewardedVideo(Prize prize, Action<ShowEnd> action)
    {
        if (!CanShowRewardedVideo) return false;
        return IsShowingRewardedVideo = ALM.Instance!.ShowRewarded(prize, end =>
        {
            IsShowingRewardedVideo = false;
            OnDidShowRewardedVideoEvent?.Invoke(end);
            action(end);
        });
    }

    protected override void OnCreated() => Live.Value = this;
}
