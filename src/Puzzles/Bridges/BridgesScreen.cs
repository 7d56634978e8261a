namespace Gridwise.Puzzles.Bridges;

/// <summary>The screen of bridges.</summary>
public sealed class BridgesScreen : GameScreen<PuzzleData_Bridges>
{
    protected override PuzzleType Kind => PuzzleType.Bridges;
}
