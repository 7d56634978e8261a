namespace Gridwise.Engine;

public enum Fit
{
    /// <summary>The size is left alone.</summary>
    None,
    Minimum,
    Preferred,
}
