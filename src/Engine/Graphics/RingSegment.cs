namespace Gridwise.Engine;

/// <summary>One arc of a ring.</summary>
/// <param name="Color">The colour, which is multiplied with the ring's.</param>
/// <param name="Share">The relative length. The segments share the full circle in proportion to it.</param>
/// <param name="Swell">The thickness relative to the ring's. The centre line stays the same.</param>
public readonly record struct RingSegment(Color Color, float Share = 1, float Swell = 1);
