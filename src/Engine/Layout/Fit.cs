namespace Gridwise.Engine;

/// <summary>Which of its content's wishes an object takes as its size.</summary>
public enum Fit
{
    /// <summary>The size is left alone.</summary>
    None,
    Minimum,
    Preferred,
}
