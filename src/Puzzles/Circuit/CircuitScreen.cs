namespace Gridwise.Puzzles.Circuit;

/// <summary>The screen of circuits.</summary>
public sealed class CircuitScreen : GameScreen<PuzzleData_Circuit>
{
    protected override PuzzleType Kind => PuzzleType.Circuit;
}
