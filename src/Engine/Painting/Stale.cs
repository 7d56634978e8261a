namespace Gridwise.Engine;

/// <summary>What has to be looked at again about an object before it is painted.</summary>
[Flags]
internal enum Stale
{
    None = 0,
    /// <summary>Its own graphics.</summary>
    Look = 1,
    /// <summary>It and all below it, here and where it stood before.</summary>
    Whole = 2,
    /// <summary>Something further down.</summary>
    Below = 4,
    /// <summary>How far the things below it reach.</summary>
    Bounds = 8,
}
