namespace Gridwise.Scenes;

/// <summary>The wallet, the reward for a solved puzzle and the player's level, each alone.</summary>
public static class RewardGallery
{
    public static void Register()
    {
        Add("Wallet.Tokens", wallet =>
        {
            GameSaveManager.spend_Tokens(GameSaveManager.Tokens - 3);
            wallet.ShowFreeTokensTimer(227);
            wallet.ShowTokens();
        });
        Add("Wallet.Coins", static wallet => wallet.ShowCoins());
        Add("Wallet.Flight", static wallet => GameSaveManager.add_Coins(250, wallet.Node.Parent));
    }

    private static void Add(string name, Action<CurrencyPanel> show) => SceneList.Add(name, () =>
    {
        var scene = Node.Filling(name);
        scene.Add<Panel>(panel => panel.Color = Theme.Page);
        HeaderScene.Build(scene, Header.BarMode.HUB);
        var wallet = WalletScene.Build(Node.Filling("Wallet layer", scene));
        WalletScene.BuildFlights(scene);
        scene.Add<ShowAtStart>(start => start.Show = () =>
        {
            World.Current.LoadScene("Puzzle Data");
            start.CallLater(() => show(wallet), 0.1f);
        });
        return scene;
    });
}
