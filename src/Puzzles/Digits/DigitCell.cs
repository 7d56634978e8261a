namespace Gridwise.Puzzles.Digits;

/// <summary>The content of a cell in a number puzzle, with the operations of the player. Given and solved cells ignore them.</summary>
public class DigitCell
{
    /// <summary>The digits and flags, in the format of <see cref="NumberCell"/>.</summary>
    public ushort Word { get; private set; }

    public int Solution { get; private set; }

    /// <summary>Whether the digits are pencil marks.</summary>
    public bool pencil => (Word & NumberCell.Pencil) != 0;

    public bool IsPrinted => (Word & NumberCell.Fixed) != 0;

    /// <summary>Whether the cell was given, or solved for coins.</summary>
    public bool IsFixed() => (Word & (NumberCell.Fixed | NumberCell.HumanFixed)) != 0;

    public bool IsEmpty => (Word & NumberCell.AnyDigit) == 0;

    /// <summary>The digit, or the lowest pencil mark; 0 for none.</summary>
    public int FirstNumber => IsEmpty ? 0 : int.TrailingZeroCount(Word) + 1;

    /// <summary>The only digit or the only pencil mark; 0 for none or several.</summary>
    public int GetNumber() => ushort.IsPow2((ushort)(Word & NumberCell.AnyDigit)) ? FirstNumber : 0;

    public bool IsPenned() => !IsFixed() && !pencil && !IsEmpty;

    public bool IsSinglePencil() => !IsFixed() && pencil && GetNumber() != 0;

    public bool Contains(int number) => (Word & NumberCell.Digit(number)) != 0;

    /// <summary>Loads the cell's content from the puzzle. If nothing has changed, a running animation continues.</summary>
    public void Load(ushort word, int solution)
    {
        Solution = solution;
        if ((word & (NumberCell.Fixed | NumberCell.HumanFixed)) != 0)
            word |= NumberCell.Digit(solution);
        if (word != Word)
            Change(word, false);
    }

    /// <summary>Writes a digit, or erases it if it is already there. True if it was written.</summary>
    public bool PenNumber(int value, bool animate)
    {
        if (IsFixed())
            return false;
        var written = Word != NumberCell.Digit(value);
        Change(written ? NumberCell.Digit(value) : 0, animate);
        return written;
    }

    public void RemovePen()
    {
        if (IsPenned())
            ClearNumber();
    }

    public void ConvertToPen()
    {
        if (IsSinglePencil())
            PenNumber(GetNumber(), true);
    }

    /// <summary>Adds or removes a pencil mark. A written digit becomes a pencil mark, too.</summary>
    public void PencilNumber(int value, bool animate) => Mark(NumberCell.Digit(value), animate);

    public void PencilNumbers(IEnumerable<int> pencilNumbers) =>
        Mark(pencilNumbers.Aggregate(0, static (digits, value) => digits | NumberCell.Digit(value)), true);

    public void ClearNumber()
    {
        if (!IsFixed() && !IsEmpty)
            Change(0, true);
    }

    /// <summary>Shows the solution permanently.</summary>
    public bool Solve()
    {
        if (IsFixed())
            return false;
        Change(NumberCell.HumanFixed | NumberCell.Digit(Solution), true);
        return true;
    }

    /// <summary>Called when the digits have changed, so that a view can show them, optionally with an animation.</summary>
    protected virtual void updateVisible(bool animate) { }

    private void Mark(int digits, bool animate)
    {
        if (IsFixed() || digits == 0)
            return;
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
