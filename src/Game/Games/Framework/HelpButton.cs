namespace Gridwise.Games.Framework;

/// <summary>A button below the board that helps for coins.</summary>
public sealed class HelpButton : Component
{
    /// <summary>The content setting that holds its price.</summary>
    public string CostKey { get; set; } = null!;

    /// <summary>What the ledger calls it.</summary>
    public Transactions.Helper Kind { get; set; }

    public string AnalyticsName { get; set; } = "";

    public Button Button { get; set; } = null!;

    /// <summary>Shows "-20", "Free" or the seconds a boost has left.</summary>
    public Text Price { get; set; } = null!;

    public void ShowPrice(string text) => Price.Value = text;

    public void SetUsable(bool usable) => Button.Interactable = usable;
}
