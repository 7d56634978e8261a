namespace Gridwise.Rules;

/// <summary>The difficulty that the player has chosen at the start of a puzzle. The numbers are stored in saves.</summary>
public enum PuzzleDifficulty
{
    NotSpecified = 0,
    Easy = 1,
    Medium = 2,
    Hard = 3,
    OldVersion_Unknown = 4,
}
