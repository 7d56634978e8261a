namespace Gridwise.Engine;

/// <summary>A point on a curve, with the slopes before and after it.</summary>
public readonly record struct CurveKey(float Time, float Value, float SlopeIn = 0, float SlopeOut = 0);
