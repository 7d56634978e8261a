using ImGuiNET;

namespace Gridwise.Adverts;

/// <summary>The developer panel's page on adverts: shows which are loaded, and can simulate that none are available.</summary>
internal static class AdvertsPage
{
    public static void Draw()
    {
        if (ALM.Instance is not { } bank || AdWrapper.Instance is not { } wrapper)
            return;
        CP.Text($"IsInitialised={bank.IsInitialised}");
        if (!bank.IsInitialised)
            return;
        foreach (var format in bank.Banks)
        {
            CP.Text($"{format.Name}: IsShowing={format.IsShowing}, CanShow={format.CanShow}, Revenue={format.Revenue}");
            // Showing one changes their order.
            foreach (var unit in format.Units.ToArray())
            {
                ImGui.BeginDisabled(unit.Advert is null || format.IsShowing);
                if (World.Current.Developer.LeavesBy($"Show##{format.Name}{unit.ID}"))
                    bank.Show(format, unit);
                ImGui.EndDisabled();
                ImGui.SameLine();
                CP.Text($"{unit.ID}: {(unit.Advert is { } loaded ? $"\"{loaded.Advert.Name}\"" : $"empty, failed {unit.LoadRetry} times")}");
            }
        }
        ImGui.BeginDisabled(!wrapper.IsShowingBanner);
        if (ImGui.Button("Hide the banner"))
            wrapper.HideBanner();
        ImGui.EndDisabled();
        if (BannerAds.Instance is { } strips)
        {
            var suppressed = strips.Suppressed;
            if (ImGui.Checkbox("Suppress banners", ref suppressed))
            {
                strips.Suppressed = suppressed;
                strips.Look();
            }
        }
        Switch("Banners", "Ads_Banners");
        ImGui.SameLine();
        Switch("Interstitials", "Ads_Interstitials");
        var fails = bank.LoadingFails;
        if (ImGui.Checkbox("No advert can be loaded", ref fails))
            bank.LoadingFails = fails;
        ImGui.BeginDisabled(!wrapper.CanShowRewardedVideo);
        if (World.Current.Developer.LeavesBy("Show rewarded video"))
            wrapper.ShowRewardedVideo(Prize.Coins("Developer", 0), static _ => { });
        ImGui.EndDisabled();
        ImGui.BeginDisabled(!wrapper.CanShowInterstitial);
        if (World.Current.Developer.LeavesBy("Show interstitial"))
            wrapper.ShowInterstitial("Developer", static _ => { });
        ImGui.EndDisabled();
        CP.Text(
            $"""
            Banners: {BannerAds.WhySuppressed()}
              GameState.CanShowBanners: {GameState.CanShowBanners}
              GameState.BannersDisabled: {GameState.BannersDisabled}
              Footer.instance.CanShowBanners: {Footer.instance?.CanShowBanners}
              AppHistory.GetDay(): {AppHistory.Instance.GetDay()}
              GSM.HSM[BANNERS_PERMANENTLY_OFF]: {GameSaveManager.HasShownMessage("BANNERS_PERMANENTLY_OFF")}
            """
        );
    }

    private static void Switch(string words, string name)
    {
        var on = CONFIGPU.GetBool(name, true);
        if (!ImGui.Checkbox(words, ref on))
            return;
        CONFIGPU.SetSetting(name, on);
        BannerAds.Instance?.Look();
    }
}
