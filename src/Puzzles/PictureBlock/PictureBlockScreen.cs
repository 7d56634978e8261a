namespace Gridwise.Puzzles.PictureBlock;

/// <summary>The screen of picture block.</summary>
public sealed class PictureBlockScreen : GameScreen<PuzzleData_PictureBlock>
{
    protected override PuzzleType Kind => PuzzleType.PictureBlock;
}
