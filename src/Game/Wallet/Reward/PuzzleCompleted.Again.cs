using System.Collections;

namespace Gridwise.Wallet;

/// <summary>Offers to pay the reward again for watching an advert.</summary>
public sealed partial class PuzzleCompleted
{
    private const float CountTime = 0.6f;

    private bool repeated;
    private float aside;

    // Set by the scene.
    public Button againButton { get; set; } = null!;
    public Tween againFade { get; set; } = null!;
    public Text AgainWords { get; set; } = null!;
    public Text AgainHow { get; set; } = null!;

    /// <summary>The advert's reward is booked when it ends. As soon as the amounts have counted up, everything is collected.</summary>
    public void Clicked_WatchVideoToDouble()
    {
        if (collected || repeated || VideoAds.Instance is not { } shows)
            return;
        GameSaveManager.Stats.ShownWatchVideoForDoubleReward();
        var (coins, tokens, scale) = (reward!.TotalCoins, reward.TotalTokens, Settings.ShowLimits.Value.scale);
        shows.ShowVideo(Prize.Again(), end =>
        {
            if (end == ShowEnd.Left)
                return;
            repeated = true;
            Transactions.Awarded_PuzzleCompleted_Extra(coins * (scale - 1), tokens * (scale - 1), reward.Type, reward.ID, CreditTime.WithPuzzle);
            DoubleRewards.Active = scale == 2;
            againFade.Close();
            Run(CountUp());
            if (end == ShowEnd.Followed)
                Clicked_CollectAndContine();
        });

        IEnumerator CountUp()
        {
            yield return Animations.Steps(CountTime, share =>
            {
                var times = 1 + (scale - 1) * Curve.Ease(share);
                ShowAmounts((int)MathF.Round(coins * times), (int)MathF.Round(tokens * times));
                PlaceCollect(1 - Curve.Ease(share));
            });
            Clicked_CollectAndContine();
        }
    }

    /// <summary>Shows the offer beside the Collect button, if there is an advert.</summary>
    private void OfferAgain()
    {
        var offered = !repeated && !reward!.Doubled && VideoAds.CanShowVideo && Settings.ShowLimits.Value.Allows(reward.TotalCoins, reward.TotalTokens);
        if (offered)
            SayAgain(Settings.ShowLimits.Value.scale);
        againFade.Set(offered);
        againButton.Node.Active = offered;
        PlaceCollect(offered ? 1 : 0);
    }

    private void SayAgain(int scale)
    {
        AgainWords.Value = StringTable.Get("reward_again", scale);
        AgainHow.Value = string.Join(", ", Total("count_coins", reward!.TotalCoins), Total("count_tokens", reward.TotalTokens)).Trim(',', ' ');

        string Total(string counted, int amount) => amount > 0 ? StringTable.Count(counted, amount * scale) : "";
    }

    /// <param name="share">How far the Collect button moves aside for the offer.</param>
    private void PlaceCollect(float share)
    {
        aside = share;
        RewardScene.PlaceCollect(this, share);
    }
}
