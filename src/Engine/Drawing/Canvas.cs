namespace Gridwise.Engine;

/// <summary>Marks a part of the tree that is drawn, or not, as a whole: switch the component off and all below it is neither seen nor touched, while it stays active.</summary>
public sealed class Canvas : Component
{
    /// <summary>Keeps the part as one picture that can slide or fade without being painted anew.</summary>
    public bool Kept { get; set; }

    private protected override void OnSwitched() => Node?.Touch(NodeChange.Veil);
}
