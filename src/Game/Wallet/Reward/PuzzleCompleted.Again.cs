namespace Gridwise.Wallet;

/// <summary>The same reward again, for a short show.</summary>
public sealed partial class PuzzleCompleted
{
    private const float CollectAlone = 308, CollectBeside = 568, CountTime = 0.6f;

    private bool repeated;

    // Set by the scene.
    public Button againButton { get; set; } = null!;
    public Tween againFade { get; set; } = null!;

    /// <summary>What is booked in the moment of the show's end can be collected with the rest.</summary>
    public void Clicked_WatchVideoToDouble()
    {
        if (collected || repeated || VideoAds.Instance is not { } shows) return;
        GameSaveManager.Stats.ShownWatchVideoForDoubleReward();
        var (coins, tokens, scale) = (reward!.TotalCoins, reward.TotalTokens, ShowLimits.Now.scale);
        shows.ShowVideo(Prize.Again(), end =>
        {
            if (end == ShowEnd.Left) return;
            repeated = true;
            Transactions.Awarded_PuzzleCompleted_Extra(coins * (scale - 1), tokens * (scale - 1), reward.Type, reward.ID);
            GameSaveManager.SetPendingReward(tokens * scale, coins * scale);
            DoubleRewards.Active = true;
            againFade.Close();
            Run(Animations.Steps(CountTime, share =>
            {
                var times = 1 + (scale - 1) * Curve.Ease(share);
                ShowAmounts((int)MathF.Round(coins * times), (int)MathF.Round(tokens * times));
                PlaceCollect(1 - Curve.Ease(share));
            }));
            if (end == ShowEnd.Followed) Clicked_CollectAndContine();
        });
    }

    /// <summary>Offers it together with Collect, if there is a show for it.</summary>
    private void OfferAgain()
    {
        var offered = !repeated && !reward!.Doubled && VideoAds.CanShowVideo && ShowLimits.Now.Allows(reward.TotalCoins, reward.TotalTokens);
        againFade.Set(offered);
        againButton.Node.Active = offered;
        PlaceCollect(offered ? 1 : 0);
    }

    private void PlaceCollect(float aside) => continueButton.Rect.Place(float.Lerp(CollectAlone, CollectBeside, aside), RewardScene.FootTop, RewardScene.CollectWidth, RewardScene.FootHeight);
}
