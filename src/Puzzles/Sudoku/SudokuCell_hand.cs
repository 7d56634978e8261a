using Gridwise.Puzzles.Digits;

namespace Gridwise.Puzzles.Sudoku;

/// <summary>A cell of Sudoku, with its part of the cage outline in Killer Sudoku.</summary>
public sealed class SudokuCell_hand : DigitSquare
{
    public static readonly Color cage_incomplete = Color.Bytes(0, 136, 204);
    public static readonly Color cage_correct = Color.Bytes(85, 165, 28);
    public static readonly Color cage_wrong = Color.Bytes(255, 0, 0);

    /// <summary>The outline picture; -1 without a cage.</summary>
    public int CageStyle { get; private set; } = -1;

    public int CageRotation { get; private set; }

    /// <summary>The cage's sum if it is shown in this cell, otherwise empty.</summary>
    public string CageNumber { get; private set; } = "";

    public Color CageColor { get; private set; } = cage_incomplete;

    /// <summary>The thickness of the outline. It is larger if the sum is wrong, as many people can't tell red from green.</summary>
    public float CageLine => CageColor == cage_wrong ? 8 : 4;

    public void HideKillerCage() => (CageStyle, CageNumber) = (-1, "");

    public void SetKillerCage(int style, int rotation, int total)
    {
        (CageStyle, CageRotation) = (style, rotation);
        CageNumber = total == 0 ? "" : Numbers.Text(total);
        SetKillerCageColor(false, false);
    }

    public void SetKillerCageColor(bool full, bool correct) =>
        CageColor =
            !full ? cage_incomplete
            : correct ? cage_correct
            : cage_wrong;
}
