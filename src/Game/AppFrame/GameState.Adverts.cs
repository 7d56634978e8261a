namespace Gridwise.AppFrame;

/// <summary>Whether the player sees banners and interstitials.
/// They are off for the first days, and for players for whom they were turned off permanently.</summary>
public sealed partial class GameState
{
    private const int FirstDayOfBanners = 3;
    private const int FirstDayOfInterstitials = 4;

    public static bool BannersDisabled => AppHistory.Instance.GetDay() < FirstDayOfBanners || GameSaveManager.HasShownMessage("BANNERS_PERMANENTLY_OFF");

    public static bool InterstitialsDisabled =>
        AppHistory.Instance.GetDay() < FirstDayOfInterstitials || GameSaveManager.HasShownMessage("INTERSTITIALS_PERMANENTLY_OFF");

    /// <summary>Whether a page is shown or about to be shown, and has room for a banner at the bottom.</summary>
    public static bool CanShowBanners =>
        currentState is STATE.ShowingDailyPage or STATE.SwitchingToDailyPage && !BannersDisabled && Footer.instance is { CanShowBanners: true };
}
