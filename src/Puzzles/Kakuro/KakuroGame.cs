/*
 * Adapts the general digit game to Kakuro through overrides, and passes requests to show the sums
 * on to the board, which must be a KakuroBoard.
 */
using Gridwise.Puzzles.Digits;
using Gridwise.Rules.Kakuro;

namespace Gridwise.Puzzles.Kakuro;

/// <summary>The game of Kakuro. The colour of a clue shows whether its run is right.</summary>
public sealed class KakuroGame : DigitGame<PuzzleData_Kakuro, DigitSquare>
{
    protected override float SelectionStays => 0;

    protected override float CompletionDelay => 0.5f;

    protected override bool LightsEqualDigits => false;

    protected override bool SoundsCleared => true;

    protected override string CountOf(int digit) => "";

    protected override bool IsUsedUp(int digit) => false;

    protected override bool CanStandOn(int cell) => Model!.Shape.Types[cell] == CellType.Value;

    /// <summary>
    /// Delays grow with the position: of 100 cells, the first waits 0.105 and the last 0.6.
    /// </summary>
    protected override float ErrorDelay(int place, int count) => 0.1f + 0.5f * (place + 1) / count;

    protected override void ShowSums(PuzzleData_Kakuro model, bool animate) => ((KakuroBoard)Board).ShowClues(model, animate);
}
