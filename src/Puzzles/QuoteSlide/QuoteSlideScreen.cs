namespace Gridwise.Puzzles.QuoteSlide;

/// <summary>The screen of quote slides.</summary>
public sealed class QuoteSlideScreen : GameScreen<PuzzleData_QuoteSlide>
{
    protected override PuzzleType Kind => PuzzleType.QuoteSlide;
}
