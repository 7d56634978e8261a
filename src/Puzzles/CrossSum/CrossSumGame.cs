using Gridwise.Puzzles.Digits;

namespace Gridwise.Puzzles.CrossSum;

/// <summary>The game of cross sums. Each digit is used once, and the colour of a total shows whether its line is right.</summary>
public sealed class CrossSumGame : DigitGame<PuzzleData_CrossSum, DigitSquare>
{
    protected override float SelectionStays => 0;

    protected override bool HoldsPrinted => true;

    protected override bool PassesPrinted => true;

    protected override string CountOf(int digit) => "";

    protected override bool IsUsedUp(int digit) => Model!.GetNumberUsed(digit) > 0;

    /// <summary>Overridden to keep the selection when the menu opens.</summary>
    public override void MorePanelAppearing() { }

    public override void RedoUndoDone()
    {
        // The totals change their colours gradually here, and not only after an entry.
        if (Model is { } model)
            ShowSums(model, true);
        base.RedoUndoDone();
    }

    protected override void ShowSums(PuzzleData_CrossSum model, bool animate) => ((CrossSumBoard)Board).ShowTotals(model, animate);
}
