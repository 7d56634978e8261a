namespace Gridwise.Wallet;

/// <summary>A button for something that pays. It is there only while it does.</summary>
public sealed class StoreItem : Component
{
    // Set by the scene.
    public Button Button { get; set; } = null!;
    public Text Title { get; set; } = null!;
    public Text Amount { get; set; } = null!;

    public bool IsOffered => Node.Active;

    /// <summary>Offers this much; 0 takes the button away.</summary>
    public void Configure(int amount)
    {
        Node.Active = amount > 0;
        Amount.Value = $"+{Numbers.Text(amount)}";
    }
}
