namespace Gridwise.Wallet;

/// <summary>The player's coins and tokens. The panel updates the balances in all headers, and opens to show how to get more.</summary>
public sealed class CurrencyPanel : Component
{
    private static readonly LiveComponent<CurrencyPanel> Live = new();

    private bool showsTokens;
    private Color ground = Theme.DeepBlue;

    public static CurrencyPanel? instance => Live.Value;

    // Set by the scene.
    public Node Sheet { get; set; } = null!;
    public Tween Opening { get; set; } = null!;
    public Tween Backdrop { get; set; } = null!;
    public Panel Band { get; set; } = null!;
    public Button CoinsTab { get; set; } = null!;
    public Button TokensTab { get; set; } = null!;

    /// <summary>The two pages, which fade into each other.</summary>
    public Tween CoinsContent { get; set; } = null!;
    public Tween TokensContent { get; set; } = null!;
    public MonetaryValue Coins { get; set; } = null!;
    public MonetaryValue Tokens { get; set; } = null!;
    public FreeTokenProgress Countdown { get; set; } = null!;
    public StorePanel storePanel { get; set; } = null!;

    public bool IsOpen => Opening.IsOpen || Opening.IsPlaying;

    /// <summary>The target for flying coins: the sign in the header that is visible.</summary>
    public Node? coinLocation => Seen?.CoinSign;

    public Node? tokenLocation => Seen is { } purse ? purse.TokenSign ?? purse.CoinSign : null;

    public void UpdateCoins(int coins, bool animate)
    {
        Coins.ChangeValue(animate, coins);
        foreach (var purse in Purse.All)
            purse.Coins.ChangeValue(animate, coins);
    }

    public void UpdateTokens(int tokens, bool animate)
    {
        Tokens.ChangeValue(animate, tokens);
        foreach (var purse in Purse.All)
            purse.Tokens?.ChangeValue(animate, tokens);
    }

    private void Show(PurseChange change)
    {
        if (change.Coins)
            UpdateCoins(GameSaveManager.Coins, change.Animate);
        if (change.Tokens)
            UpdateTokens(GameSaveManager.Tokens, change.Animate);
    }

    public void ShowFreeTokensTimer(int seconds)
    {
        Countdown.SetTime(seconds);
        foreach (var purse in Purse.All)
            purse.Countdown?.SetTime(seconds);
    }

    /// <summary>Shows an icon in all headers for a while, as another computer has changed the balances.</summary>
    public void ShowCloudUpdating(float duration)
    {
        foreach (var purse in Purse.All)
            purse.CloudSign.Active = true;
        CallLater(HideCloud, duration);
    }

    private static void HideCloud()
    {
        foreach (var purse in Purse.All)
            purse.CloudSign.Active = false;
    }

    /// <summary>Animates the sign in the header when a coin or token has landed there.</summary>
    public void Landed(bool coin) => Seen?.Bump(coin);

    /// <summary>Opens the panel at the coins.</summary>
    public void ShowCoins() => Show(false, "PuzzleFinishedPopup3");

    /// <summary>Opens the panel at the tokens.</summary>
    public void ShowTokens() => Show(true, "PuzzleFinishedPopup2");

    public void Clicked_Coins() => Pressed(false);

    public void Clicked_Tokens() => Pressed(true);

    public void Close()
    {
        if (!Opening.IsOpen)
            return;
        Sfx.Play("ButtonBack");
        Opening.Close();
        Backdrop.Close();
    }

    /// <summary>Leads to the suggestions, as solving these brings coins and prizes.</summary>
    public void Clicked_Suggestions()
    {
        Close();
        ScreenTransitions.instance?.GoHome(HUBMode.Challenges);
    }

    /// <summary>Uses the colour of the daily pages.</summary>
    public void ColorForDaily() => ground = Theme.DeepBlue;

    /// <summary>Uses the colour of the special issues.</summary>
    public void ColorForSpecials() => ground = Theme.DeepGreen;

    protected override void OnCreated()
    {
        Live.Value = this;
        GameSaveManager.PurseChanged.Listen(this, Show);
        GameSaveManager.FreeTokenComes.Listen(this, ShowFreeTokensTimer);
        Opening.CloseDone += Rest;
        foreach (var page in new[] { CoinsContent, TokensContent })
            page.CloseDone += () => page.Node.Active = false;
        Rest();
    }

    /// <summary>The balances in the topmost visible screen.</summary>
    private static Purse? Seen
    {
        get
        {
            for (var i = Purse.All.Count - 1; i >= 0; i--)
                if (IsSeen(Purse.All[i]))
                    return Purse.All[i];
            return null;
        }
    }

    private static bool IsSeen(Purse purse)
    {
        var middle = purse.Node.Centre;
        for (var node = purse.Node; node is not null; node = node.Parent)
            if (
                node.Get<Canvas>() is { Enabled: false }
                || node.Get<CanvasGroup>() is { Alpha: 0 }
                || node.Get<Mask>() is { Enabled: true } && !node.Rect.Contains(middle)
                // The screen slides away.
                || node.Get<Tween>() is { IsOpen: false, IsPlaying: true }
            )
                return false;
        return World.Shows(middle);
    }

    /// <summary>A closed panel opens at the page that was last open, whichever sign was clicked.</summary>
    private void Pressed(bool tokens)
    {
        if (Opening.IsPlaying)
            return;
        if (IsOpen ? tokens : showsTokens)
            ShowTokens();
        else
            ShowCoins();
    }

    private void Show(bool tokens, string sound)
    {
        if (Opening.IsPlaying || (Opening.IsOpen && tokens == showsTokens))
            return;
        Sfx.Play(sound);
        showsTokens = tokens;
        (CoinsTab.Chosen, TokensTab.Chosen) = (!tokens, tokens);
        Turn(CoinsContent, !tokens);
        Turn(TokensContent, tokens);
        if (!Opening.IsOpen)
            storePanel.StoreOpening();
        storePanel.Arrange();
        if (Opening.IsOpen)
            return;
        Sfx.Play("StoreButton");
        Band.Color = ground;
        Coins.ChangeValue(false, GameSaveManager.Coins);
        Tokens.ChangeValue(false, GameSaveManager.Tokens);
        Sheet.Active = Backdrop.Node.Active = true;
        Opening.Open();
        Backdrop.Open();
        Layers.Show(LayerKind.Panel, this, () => IsOpen, Close);
    }

    private void Turn(Tween page, bool isShown)
    {
        page.Node.Get<CanvasGroup>()!.BlocksHits = isShown;
        page.Node.Active |= isShown;
        if (!Opening.IsOpen)
        {
            page.Set(isShown);
            page.Node.Active = isShown;
        }
        else if (isShown)
            page.Open();
        else
            page.Close();
    }

    private void Rest()
    {
        Opening.Set(false);
        Backdrop.Set(false);
        Sheet.Active = Backdrop.Node.Active = false;
    }
}
