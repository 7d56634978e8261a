namespace Gridwise.PlayerServices;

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
}
