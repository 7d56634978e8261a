namespace Gridwise.Wallet;

/// <summary>The ways to get coins or tokens, in the currency panel.</summary>
public sealed class StorePanel : Component
{
    // Set by the scene.
    public StorePage Coins { get; set; } = null!;
    public StorePage Tokens { get; set; } = null!;

    /// <summary>Lays out the buttons, and fits the panel's height to them.</summary>
    public Action Arrange { get; set; } = static () => { };

    /// <summary>Chooses the buttons when the panel opens. While it is open, they are only switched on and off,
    /// so that none moves while the player reaches for it.</summary>
    public void StoreOpening()
    {
        foreach (var page in new[] { Coins, Tokens })
        {
            page.Show.Node.Active = AdWrapper.Instance is { HasRewardedVideo: true } && !Tutorial.IsActive;
            page.Survey.Node.Active = FindOffer(page, true) is not null;
            page.Offer.Node.Active = FindOffer(page, false) is not null;
        }
        UpdateFreeVideoAds();
    }

    /// <summary>Updates which offers are available.</summary>
    public void UpdateFreeVideoAds()
    {
        if (AdWrapper.Instance is { IsShowingRewardedVideo: true })
            return;
        Coins.Show.Switch(VideoAds.FreeCoins);
        Tokens.Show.Switch(VideoAds.FreeTokens);
        foreach (var page in new[] { Coins, Tokens })
        {
            page.Survey.Switch(FindOffer(page, true)?.Pay.Value ?? 0);
            page.Offer.Switch(FindOffer(page, false)?.Pay.Value ?? 0);
        }
    }

    public void ShowOffer(StorePage page, bool isSurvey)
    {
        // The panel closes at the first click. Ignore a second one, which would open another offer.
        if (CurrencyPanel.instance is not { Opening.IsOpen: true } purse || FindOffer(page, isSurvey) is not { } offer)
            return;
        purse.Close();
        Sfx.Play("SelectPuzzle");
        TapjoyController.Instance!.Show(offer);
    }

    public void watchVideo_Coins() => Watch(Prize.Coins("Free Coins", VideoAds.FreeCoins), VideoAds.FreeCoins, 0, Coins.Show);

    public void watchVideo_Tokens() => Watch(Prize.Tokens("Free Tokens", VideoAds.FreeTokens), 0, VideoAds.FreeTokens, Tokens.Show);

    protected override void OnEnabled() => StartTimer(UpdateFreeVideoAds, 0, 1);

    /// <summary>The survey or the offer on another site for a page. None during the tutorial.</summary>
    private PublishedOffer? FindOffer(StorePage page, bool isSurvey) =>
        Tutorial.IsActive ? null : TapjoyController.Instance?.Find(page == Coins ? BonusCard.Coin : BonusCard.Token, isSurvey);

    private void Watch(Prize prize, int coins, int tokens, StoreItem item)
    {
        if (coins + tokens == 0)
            return;
        Sfx.Play("SelectPuzzle");
        VideoAds.Instance!.ShowVideo(prize, end =>
        {
            if (end != ShowEnd.Left)
                VideoAds.Pay(coins, tokens, item.Node, coins > 0 ? "qvxl.iap.coins.free" : "qvxl.iap.tokens.free");
            UpdateFreeVideoAds();
        });
    }
}
