namespace Gridwise.Games.Sudoku;

/// <summary>What one cell of a number puzzle holds while it is played. It stands between the model's words and the cell on screen.</summary>
public class SudokuCell
{
    /// <summary>Whose digit it is: the player's, a printed one, or one that was solved for coins.</summary>
    public const ushort Players = 0, Printed = 1, Solved = 2;

    /// <summary>The digits: one that is written, or the pencil marks in the order they were made.</summary>
    public List<int> numbers { get; } = [];

    public ushort fixedCell { get; private set; }

    /// <summary>The digits are pencil marks.</summary>
    public bool pencil { get; private set; }

    /// <summary>Changed by the player since it was last loaded.</summary>
    public bool dirty { get; private set; }

    public int Solution { get; set; }

    // Loading, by the models

    public virtual void Clear()
    {
        Load(Players);
        numbers.Clear();
    }

    public void SetFixed(int number) => Load(Printed, number);

    public void SetHumanFixed(int number) => Load(Solved, number);

    public void AddNumber(int number, bool pencil)
    {
        if (pencil) PencilNumber(number, false);
        else PenNumber(number, false);
    }

    public void clearDirty() => dirty = false;

    public bool IsFixed() => fixedCell != Players;

    public bool IsHumanSolved() => fixedCell == Solved;

    /// <summary>The only digit, be it a pencil mark; 0 for none or several.</summary>
    public int GetNumber() => numbers.Count == 1 ? numbers[0] : 0;

    public bool IsPenned() => !IsFixed() && !pencil && GetNumber() != 0;

    public bool IsWrong() => IsPenned() && GetNumber() != Solution;

    public bool IsSinglePencil() => !IsFixed() && pencil && numbers.Count == 1;

    public bool Contains(int number) => numbers.Contains(number);

    // What the player does; printed and solved cells take none of it.

    /// <summary>Writes a digit, or wipes it out when it stands there already; true when it was written.</summary>
    public bool PenNumber(int value, bool animate)
    {
        if (IsFixed()) return false;
        var written = pencil || !numbers.Contains(value);
        numbers.Clear();
        if (written) numbers.Add(value);
        pencil = false;
        Change(animate);
        return written;
    }

    public void RemovePen()
    {
        if (IsPenned()) PenNumber(GetNumber(), true);
    }

    public void ConvertToPen()
    {
        if (IsSinglePencil()) PenNumber(GetNumber(), true);
    }

    /// <summary>Makes or wipes a pencil mark. A written digit becomes a mark itself.</summary>
    public void PencilNumber(int value, bool animate)
    {
        if (IsFixed()) return;
        Mark(value);
        Change(animate);
    }

    public void PencilNumbers(IReadOnlyCollection<int> pencilNumbers)
    {
        if (IsFixed() || pencilNumbers.Count == 0) return;
        foreach (var value in pencilNumbers) Mark(value);
        Change(true);
    }

    /// <summary>Takes a mark away that has become impossible. A cell that loses its last one still counts as pencilled.</summary>
    public void RemovePencilNumber(int value)
    {
        if (pencil && RemoveNumber(value)) Change(false);
    }

    public bool RemoveNumber(int value)
    {
        if (!numbers.Remove(value)) return false;
        dirty = true;
        return true;
    }

    public void ClearNumber()
    {
        if (IsFixed() || numbers.Count == 0) return;
        numbers.Clear();
        pencil = false;
        Change(true);
    }

    /// <summary>Shows the solution for good.</summary>
    public bool Solve()
    {
        if (IsFixed()) return false;
        Load(Solved, Solution);
        dirty = true;
        updateVisible(true);
        return true;
    }

    /// <summary>The cell has other digits now: a view shows them, softly or at once.</summary>
    public virtual void updateVisible(bool animate) { }

    private void Mark(int value)
    {
        if (!numbers.Contains(value)) numbers.Add(value);
        else if (pencil) numbers.Remove(value);
        pencil = numbers.Count > 0;
    }

    private void Change(bool animate)
    {
        dirty = true;
        updateVisible(animate);
    }

    private void Load(ushort kind, int number = 0)
    {
        fixedCell = kind;
        pencil = dirty = false;
        if (number == 0) return;
        numbers.Clear();
        numbers.Add(number);
    }
}
