namespace Gridwise.Rules.WordGuess;

/// <summary>What the guesses have shown about a letter. The numbers are stored in saves.</summary>
public enum GuessMark : byte
{
    Untried = 0,
    Absent = 1,
    Elsewhere = 2,
    Right = 3,
}
