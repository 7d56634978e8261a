namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>The screen of noughts and crosses.</summary>
public sealed class NoughtXScreen : GameScreen<PuzzleData_NoughtX>
{
    protected override PuzzleType Kind => PuzzleType.NoughtsCrosses;

    protected override string RecordedName => "OsANDXs";
}
