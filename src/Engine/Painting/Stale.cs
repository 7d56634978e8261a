namespace Gridwise.Engine;

/// <summary>Which data of an object's <see cref="PaintedState"/> has to be updated before painting.</summary>
[Flags]
internal enum Stale
{
    None = 0,

    /// <summary>Its own graphics.</summary>
    Look = 1,

    /// <summary>The object and everything below it, at its old and new place.</summary>
    Whole = 2,

    /// <summary>Some object further down.</summary>
    Below = 4,

    /// <summary>The area covered by the objects below.</summary>
    Bounds = 8,
}
