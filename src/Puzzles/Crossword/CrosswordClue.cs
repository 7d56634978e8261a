namespace Gridwise.Puzzles.Crossword;

/// <summary>A clue in a miniature's list.</summary>
public readonly record struct CrosswordClue(string Number, string Text, bool IsSolved);
