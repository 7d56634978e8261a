namespace Gridwise.Rules;

/// <summary>How much help the player asked for at the start of a puzzle. The numbers stand in saves.</summary>
public enum PuzzleDifficulty
{
    NotSpecified = 0,
    Easy = 1,
    Medium = 2,
    Hard = 3,
    OldVersion_Unknown = 4,
}
