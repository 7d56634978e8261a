using Gridwise.Puzzles.Digits;

namespace Gridwise.Puzzles.Sudoku;

/// <summary>The game of Sudoku and Killer Sudoku. In the latter, the colour of a cage shows whether it is right.</summary>
public sealed class SudokuGame : DigitGame<PuzzleData_Sudoku, SudokuCell_hand>
{
    /// <summary>Killer Sudoku has the same prices as Sudoku.</summary>
    protected override PuzzleType PriceKind => PuzzleType.Sudoku;

    /// <summary>The size as reported to analytics: 0 for 4 rows, 1 for 6, 2 for 9.</summary>
    protected override int SubType =>
        Model?.Width switch
        {
            4 => 0,
            6 => 1,
            _ => 2,
        };

    /// <summary>If the digit isn't possible, highlights the one that prevents it, and shows an error in the empty cell.</summary>
    protected override bool MayPen(int cell, int number)
    {
        if (Model!.CanPen(cell, number, out var placed))
            return true;
        Cells[placed].PulsePen();
        if (!Cells[cell].IsPenned())
            Cells[cell].PulseError();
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
        foreach (var cell in cage.Cells)
            Cells[cell].SetKillerCageColor(cage.Full, cage.Correct);
    }
}
