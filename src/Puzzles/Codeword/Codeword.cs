namespace Gridwise.Puzzles.Codeword;

/// <summary>The screen of the codeword.</summary>
public sealed class Codeword : GameScreen<PuzzleData_Codeword>
{
    protected override PuzzleType Kind => PuzzleType.Codeword;
}
