namespace Gridwise.Puzzles.Futoshiki;

/// <summary>The screen of Futoshiki.</summary>
public sealed class Futoshiki : GameScreen<PuzzleData_Futoshiki>
{
    protected override PuzzleType Kind => PuzzleType.Futoshiki;
}
