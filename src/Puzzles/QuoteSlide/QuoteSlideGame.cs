using Gridwise.Puzzles.Slides;

namespace Gridwise.Puzzles.QuoteSlide;

/// <summary>Plays a quote slide. A grid that is full and doesn't read right says so.</summary>
public sealed class QuoteSlideGame : SlideGame<PuzzleData_QuoteSlide>
{
    /// <summary>Says that all squares are full, and that something is wrong; set by the scene.</summary>
    public Tween? notTheCorrectSolution { get; set; }

    protected override bool OneTapTakesOut => false;

    protected override bool TapsGoOn => true;

    public override string TitleOf(PuzzleData_QuoteSlide model) => model.Title;

    /// <summary>A second tap lets go of a square.</summary>
    public override void Clicked_Cell(int cell) => base.Clicked_Cell(IsChosen(cell) ? Nothing : cell);

    protected override void ShowBoard(PuzzleData_QuoteSlide model)
    {
        base.ShowBoard(model);
        notTheCorrectSolution?.Set(false);
    }

    protected override void ShowLetters(PuzzleData_QuoteSlide model, bool animate)
    {
        base.ShowLetters(model, animate);
        if (model.IsFull() && !model.Completed) notTheCorrectSolution?.Open();
        else notTheCorrectSolution?.Close();
    }
}
