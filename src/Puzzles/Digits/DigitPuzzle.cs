using System.Runtime.InteropServices;

namespace Gridwise.Puzzles.Digits;

/// <summary>The base class of puzzles with digits. It stores the solution and the player's entries.
/// Derived classes add the rules, the given cells and the format of saves.</summary>
public abstract class DigitPuzzle : PuzzleData
{
    /// <summary>How many cells show each digit.</summary>
    private readonly int[] numberCount = new int[10];

    /// <summary>The solution of every cell; 0 if it has no digit.</summary>
    protected byte[] completedGrid { get; private set; } = [];

    /// <summary>The player's entry in every cell, in the format of <see cref="NumberCell"/>.</summary>
    protected ushort[] playerGrid { get; private set; } = [];

    public virtual int LargestDigit => 9;

    /// <summary>Removes the pencil marks that a new digit rules out.</summary>
    public abstract void UpdatePencils(int cell, int penNumber);

    /// <summary>Fills all open cells with the pencil marks that are possible.</summary>
    public abstract void computeAllPencilNumbers();

    /// <summary>The digits that are ruled out in a cell by those around it, using only simple rules.</summary>
    public abstract IEnumerable<int> GetGroupNumbers(int cell);

    /// <summary>Resets the player's entries to the given cells.</summary>
    protected virtual void buildGrid() => Array.Clear(playerGrid);

    /// <summary>Fills in the cells that the chosen difficulty reveals.</summary>
    protected abstract void revealCells();

    // Queries of the game

    /// <summary>The visible digit of a cell; 0 for none.</summary>
    public int Shown(int cell) => NumberCell.Shown(playerGrid[cell], completedGrid[cell]);

    public int getCellNumber(int y, int x) => Shown(y * width + x);

    public List<int> getCellPencils(int y, int x) => Pencils(y * width + x);

    public int GetSolutionValue(int y, int x) => completedGrid[y * width + x];

    /// <summary>How many cells show a digit.</summary>
    public int GetNumberUsed(int digit) => numberCount[digit];

    /// <summary>Whether the player has written a wrong digit.</summary>
    public bool IsWrong(int cell) => Shown(cell) is var shown and > 0 && shown != completedGrid[cell];

    /// <summary>Whether a cell has neither a digit nor pencil marks.</summary>
    public bool canAddPencils()
    {
        for (var cell = 0; cell < playerGrid.Length; cell++)
            if (IsPlayers(cell) && (playerGrid[cell] & NumberCell.AnyDigit) == 0)
                return true;
        return false;
    }

    /// <summary>Counts the digits again, and checks whether the puzzle is solved.</summary>
    public void computeNumbersUsed()
    {
        Array.Clear(numberCount);
        var solved = true;
        for (var cell = 0; cell < playerGrid.Length; cell++)
        {
            var shown = Shown(cell);
            numberCount[shown]++;
            solved &= shown == completedGrid[cell];
        }
        Completed = solved;
    }

    // Data exchange with the visible cells

    public void SetupCell(int cell, DigitCell shown) => shown.Load(playerGrid[cell], completedGrid[cell]);

    /// <summary>Stores the player's changes in a cell.</summary>
    public void StoreCell(int cell, DigitCell shown)
    {
        if (shown.IsPrinted || playerGrid[cell] == shown.Word)
            return;
        playerGrid[cell] = shown.Word;
        ComputeBlank();
        needsSaving = true;
    }

    // Start, difficulty and undo

    protected override void Clear() => buildGrid();

    protected override void PrepareDifficulty()
    {
        if (Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium)
            PrepareReveal(revealCells);
    }

    /// <summary>Restores the player's entries. Digits that were paid for are locked, so they become right if the publisher has corrected the puzzle
    /// since.</summary>
    public override void restoreSave(byte[]? bytes)
    {
        base.restoreSave(bytes);
        for (var cell = 0; cell < playerGrid.Length; cell++)
            if ((playerGrid[cell] & NumberCell.HumanFixed) != 0)
                playerGrid[cell] = (ushort)(NumberCell.HumanFixed | NumberCell.Digit(completedGrid[cell]));
    }

    public override bool IsBlank() => !Array.Exists(playerGrid, static word => word != 0 && (word & NumberCell.Fixed) == 0);

    protected override byte[] Snapshot() => MemoryMarshal.AsBytes<ushort>(playerGrid).ToArray();

    protected override void RestoreSnapshot(byte[]? snapshot)
    {
        MemoryMarshal.Cast<byte, ushort>(snapshot).CopyTo(playerGrid);
        ComputeBlank();
        DifficultyRevealAvailable = false;
    }

    /// <summary>Keeps digits that were paid for, and clears the pencil marks that they rule out. Revealed pencil marks can be undone.</summary>
    protected override byte[] WithHelp(byte[] step, byte[] before, byte[] now)
    {
        var old = MemoryMarshal.Cast<byte, ushort>(before);
        var current = playerGrid;
        playerGrid = MemoryMarshal.Cast<byte, ushort>(step).ToArray();
        for (var cell = 0; cell < current.Length; cell++)
        {
            if ((current[cell] & ~old[cell] & NumberCell.HumanFixed) == 0)
                continue;
            playerGrid[cell] = current[cell];
            UpdatePencils(cell, completedGrid[cell]);
        }
        var held = Snapshot();
        playerGrid = current;
        return held;
    }

    public override void ForceCompleted()
    {
        for (var cell = 0; cell < playerGrid.Length; cell++)
            if (IsPlayers(cell) && (playerGrid[cell] & NumberCell.HumanFixed) == 0)
                playerGrid[cell] = NumberCell.Digit(completedGrid[cell]);
        AddUndo(false);
        Blank = false;
        needsSaving = true;
        Completed = true;
    }

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        int open = 0;
        int filled = 0;
        int wrong = 0;
        for (var cell = 0; cell < playerGrid.Length; cell++)
        {
            if (!CountsForAnalytics(cell))
                continue;
            open++;
            if (IsFilled(cell))
                filled++;
            if (IsWrong(cell))
                wrong++;
        }
        filledPercentage = open == 0 ? 0 : filled * 100f / open;
        errorPercentage = open == 0 ? 0 : wrong * 100f / open;
    }

    /// <summary>Whether a cell counts for the shares that are reported to analytics.</summary>
    protected virtual bool CountsForAnalytics(int cell) => IsPlayers(cell);

    /// <summary>Whether analytics counts a cell as filled.</summary>
    protected virtual bool IsFilled(int cell) => Shown(cell) > 0;

    protected override void ClearLastMove() => playerGrid[Enumerable.Range(0, playerGrid.Length).Last(IsPlayers)] = 0;

    /// <summary>Starts with a puzzle from the content, and restores the player's progress.</summary>
    protected void Begin(int columns, int rows, byte[] solution, byte[]? save, int completed)
    {
        (width, height) = ((short)columns, (short)rows);
        completedGrid = solution;
        playerGrid = new ushort[solution.Length];
        Difficulty = PuzzleDifficulty.NotSpecified;
        TakeCompletion(completed);
        buildGrid();
        // The save of a solved puzzle doesn't contain the revealed cells, so reveal them again.
        if (Completed && Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium)
            revealCells();
        RestoreProgress(save);
        computeNumbersUsed();
    }

    /// <summary>Whether the player has to fill in this cell.</summary>
    protected bool IsPlayers(int cell) => completedGrid[cell] > 0 && (playerGrid[cell] & NumberCell.Fixed) == 0;

    /// <summary>The only digit of a cell, even if it is a pencil mark; 0 for none or several.</summary>
    protected int Only(int cell) =>
        Shown(cell) is var shown and > 0 ? shown
        : Pencils(cell) is [var mark] ? mark
        : 0;

    protected List<int> Pencils(int cell)
    {
        var word = playerGrid[cell];
        return (word & (NumberCell.Fixed | NumberCell.Pencil)) == NumberCell.Pencil
            ? [.. Enumerable.Range(1, 9).Where(digit => (word & NumberCell.Digit(digit)) != 0)]
            : [];
    }

    /// <summary>Replaces the pencil marks of an open cell. Does nothing if the list is empty.</summary>
    protected void SetPencils(int cell, IEnumerable<int> digits)
    {
        if (!IsPlayers(cell) || Shown(cell) > 0)
            return;
        var marks = digits.Aggregate(0, static (marks, digit) => marks | NumberCell.Digit(digit));
        if (marks != 0)
            playerGrid[cell] = (ushort)(NumberCell.Pencil | marks);
    }

    /// <summary>Removes pencil marks that have become impossible. A cell without any left still counts as one with pencil marks.</summary>
    protected bool RemovePencils(int cell, params IEnumerable<int> digits)
    {
        var word = playerGrid[cell];
        if ((word & (NumberCell.Fixed | NumberCell.Pencil)) != NumberCell.Pencil)
            return false;
        foreach (var digit in digits)
            playerGrid[cell] &= (ushort)~NumberCell.Digit(digit);
        return playerGrid[cell] != word;
    }
}
