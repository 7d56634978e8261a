namespace Gridwise.Bench;

/// <summary>Something the player or the press would feel if it grew slow.</summary>
/// <param name="Name">What it is called on the command line.</param>
/// <param name="Limit">How long it may take.</param>
/// <param name="Run">Does it once.</param>
public sealed record Benchmark(string Name, TimeSpan Limit, Action Run);
