namespace Gridwise.Wallet;

/// <summary>A button for something that pays coins or tokens.</summary>
public sealed class StoreItem : Component
{
    public const float AmountSize = 44;

    public required Button Button { get; init; }
    public required Text Title { get; init; }
    public required Text Amount { get; init; }

    /// <summary>The icon of what it pays.</summary>
    public required Node Currency { get; init; }

    public bool IsOffered => Node.Active;

    /// <summary>Sets the amount; 0 hides the button.</summary>
    public void Configure(int amount)
    {
        Node.Active = amount > 0;
        Switch(amount);
    }

    /// <summary>Sets the amount; with 0, the button is off and says so, but keeps its place.</summary>
    public void Switch(int amount)
    {
        Button.Interactable = Currency.Active = amount > 0;
        (Amount.Value, Amount.Size) = amount > 0 ? ($"+{Numbers.Grouped(amount)}", AmountSize) : (StringTable.Get("button_na"), AmountSize - 10);
    }
}
