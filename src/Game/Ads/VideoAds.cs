namespace Gridwise.Ads;

/// <summary>Videos that pay for something. There are none, so that whatever offers one must hide the offer.</summary>
public static class VideoAds
{
    public enum VideoType
    {
        Undefined = 0,
        Interstitial = 1,
        Rewarded = 2,
    }

    public static bool CanShowVideo(VideoType videoType) => false;

    public static bool CanOfferFreeDifficulty => false;

    public static void ShowVideo(VideoType videoType, Action<bool> callback) => callback(false);

    public static void ShowVideoForVC(int videoId, VirtualCurrencyType currencyType, int amount, Action<bool> callback) => callback(false);

    public static void ShowVideoForDifficulty(int videoId, Action<bool> callback) => callback(false);
}
