namespace Gridwise.Adverts;

/// <summary>Says when a page has a banner at its foot. One comes with the page, or while the player's hands rest: no tile moves away under them.</summary>
public sealed class BannerAds : Component
{
    private const string HiddenKey = "BannerAds.Hidden";

    private static readonly LiveComponent<BannerAds> Live = new();

    public static BannerAds? Instance => Live.Value;

    public static bool bannerVisible => AdWrapper.Instance is { IsShowingBanner: true };

    private static bool HiddenToday => World.Preferences.GetInt(HiddenKey) == GameSaveManager.DateNow_Int;

    /// <summary>Those who build the game want none now.</summary>
    public bool Suppressed { get; set; }

    /// <summary>For those who build the game.</summary>
    public static string WhySuppressed() =>
        !Settings.Ads_Banners.Value ? "Ads.Instance.canShowBanners = false" :
        Instance is { Suppressed: true } ? "Suppress banners" :
        !GameState.CanShowBanners ? "GameState.CanShowBanners == false" :
        HiddenToday ? "Hidden until tomorrow" : "Not Suppressed";

    /// <summary>The player wants no more of them until tomorrow.</summary>
    public void HideForToday()
    {
        World.Preferences.SetInt(HiddenKey, GameSaveManager.DateNow_Int);
        Look();
    }

    /// <summary>Looks whether a banner has to come or go.</summary>
    public void Look()
    {
        if (AdWrapper.Instance is not { } adverts) return;
        var allowed = GameState.CanShowBanners && !HiddenToday && !Suppressed && Settings.Ads_Banners.Value;
        if (adverts.IsShowingBanner)
        {
            // What leaves with its page needs no motion of its own.
            if (BannerStrip.Instance is { IsOver: true } || !allowed && !(GameState.IsSwitching() && !HiddenToday)) adverts.HideBanner();
        }
        else if (allowed && (GameState.IsSwitching() || GameState.IsQuiet)) adverts.ShowBanner("Bottom Of Screen");
    }

    protected override void OnCreated() => Live.Value = this;

    protected override void OnStarted() => StartTimer(Look, 1, 1);
}
