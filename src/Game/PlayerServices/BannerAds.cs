namespace Gridwise.PlayerServices;

/// <summary>Adverts at the screen's edge. There are none to take away.</summary>
public static class BannerAds
{
    public static void SupressBanners(bool supress) { }
}
