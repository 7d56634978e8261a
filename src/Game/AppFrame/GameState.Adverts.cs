namespace Gridwise.AppFrame;

/// <summary>Whether the player sees banners and interstitials: not in his first days, and never again once they were switched off for him.</summary>
public sealed partial class GameState
{
    private const int FirstDayOfBanners = 3, FirstDayOfInterstitials = 4;

    public static bool BannersDisabled => AppHistory.Instance.GetDay() < FirstDayOfBanners || GameSaveManager.HasShownMessage("BANNERS_PERMANENTLY_OFF");

    public static bool InterstitialsDisabled => AppHistory.Instance.GetDay() < FirstDayOfInterstitials || GameSaveManager.HasShownMessage("INTERSTITIALS_PERMANENTLY_OFF");

    /// <summary>A page is in view, or comes into it, and its foot can make room.</summary>
    public static bool CanShowBanners => currentState is STATE.ShowingDailyPage or STATE.SwitchingToDailyPage && !BannersDisabled && Footer.instance is { CanShowBanners: true };
}
