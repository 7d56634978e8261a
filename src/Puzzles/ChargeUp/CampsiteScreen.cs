namespace Gridwise.Puzzles.ChargeUp;

/// <summary>The screen of cars and chargers.</summary>
public sealed class CampsiteScreen : GameScreen<PuzzleData_ChargeUp>
{
    protected override PuzzleType Kind => PuzzleType.ChargeUp;
}
