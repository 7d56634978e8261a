namespace Gridwise.Engine;

/// <summary>The corner in which a grid starts.</summary>
public enum Corner
{
    UpperLeft,
    UpperRight,
    LowerLeft,
    LowerRight,
}
