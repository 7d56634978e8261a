using Gridwise.Puzzles.Digits;

namespace Gridwise.Puzzles.Futoshiki;

public sealed class FutoshikiGame : DigitGame<PuzzleData_Futoshiki, FutoshikiCell_hand>
{
    protected override bool HoldsPrinted => true;

    protected override bool SoundsCleared => true;

    protected override bool CanSolve(FutoshikiCell_hand cell) => !cell.IsFixed() && !cell.IsPenned();

    protected override void ShowCell(PuzzleData_Futoshiki model, int cell)
    {
        base.ShowCell(model, cell);
        Cells[cell].Signs = model.GetMathSymbols(cell);
    }
}
