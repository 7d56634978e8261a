namespace Gridwise.Ads;

/// <summary>Adverts between screens. There are none.</summary>
public static class InterstitialAds
{
    public static bool InstanceExists => false;

    public static bool requestedShowAd => false;

    public static bool IsShowing() => false;

    public static void Reset() { }

    public static bool SufficientProgress_RequestShowAdvert() => false;

    public static void ShowAd(float delay) { }
}
