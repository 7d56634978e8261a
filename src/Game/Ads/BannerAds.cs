namespace Gridwise.Ads;

/// <summary>Adverts at the screen's edge. There are none; who wants them away is still asked and answered.</summary>
public static class BannerAds
{
    private static readonly WorldLocal<bool> Supressed = new();

    public static void SupressBanners(bool supress) => Supressed.Value = supress;

    public static bool BannersSupressed() => Supressed.Value;

    public static bool IsShowingBanner => false;
}
