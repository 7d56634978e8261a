using Gridwise.Puzzles.Slides;

namespace Gridwise.Puzzles.QuoteSlide;

/// <summary>The game of quote slides. If the grid is full but wrong, it shows a notice.</summary>
public sealed class QuoteSlideGame : SlideGame<PuzzleData_QuoteSlide>
{
    /// <summary>The notice that the grid is full, but something is wrong; set by the scene.</summary>
    public Tween? notTheCorrectSolution { get; set; }

    protected override bool OneTapTakesOut => false;

    protected override bool TapsGoOn => true;

    protected override float OfferStep => LightStep;

    public override string TitleOf(PuzzleData_QuoteSlide model) => model.Title;

    /// <summary>Selects a cell. A second tap clears the selection.</summary>
    public override void Clicked_Cell(int cell) => base.Clicked_Cell(IsChosenByHand(cell) ? Nothing : cell);

    protected override void ShowBoard(PuzzleData_QuoteSlide model)
    {
        base.ShowBoard(model);
        notTheCorrectSolution?.Set(false);
    }

    protected override void ShowLetters(PuzzleData_QuoteSlide model, bool animate)
    {
        base.ShowLetters(model, animate);
        StopTimer(TellWrong);
        if (!model.IsFull() || model.Completed)
            notTheCorrectSolution?.Close();
        else if (animate)
            CallLater(TellWrong, SlidingLetter.FlightTime);
        else
            TellWrong();
    }

    private void TellWrong() => notTheCorrectSolution?.Open();
}
