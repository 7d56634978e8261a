namespace Gridwise.Press.Kinds;

/// <summary>What a puzzle asks of the player; a page mixes the families.</summary>
public enum PuzzleFamily
{
    Logic,
    Picture,
    Word,
}
