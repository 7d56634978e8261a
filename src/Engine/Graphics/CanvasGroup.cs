namespace Gridwise.Engine;

/// <summary>Fades a part of the tree, or blocks its input.</summary>
public sealed class CanvasGroup : Component
{
    private float alpha = 1;

    public float Alpha
    {
        get => alpha;
        set
        {
            if (alpha == value)
                return;
            alpha = value;
            Node?.Touch(NodeChange.Veil);
        }
    }

    /// <summary>Whether the controls below this object react.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether objects below this one receive pointer events. If not, the events go to whatever is behind.</summary>
    public bool BlocksHits { get; set; } = true;

    private protected override void OnSwitched() => Node?.Touch(NodeChange.Veil);
}
