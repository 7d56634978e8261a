namespace Gridwise.Puzzles.PictureCross;

/// <summary>The screen of picture cross, with one or several colours.</summary>
public sealed class PictureCross : GameScreen<PuzzleData_PictureCross>
{
    protected override PuzzleType Kind => PuzzleType.PictureCross;
}
