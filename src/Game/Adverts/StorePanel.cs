namespace Gridwise.Adverts;

/// <summary>What the player can do for coins or tokens, in the purse. What isn't offered takes no room.</summary>
public sealed class StorePanel : Component
{
    private const float Height = 800, OfferedHeight = 920;

    // Set by the scene.
    public Node Sheet { get; set; } = null!;
    public StoreItem Coins { get; set; } = null!;
    public StoreItem Tokens { get; set; } = null!;

    /// <summary>What else leads on: the eye-catching one while nothing is offered, and the quiet one below an offer.</summary>
    public IReadOnlyList<(StoreItem Above, Node Alone, Node Below)> Suggestions { get; set; } = [];

    /// <summary>Looks at what is offered now.</summary>
    public void UpdateFreeVideoAds()
    {
        if (AdWrapper.Instance is { IsShowingRewardedVideo: true }) return;
        Coins.Configure(VideoAds.FreeCoins);
        Tokens.Configure(VideoAds.FreeTokens);
        foreach (var (above, alone, below) in Suggestions) (alone.Active, below.Active) = (!above.IsOffered, above.IsOffered);
        Sheet.Rect.Height = Suggestions.Any(static page => page.Above.Node.Parent!.Active && page.Above.IsOffered) ? OfferedHeight : Height;
    }

    public void watchVideo_Coins() => Watch(Prize.Coins("Free Coins", VideoAds.FreeCoins), VideoAds.FreeCoins, 0, Coins);

    public void watchVideo_Tokens() => Watch(Prize.Tokens("Free Tokens", VideoAds.FreeTokens), 0, VideoAds.FreeTokens, Tokens);

    protected override void OnEnabled() => StartTimer(UpdateFreeVideoAds, 0, 1);

    private void Watch(Prize prize, int coins, int tokens, StoreItem item)
    {
        if (coins + tokens == 0) return;
        Sfx.Play("SelectPuzzle");
        VideoAds.Instance!.ShowVideo(prize, end =>
        {
            if (end != ShowEnd.Left) VideoAds.Pay(coins, tokens, item.Node);
            UpdateFreeVideoAds();
        });
    }
}
