namespace Gridwise.Wallet;

/// <summary>The ways to get coins or tokens, in the currency panel.</summary>
public sealed class StorePanel : Component
{
    // Set by the scene.
    public StorePage Coins { get; set; } = null!;
    public StorePage Tokens { get; set; } = null!;

    /// <summary>Lays out the visible buttons, and fits the panel's height to them.</summary>
    public Action Arrange { get; set; } = static () => { };

    /// <summary>Updates which offers are available.</summary>
    public void UpdateFreeVideoAds()
    {
        if (AdWrapper.Instance is { IsShowingRewardedVideo: true })
            return;
        Coins.Show.Configure(VideoAds.FreeCoins);
        Tokens.Show.Configure(VideoAds.FreeTokens);
        foreach (var page in new[] { Coins, Tokens })
        {
            var offer = FindOffer(page);
            page.Survey.Configure(offer is { IsSurvey: true } ? offer.Pay.Value : 0);
            page.Offer.Configure(offer is { IsSurvey: false } ? offer.Pay.Value : 0);
        }
        Arrange();
    }

    public void ShowOffer(StorePage page)
    {
        // The panel closes at the first click. Ignore a second one, which would open another offer.
        if (CurrencyPanel.instance is not { Opening.IsOpen: true } purse || FindOffer(page) is not { } offer)
            return;
        purse.Close();
        Sfx.Play("SelectPuzzle");
        TapjoyController.Instance!.Show(offer);
    }

    public void watchVideo_Coins() => Watch(Prize.Coins("Free Coins", VideoAds.FreeCoins), VideoAds.FreeCoins, 0, Coins.Show);

    public void watchVideo_Tokens() => Watch(Prize.Tokens("Free Tokens", VideoAds.FreeTokens), 0, VideoAds.FreeTokens, Tokens.Show);

    protected override void OnEnabled() => StartTimer(UpdateFreeVideoAds, 0, 1);

    /// <summary>The survey or offer for a page. None during the tutorial.</summary>
    private PublishedOffer? FindOffer(StorePage page) =>
        Tutorial.IsActive ? null : TapjoyController.Instance?.Find(page == Coins ? BonusCard.Coin : BonusCard.Token);

    private void Watch(Prize prize, int coins, int tokens, StoreItem item)
    {
        if (coins + tokens == 0)
            return;
        Sfx.Play("SelectPuzzle");
        VideoAds.Instance!.ShowVideo(prize, end =>
        {
            if (end != ShowEnd.Left)
                VideoAds.Pay(coins, tokens, item.Node);
            UpdateFreeVideoAds();
        });
    }
}
