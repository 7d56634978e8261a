using Gridwise.Puzzles.Digits;

namespace Gridwise.Puzzles.Sudoku;

/// <summary>Plays Sudoku and Killer Sudoku: the digits of <see cref="DigitGame{TModel, TCell}"/>, and cages that tell whether they are right.</summary>
public sealed class SudokuGame : DigitGame<PuzzleData_Sudoku, SudokuCell_hand>
{
    /// <summary>Killer Sudoku has the prices of Sudoku.</summary>
    protected override PuzzleType PriceKind => PuzzleType.Sudoku;

    /// <summary>The size as it is reported: 0 for 4 cells a side, 1 for 6, 2 for 9.</summary>
    protected override int SubType => Model?.Width switch { 4 => 0, 6 => 1, _ => 2 };

    /// <summary>A digit that stands in the way swells, and an empty cell flashes red.</summary>
    protected override bool MayPen(int cell, int number)
    {
        if (Model!.CanPen(cell, number, out var placed)) return true;
        Cells[placed].PulsePen();
        if (!Cells[cell].IsPenned()) Cells[cell].PulseError();
        return false;
    }

    protected override void ShowCell(PuzzleData_Sudoku model, int cell)
    {
        base.ShowCell(model, cell);
        model.SetupKillerCage(cell, Cells[cell]);
    }

    protected override void ShowSums(PuzzleData_Sudoku model, bool animate)
    {
        foreach (var cage in model.ValidateCages())
            foreach (var cell in cage.Cells) Cells[cell].SetKillerCageColor(cage.Full, cage.Correct);
    }
}
