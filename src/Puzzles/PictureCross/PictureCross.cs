namespace Gridwise.Puzzles.PictureCross;

/// <summary>The screen of picture-cross, in one colour and in several.</summary>
public sealed class PictureCross : GameScreen<PuzzleData_PictureCross>
{
    protected override PuzzleType Kind => PuzzleType.PictureCross;
}
