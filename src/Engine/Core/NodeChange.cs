namespace Gridwise.Engine;

/// <summary>What is different about an object.</summary>
public enum NodeChange
{
    /// <summary>It looks different within its rectangle.</summary>
    Look,
    /// <summary>It and all below it look different, as when they fade or are cut off elsewhere.</summary>
    Veil,
    /// <summary>It moved, turned or changed its size.</summary>
    Place,
    /// <summary>It was shown or hidden, or came into the tree.</summary>
    Shown,
    /// <summary>It stands elsewhere among its siblings.</summary>
    Order,
    /// <summary>It is about to leave its place in the tree.</summary>
    Gone,
}
