namespace Gridwise.Puzzles.Crossword;

/// <summary>A line of a clue list.</summary>
public readonly record struct CrosswordClue(string Number, string Text, bool IsSolved);
