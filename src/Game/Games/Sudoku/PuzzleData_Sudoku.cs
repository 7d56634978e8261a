/*
 * Keeps a board as one word per cell in reading order, with flags for Fixed, HumanFixed and Pencil
 * beside a bit for each digit, and next to it the solution. Create and CreateKiller check their
 * content and then share Begin, which builds the start position, restores the save and counts the
 * digits. SetupCell copies a word into a cell in play and StoreCell brings changes back. StoreCell
 * does not count, so computeNumbersUsed has to run after it before the counts or the solved state
 * can be relied on.
 */
using Gridwise.Rules.KillerSudoku;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Games.Sudoku;

/// <summary>A Sudoku or Killer Sudoku of 4, 6 or 9 cells a side: its solution, what the player has written, and the rules of both games.</summary>
public sealed partial class PuzzleData_Sudoku : PuzzleData
{
    /// <summary>
    /// The index is the digit. Entry 0 holds the mask of all digits, not an empty word, so loops
    /// over digits start at 1.
    /// </summary>
    private static readonly ushort[] Bits = [NumberCell.AnyDigit, .. Enumerable.Range(1, 9).Select(NumberCell.Digit)];

    /// <summary>How many cells show each digit; at 0, how many show none.</summary>
    private readonly int[] numberCount = new int[10];

    private SudokuShape shape = SudokuShape.For(9);
    private byte[] completedGrid = [];
    private ushort[] playerGrid = [];
    /// <summary>
    /// The content row, kept so that buildGrid can work out the givens again for another
    /// difficulty. It is null in Killer Sudoku, where no cell starts Fixed.
    /// </summary>
    private byte[]? gridBackup;

    /// <summary>Without printed digits, but with cages and their sums.</summary>
    public bool Killer { get; private set; }

    public int BlockWidth => shape.BlockWidth;

    public int BlockHeight => shape.BlockHeight;

    /// <summary>Fills the model from its content row and the player's save; false when the content makes no sense.</summary>
    public bool Create(byte[]? grid, int size, byte[]? save, int completed)
    {
        // Checked before anything is assigned, so bad content leaves the puzzle held so far as it
        // was.
        if (!SudokuContent.IsSound(grid, size)) return false;
        Killer = false;
        gridBackup = grid!;
        Begin(size, [.. grid!.Select(SudokuContent.Digit)], save, completed);
        return true;
    }

    public bool CreateKiller(byte[]? solution, int size, byte[]? easy, byte[]? medium, byte[]? hard, byte[]? save, int completed)
    {
        // The order matters: a shape is looked up after its size is known to exist, and the cages
        // are read after the solution has passed.
        if (!SudokuShape.Exists(size) || !SudokuShape.For(size).IsSolved(solution) || !ReadCages(size, easy, medium, hard)) return false;
        Killer = true;
        gridBackup = null;
        Begin(size, solution!, save, completed);
        return true;
    }

    /// <summary>
    /// Goes back to the start position of the current difficulty. Easy and Medium then reveal some
    /// cells, and Easy adds marks after the reveal, so that they take the revealed digits into
    /// account.
    /// </summary>
    public override void Restart()
    {
        buildGrid();
        ClearUndo();
        DifficultyRevealAvailable = false;
        if (Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium)
        {
            PrepareReveal(() =>
            {
                SudokuReveal.Apply(ID, SudokuReveal.Count(width, Killer, Difficulty), completedGrid, playerGrid);
                if (Difficulty == PuzzleDifficulty.Easy) computeAllPencilNumbers();
            });
        }
        puzzleCompleted = 0;
        needsSaving = true;
        Blank = true;
    }

    public override bool SetDifficultyLevel(PuzzleDifficulty difficulty)
    {
        if (completedGrid.Length == 0) return false;
        base.SetDifficultyLevel(difficulty);
        computeNumbersUsed();
        return true;
    }

    public override byte[] GetSave() => SudokuSave.Write(Difficulty, playerGrid);

    public override void restoreSave(byte[]? bytes)
    {
        if (bytes is null) return;
        // This has to come before buildGrid, which asks the difficulty which cells are given.
        if (!DifficultyChosen) Difficulty = SudokuSave.UnrecordedDifficulty(bytes);
        buildGrid();
        if (!SudokuSave.TryRead(bytes, playerGrid))
        {
            World.CurrentOrNull?.Log.Warn($"The save of {(Killer ? "Killer Sudoku" : "Sudoku")} {ID} is damaged; it starts afresh.");
            Blank = true;
            return;
        }
        needsSaving = Blank = DifficultyRevealAvailable = false;
    }

    public override void ForceCompleted()
    {
        for (var cell = 0; cell < playerGrid.Length; cell++)
            if ((playerGrid[cell] & NumberCell.Fixed) == 0) playerGrid[cell] = Bits[completedGrid[cell]];
        AddUndo(false);
        Blank = false;
        needsSaving = true;
        Completed = true;
    }

    protected override void ClearLastMove() => playerGrid[Array.FindLastIndex(playerGrid, static word => (word & (NumberCell.Fixed | NumberCell.HumanFixed)) == 0)] = 0;

    /// <summary>
    /// Both shares are taken of the open cells, so with 50 open, 20 filled and 5 of those wrong the
    /// results are 40 and 10, not 40 and 25. A board without open cells gives 0 for both.
    /// </summary>
    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        int open = 0, filled = 0, wrong = 0;
        for (var cell = 0; cell < playerGrid.Length; cell++)
        {
            if ((playerGrid[cell] & NumberCell.Fixed) != 0) continue;
            open++;
            var shown = Shown(cell);
            if (shown == 0) continue;
            filled++;
            if (shown != completedGrid[cell]) wrong++;
        }
        filledPercentage = open == 0 ? 0 : filled * 100f / open;
        errorPercentage = open == 0 ? 0 : wrong * 100f / open;
    }

    // Questions of the game. Cells are named by row and column.

    /// <summary>How many cells show a digit now; for 0, how many are open or pencilled.</summary>
    public int GetNumberUsed(int digit) => numberCount[digit];

    /// <summary>The digit shown, 0 for none.</summary>
    public int getCellNumber(int y, int x) => Shown(CellAt(y, x));

    public byte GetSolutionValue(int y, int x) => completedGrid[CellAt(y, x)];

    public List<int> getCellPencils(int y, int x) => Pencils(CellAt(y, x));

    /// <summary>Whether some cell holds neither digit nor mark.</summary>
    public bool canAddPencils() => Array.Exists(playerGrid, static word => (word & (NumberCell.Fixed | NumberCell.AnyDigit)) == 0);

    public int GetPennedCells() => playerGrid.Count(static word => (word & (NumberCell.Fixed | NumberCell.Pencil)) == 0 && (word & NumberCell.AnyDigit) != 0);

    /// <summary>False when the digit shows already in the cell's row, column, block or cage; the place tells where.</summary>
    public bool CanPen(int cellX, int cellY, int pen, out int placedX, out int placedY)
    {
        // Row, column, block and cage are searched in that order and the first match ends it. The
        // cell itself is not skipped, so asking for the digit it already shows gives false with
        // its own place.
        var cell = CellAt(cellY, cellX);
        foreach (var house in HousesOf(cell))
        {
            foreach (var other in house)
            {
                if (Shown(other) != pen) continue;
                (placedX, placedY) = (shape.ColumnOf(other), shape.RowOf(other));
                return false;
            }
        }
        // 0, 0 is also a real cell, so the place has a meaning just when the result is false.
        placedX = placedY = 0;
        return true;
    }

    /// <summary>The digits placed in the cell's cage and block.</summary>
    public List<int> GetGroupNumbers(int x, int y)
    {
        var cell = CellAt(y, x);
        var found = new List<int>();
        if (CageOf(cell) is { } cage) found.AddRange(cage.Cells.Select(Shown).Where(static digit => digit > 0));
        foreach (var other in BlockOf(cell))
            if (Shown(other) is var digit and > 0 && !found.Contains(digit)) found.Add(digit);
        return found;
    }

    /// <summary>Counts the digits anew and sees whether the puzzle is solved.</summary>
    public void computeNumbersUsed()
    {
        puzzleCompleted = 0;
        Array.Clear(numberCount);
        var wrong = false;
        for (var cell = 0; cell < playerGrid.Length; cell++)
        {
            var word = playerGrid[cell];
            // A Fixed word carries no digit, so the solution tells which one shows.
            if ((word & NumberCell.Fixed) != 0) numberCount[completedGrid[cell]]++;
            else if ((word & NumberCell.AnyDigit) == 0 || (word & NumberCell.Pencil) != 0) numberCount[0]++;
            else
            {
                for (var digit = 1; digit <= 9; digit++)
                    if ((word & Bits[digit]) != 0) numberCount[digit]++;
                wrong |= (word & NumberCell.AnyDigit) != Bits[completedGrid[cell]];
            }
        }
        // Solved means that nothing is wrong and that each digit up to the side shows as often as
        // the side is long: on 6 cells a side, 1 to 6 six times each. The count is needed because
        // a half-filled grid without mistakes is not wrong either.
        if (!wrong && numberCount.AsSpan(1, width).IndexOfAnyExcept(width) < 0) Completed = true;
    }

    /// <summary>Gives every open cell all its candidates as pencil marks.</summary>
    public void computeAllPencilNumbers()
    {
        // Cells that show a digit give null and cells with no candidate an empty list; both keep
        // their word. Elsewhere the new marks replace the player's own.
        for (var cell = 0; cell < playerGrid.Length; cell++)
            if (Candidates(cell) is { Count: > 0 } digits) playerGrid[cell] = Pencilled(digits);
        reduceKillerCagePencils();
    }

    // Between the stored words and the cells in play

    /// <summary>Takes over what the player changed in a cell.</summary>
    public void StoreCell(int y, int x, SudokuCell cell)
    {
        if (cell.IsFixed() && !cell.IsHumanSolved() || !cell.dirty) return;
        var word = cell.pencil ? NumberCell.Pencil : cell.IsHumanSolved() ? NumberCell.HumanFixed : 0;
        foreach (var digit in cell.numbers) word |= Bits[digit];
        playerGrid[CellAt(y, x)] = (ushort)word;
        // Erasing the last entry makes the board blank again, since given cells do not count.
        Blank = !Array.Exists(playerGrid, static word => word != 0 && (word & NumberCell.Fixed) == 0);
        needsSaving = true;
    }

    public void SetupCell(int y, int x, SudokuCell cell)
    {
        var index = CellAt(y, x);
        var word = playerGrid[index];
        cell.Clear();
        cell.Solution = completedGrid[index];
        if ((word & NumberCell.Fixed) != 0) cell.SetFixed(cell.Solution);
        else if ((word & NumberCell.HumanFixed) != 0) cell.SetHumanFixed(cell.Solution);
        else
        {
            for (var digit = 1; digit <= 9; digit++)
                if ((word & Bits[digit]) != 0) cell.AddNumber(digit, (word & NumberCell.Pencil) != 0);
        }
        // Filling the cell is not a change by the player; left dirty, it would be written back by
        // StoreCell.
        cell.clearDirty();
    }

    private void Begin(int size, byte[] solution, byte[]? save, int completed)
    {
        width = height = (short)size;
        shape = SudokuShape.For(size);
        completedGrid = solution;
        playerGrid = new ushort[shape.Cells];
        // Reset first, since buildGrid reads it and a previous puzzle's difficulty must not choose
        // the givens.
        Difficulty = PuzzleDifficulty.NotSpecified;
        TakeCompletion(completed);
        buildGrid();
        RestoreProgress(save);
        computeNumbersUsed();
    }

    /// <summary>The bare start position of the difficulty.</summary>
    private void buildGrid()
    {
        for (var cell = 0; cell < playerGrid.Length; cell++)
            playerGrid[cell] = gridBackup is not null && SudokuContent.IsGiven(gridBackup[cell], Difficulty) ? NumberCell.Fixed : (ushort)0;
        if (Killer) ChooseCages();
    }

    private int CellAt(int y, int x) => y * width + x;

    private int Shown(int cell) => NumberCell.Shown(playerGrid[cell], completedGrid[cell]);

    /// <summary>
    /// Houses holds the rows from 0, the columns from the side on and the blocks from twice the
    /// side on: on 9 cells a side, block 4 is entry 18 + 4 = 22.
    /// </summary>
    private int[] BlockOf(int cell) => shape.Houses[2 * width + shape.BlockOf(cell)];

    /// <summary>Row, column, block and cage: no digit stands twice in any of them.</summary>
    private IEnumerable<IReadOnlyList<int>> HousesOf(int cell)
    {
        yield return shape.Houses[shape.RowOf(cell)];
        yield return shape.Houses[width + shape.ColumnOf(cell)];
        yield return BlockOf(cell);
        if (CageOf(cell) is { } cage) yield return cage.Cells;
    }

    /// <summary>
    /// Null when the cell shows a digit, empty when nothing fits. Digits of the neighbours go
    /// first, then those that the cage's total rules out.
    /// </summary>
    private List<int>? Candidates(int cell)
    {
        if (Shown(cell) != 0) return null;
        var taken = 0;
        foreach (var other in shape.Neighbours[cell])
            if (Shown(other) is var digit and > 0) taken |= Bits[digit];
        var left = Enumerable.Range(1, width).Where(digit => (taken & Bits[digit]) == 0).ToList();
        if (CageOf(cell) is { } cage)
        {
            var (sum, filled) = Count(cage);
            // The first call judges the cage as a whole, the second what is left of it. In a cage
            // of three cells that sums to 8 with a 5 placed, they ask about 3 cells for 8 and
            // about 2 cells for 3, which leaves room for 1 and 2 alone.
            Drop(CageSums.Impossible(width, cage.Cells.Count, cage.Total));
            Drop(CageSums.Impossible(width, cage.Cells.Count - filled, cage.Total - sum));
        }
        return left;

        void Drop(IReadOnlyList<int>? impossible)
        {
            if (impossible is not null) left.RemoveAll(impossible.Contains);
        }
    }

    private List<int> Pencils(int cell)
    {
        var word = playerGrid[cell];
        if ((word & (NumberCell.Fixed | NumberCell.Pencil)) != NumberCell.Pencil) return [];
        return [.. Enumerable.Range(1, 9).Where(digit => (word & Bits[digit]) != 0)];
    }

    /// <summary>
    /// Returns whether a mark really went. After the last one the Pencil flag stays on its own, and
    /// computeNumbersUsed counts such a cell as open.
    /// </summary>
    private bool RemovePencils(int cell, IEnumerable<int> digits)
    {
        var word = playerGrid[cell];
        if ((word & (NumberCell.Fixed | NumberCell.Pencil)) != NumberCell.Pencil) return false;
        foreach (var digit in digits) playerGrid[cell] &= (ushort)~Bits[digit];
        return playerGrid[cell] != word;
    }

    private static ushort Pencilled(IEnumerable<int> digits) => (ushort)digits.Aggregate((int)NumberCell.Pencil, static (word, digit) => word | Bits[digit]);
}
