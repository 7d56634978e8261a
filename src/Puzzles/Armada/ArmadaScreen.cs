namespace Gridwise.Puzzles.Armada;

/// <summary>The screen of battleships.</summary>
public sealed class ArmadaScreen : GameScreen<PuzzleData_Armada>
{
    protected override PuzzleType Kind => PuzzleType.Armada;
}
