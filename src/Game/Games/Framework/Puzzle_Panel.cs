namespace Gridwise.Games.Framework;

/// <summary>A puzzle tile on the daily page.</summary>
public sealed class Puzzle_Panel : Component;
