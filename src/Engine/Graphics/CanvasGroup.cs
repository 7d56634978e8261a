namespace Gridwise.Engine;

/// <summary>Fades, or closes to input, a whole part of the tree.</summary>
public sealed class CanvasGroup : Component
{
    private float alpha = 1;

    public float Alpha
    {
        get => alpha;
        set
        {
            if (alpha == value) return;
            alpha = value;
            Node?.Touch(NodeChange.Veil);
        }
    }

    /// <summary>Whether controls below react.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether pointers touch what is below; if not, they reach what lies behind.</summary>
    public bool BlocksHits { get; set; } = true;

    private protected override void OnSwitched() => Node?.Touch(NodeChange.Veil);
}
