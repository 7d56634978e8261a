namespace Gridwise.Puzzles.PictureSweep;

/// <summary>The screen of picture sweep.</summary>
public sealed class PictureSweep : GameScreen<PuzzleData_PictureSweep>
{
    protected override PuzzleType Kind => PuzzleType.PictureSweep;
}
