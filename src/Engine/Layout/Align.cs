namespace Gridwise.Engine;

/// <summary>The side, corner or middle that things keep to, in reading order.</summary>
public enum Align
{
    UpperLeft, UpperCentre, UpperRight,
    MiddleLeft, MiddleCentre, MiddleRight,
    LowerLeft, LowerCentre, LowerRight,
}
