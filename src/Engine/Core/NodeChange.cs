namespace Gridwise.Engine;

/// <summary>The kinds of change of an object.</summary>
public enum NodeChange
{
    /// <summary>Its look has changed within its rectangle.</summary>
    Look,

    /// <summary>Its look and that of all below it has changed, for example by fading or clipping.</summary>
    Veil,

    /// <summary>It was moved, rotated or resized.</summary>
    Place,

    /// <summary>It was shown, hidden or added to the tree.</summary>
    Shown,

    /// <summary>Its position among its siblings has changed.</summary>
    Order,

    /// <summary>It is about to be removed from the tree.</summary>
    Gone,
}
