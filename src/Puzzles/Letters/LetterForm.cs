namespace Gridwise.Puzzles.Letters;

/// <summary>Whose letter stands in a cell: the player's, one that a difficulty or a helper gave away, or one that the puzzle prints.</summary>
public enum LetterForm
{
    Written,
    Revealed,
    Printed,
}
