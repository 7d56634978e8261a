namespace Gridwise.Engine;

/// <summary>Marks a part of the tree that is shown or hidden as a whole.
/// While this component is disabled, everything below is neither drawn nor receives input, but stays active.</summary>
public sealed class Canvas : Component
{
    /// <summary>Whether the part is painted into a cached picture while it moves, scales or fades.
    /// Turn it off for parts whose content changes a lot during the movement.</summary>
    public bool Kept { get; set; } = true;

    private protected override void OnSwitched() => Node?.Touch(NodeChange.Veil);
}
