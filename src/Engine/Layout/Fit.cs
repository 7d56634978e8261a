namespace Gridwise.Engine;

/// <summary>How an object's size follows its content.</summary>
public enum Fit
{
    /// <summary>The size doesn't change.</summary>
    None,
    Minimum,
    Preferred,
}
