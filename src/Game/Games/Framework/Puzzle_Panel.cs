namespace Gridwise.Games.Framework;

/// <summary>A puzzle tile on the daily page.</summary>
public sealed class Puzzle_Panel : Component
{
    /// <summary>What kind of page a puzzle was started from.</summary>
    public enum PuzType
    {
        Unknown = 0,
        Todays = 1,
        PreviousDays = 2,
        Special = 3,
    }
}
