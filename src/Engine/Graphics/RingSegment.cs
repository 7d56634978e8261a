namespace Gridwise.Engine;

/// <summary>One arc of a ring.</summary>
/// <param name="Color">Its colour, multiplied with the ring's.</param>
/// <param name="Share">Its part of the turn, weighed against the others.</param>
/// <param name="Swell">Its thickness as a multiple of the ring's, about the same middle line.</param>
public readonly record struct RingSegment(Color Color, float Share = 1, float Swell = 1);
