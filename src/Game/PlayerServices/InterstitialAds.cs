namespace Gridwise.PlayerServices;

/// <summary>Adverts between screens. There are none.</summary>
public static class InterstitialAds
{
    public static bool SufficientProgress_RequestShowAdvert() => false;
}
