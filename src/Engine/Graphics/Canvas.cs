namespace Gridwise.Engine;

/// <summary>Marks a part of the tree that is drawn, or not, as a whole: switch the component off and all below it is neither seen nor touched, while it stays active.</summary>
public sealed class Canvas : Component
{
    /// <summary>While it slides, grows or fades the part is one picture that is not painted anew. Off for what changes all over as it moves.</summary>
    public bool Kept { get; set; } = true;

    private protected override void OnSwitched() => Node?.Touch(NodeChange.Veil);
}
