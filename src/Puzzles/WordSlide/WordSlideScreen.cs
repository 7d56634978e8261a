namespace Gridwise.Puzzles.WordSlide;

/// <summary>The screen of word slides.</summary>
public sealed class WordSlideScreen : GameScreen<PuzzleData_WordSlide>
{
    protected override PuzzleType Kind => PuzzleType.WordSlide;
}
