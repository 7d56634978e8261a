namespace Gridwise.Engine;

/// <summary>An effect that was played, and when in the world's unscaled time.</summary>
public readonly record struct PlayedSound(string Name, float Volume, double Time);
