namespace Gridwise.Rules.WordGuess;

/// <summary>What a guess has told of a letter. The numbers stand in saves.</summary>
public enum GuessMark : byte
{
    Untried = 0,
    Absent = 1,
    Elsewhere = 2,
    Right = 3,
}
