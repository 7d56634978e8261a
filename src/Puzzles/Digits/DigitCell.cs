namespace Gridwise.Puzzles.Digits;

/// <summary>What one cell of a number puzzle holds while it is played, and what the player can do to it. Printed and solved cells take none of that.</summary>
public class DigitCell
{
    /// <summary>The digits and flags of <see cref="NumberCell"/>, as the model keeps them.</summary>
    public ushort Word { get; private set; }

    public int Solution { get; private set; }

    /// <summary>The digits are pencil marks.</summary>
    public bool pencil => (Word & NumberCell.Pencil) != 0;

    public bool IsPrinted => (Word & NumberCell.Fixed) != 0;

    /// <summary>Printed, or solved for coins.</summary>
    public bool IsFixed() => (Word & (NumberCell.Fixed | NumberCell.HumanFixed)) != 0;

    public bool IsEmpty => (Word & NumberCell.AnyDigit) == 0;

    /// <summary>The digit that is written, or the lowest pencil mark; 0 for none.</summary>
    public int FirstNumber => IsEmpty ? 0 : int.TrailingZeroCount(Word) + 1;

    /// <summary>The only digit, be it a pencil mark; 0 for none or several.</summary>
    public int GetNumber() => ushort.IsPow2((ushort)(Word & NumberCell.AnyDigit)) ? FirstNumber : 0;

    public bool IsPenned() => !IsFixed() && !pencil && !IsEmpty;

    public bool IsSinglePencil() => !IsFixed() && pencil && GetNumber() != 0;

    public bool Contains(int number) => (Word & NumberCell.Digit(number)) != 0;

    /// <summary>Takes over what the model has; what stays the same goes on moving.</summary>
    public void Load(ushort word, int solution)
    {
        Solution = solution;
        if ((word & (NumberCell.Fixed | NumberCell.HumanFixed)) != 0) word |= NumberCell.Digit(solution);
        if (word != Word) Change(word, false);
    }

    /// <summary>Writes a digit, or wipes it out when it stands there already; true when it was written.</summary>
    public bool PenNumber(int value, bool animate)
    {
        if (IsFixed()) return false;
        var written = Word != NumberCell.Digit(value);
        Change(written ? NumberCell.Digit(value) : 0, animate);
        return written;
    }

    public void RemovePen()
    {
        if (IsPenned()) ClearNumber();
    }

    public void ConvertToPen()
    {
        if (IsSinglePencil()) PenNumber(GetNumber(), true);
    }

    /// <summary>Makes or wipes a pencil mark. A written digit becomes a mark itself.</summary>
    public void PencilNumber(int value, bool animate) => Mark(NumberCell.Digit(value), animate);

    public void PencilNumbers(IEnumerable<int> pencilNumbers) => Mark(pencilNumbers.Aggregate(0, static (digits, value) => digits | NumberCell.Digit(value)), true);

    public void ClearNumber()
    {
        if (!IsFixed() && !IsEmpty) Change(0, true);
    }

    /// <summary>Shows the solution for good.</summary>
    public bool Solve()
    {
        if (IsFixed()) return false;
        Change(NumberCell.HumanFixed | NumberCell.Digit(Solution), true);
        return true;
    }

    /// <summary>The cell has other digits now: a view shows them, softly or at once.</summary>
    protected virtual void updateVisible(bool animate) { }

    private void Mark(int digits, bool animate)
    {
        if (IsFixed() || digits == 0) return;
        var present = Word & NumberCell.AnyDigit;
        var marks = pencil ? present ^ digits : present | digits;
        Change(marks == 0 ? 0 : NumberCell.Pencil | marks, animate);
    }

    private void Change(int word, bool animate)
    {
        Word = (ushort)word;
        updateVisible(animate);
    }
}
