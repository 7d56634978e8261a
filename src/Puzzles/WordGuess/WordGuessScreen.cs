namespace Gridwise.Puzzles.WordGuess;

/// <summary>The screen of the word-guessing game.</summary>
public sealed class WordGuessScreen : GameScreen<PuzzleData_WordGuess>
{
    protected override PuzzleType Kind => PuzzleType.WordGuess;
}
