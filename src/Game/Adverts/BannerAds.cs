namespace Gridwise.Adverts;

/// <summary>Decides when a page has a banner at the bottom.
/// A banner only appears together with the page or while the player is idle, so that no tile moves while somebody clicks.</summary>
public sealed class BannerAds : Component
{
    private const string HiddenKey = "BannerAds.Hidden";

    private static readonly LiveComponent<BannerAds> Live = new();

    public static BannerAds? Instance => Live.Value;

    public static bool bannerVisible => AdWrapper.Instance is { IsShowingBanner: true };

    private static bool HiddenToday => World.Preferences.GetInt(HiddenKey) == GameSaveManager.DateNow_Int;

    /// <summary>For developers: turns banners off.</summary>
    public bool Suppressed { get; set; }

    /// <summary>For developers: the reason why no banner can be shown.</summary>
    public static string WhySuppressed() => Obstacles.FirstOrDefault(static obstacle => obstacle.Stands()).Name ?? "Not Suppressed";

    private static readonly (string Name, Func<bool> Stands)[] Obstacles =
    [
        ("GameState.CanShowBanners == false", static () => !GameState.CanShowBanners),
        ("Ads.Instance.canShowBanners = false", static () => !Settings.Ads_Banners.Value),
        ("AdWrapper.Instance.IsShowingRewardedVideo = true", static () => AdWrapper.Instance is { IsShowingRewardedVideo: true }),
        ("AdWrapper.Instance.IsShowingInterstitial = true", static () => AdWrapper.Instance is { IsShowingInterstitial: true }),
        ("HSX.Instance.IsSessionActive = true", static () => Help.IsOpen),
        ("MoreGames.IsVisible() = true", static () => ScreenTransitions.instance?.moreGames is { IsOpen: true }),
        ("TJ.Instance.IsShowingPlacement = true", static () => PopupController.Instance?.GetActive() is SurveySheet),
        ("Hidden until tomorrow", static () => HiddenToday),
        ("Suppress banners", static () => Instance is { Suppressed: true }),
    ];

    /// <summary>Turns banners off until tomorrow.</summary>
    public void HideForToday()
    {
        World.Preferences.SetInt(HiddenKey, GameSaveManager.DateNow_Int);
        Look();
    }

    /// <summary>Checks whether to show or hide a banner.</summary>
    public void Look()
    {
        if (AdWrapper.Instance is not { } adverts)
            return;
        var allowed = !Obstacles.Any(static obstacle => obstacle.Stands());
        if (adverts.IsShowingBanner)
        {
            // If the page is leaving anyway, the banner doesn't need its own animation.
            if (BannerStrip.Instance is { IsOver: true } || !allowed && !(GameState.IsSwitching() && !HiddenToday))
                adverts.HideBanner();
        }
        else if (allowed && (GameState.IsSwitching() || GameState.IsQuiet))
            adverts.ShowBanner("Bottom Of Screen");
    }

    protected override void OnCreated() => Live.Value = this;

    protected override void OnStarted() => StartTimer(Look, 1, 1);

    /// <summary>Checks every frame while a banner is shown, so that it disappears at once if it is in the way.</summary>
    protected override void OnFrame()
    {
        if (bannerVisible)
            Look();
    }
}
