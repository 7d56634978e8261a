namespace Gridwise.Puzzles.Letters;

/// <summary>Where a visible letter comes from: the player wrote it, a difficulty or a helper revealed it, or it is given.</summary>
public enum LetterForm
{
    Written,
    Revealed,
    Printed,
}
