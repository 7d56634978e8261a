namespace Gridwise.Puzzles.PicturePath;

/// <summary>The screen of picture path.</summary>
public sealed class PicturePathScreen : GameScreen<PuzzleData_PicturePath>
{
    protected override PuzzleType Kind => PuzzleType.PicturePath;
}
