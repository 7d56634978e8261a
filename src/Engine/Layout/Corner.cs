namespace Gridwise.Engine;

/// <summary>A corner of a group, to begin from.</summary>
public enum Corner
{
    UpperLeft,
    UpperRight,
    LowerLeft,
    LowerRight,
}
