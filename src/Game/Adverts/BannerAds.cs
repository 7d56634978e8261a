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

    /// <summary>What keeps them away, for those who build the game.</summary>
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
        var allowed = !Obstacles.Any(static obstacle => obstacle.Stands());
        if (adverts.IsShowingBanner)
        {
            // What leaves with its page needs no motion of its own.
            if (BannerStrip.Instance is { IsOver: true } || !allowed && !(GameState.IsSwitching() && !HiddenToday)) adverts.HideBanner();
        }
        else if (allowed && (GameState.IsSwitching() || GameState.IsQuiet)) adverts.ShowBanner("Bottom Of Screen");
    }

    protected override void OnCreated() => Live.Value = this;

    protected override void OnStarted() => StartTimer(Look, 1, 1);

    /// <summary>One that is in the way of something goes at once.</summary>
    protected override void OnFrame()
    {
        if (bannerVisible) Look();
    }
}
