namespace Gridwise.Engine;

/// <summary>The alignment of things in a rectangle, in reading order.</summary>
public enum Align
{
    UpperLeft,
    UpperCentre,
    UpperRight,
    MiddleLeft,
    MiddleCentre,
    MiddleRight,
    LowerLeft,
    LowerCentre,
    LowerRight,
}
