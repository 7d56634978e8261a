namespace Gridwise.Wallet;

/// <summary>A button for something that pays coins or tokens. It is hidden while there is nothing to get.</summary>
public sealed class StoreItem : Component
{
    // Set by the scene.
    public Button Button { get; set; } = null!;
    public Text Title { get; set; } = null!;
    public Text Amount { get; set; } = null!;

    public bool IsOffered => Node.Active;

    /// <summary>Sets the amount; 0 hides the button.</summary>
    public void Configure(int amount)
    {
        Node.Active = amount > 0;
        Amount.Value = $"+{Numbers.Grouped(amount)}";
    }
}
