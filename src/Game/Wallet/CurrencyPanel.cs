namespace Gridwise.Wallet;

/// <summary>The purse on screen: coins, tokens and the wait for the next free token.</summary>
public sealed partial class CurrencyPanel : Component
{
    private static readonly WorldLocal<CurrencyPanel?> Live = new();

    public static CurrencyPanel? instance => Live.Value is { Destroyed: false } live ? live : null;

    public bool IsOpen => false;

    public void Close() { }

    public void UpdateCoins(int coins, bool animate) { }

    public void UpdateTokens(int tokens, bool animate) { }

    public void UpdateCurrency(int coins, int tokens, bool animate) { }

    /// <summary>Opens the wallet at the coins.</summary>
    public void ShowCoins() { }

    /// <summary>Opens the wallet at the tokens.</summary>
    public void ShowTokens() { }

    /// <summary>Takes the colour of the dated pages.</summary>
    public void ColorForDaily(bool animate) { }

    /// <summary>Takes the colour of the special issues.</summary>
    public void ColorForSpecials(bool animate) { }

    public void ShowFreeTokensTimer(int seconds) { }
}
