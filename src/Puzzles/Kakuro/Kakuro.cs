namespace Gridwise.Puzzles.Kakuro;

/// <summary>The screen of Kakuro.</summary>
public sealed class Kakuro : GameScreen<PuzzleData_Kakuro>
{
    protected override PuzzleType Kind => PuzzleType.Kakuro;
}
