namespace Gridwise.Engine;

/// <summary>A point of a curve, with its slopes on both sides.</summary>
public readonly record struct CurveKey(float Time, float Value, float SlopeIn = 0, float SlopeOut = 0);
