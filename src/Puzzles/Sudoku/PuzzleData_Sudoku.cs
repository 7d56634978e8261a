using Gridwise.Puzzles.Digits;
using Gridwise.Rules.KillerSudoku;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Puzzles.Sudoku;

/// <summary>A Sudoku or Killer Sudoku with 4, 6 or 9 rows.</summary>
public sealed partial class PuzzleData_Sudoku : DigitPuzzle
{
    /// <summary>An easy Sudoku only shows pencil marks if they leave at least this many cells unclear.</summary>
    private const int FewestUnclear = 4;

    private SudokuShape shape = SudokuShape.For(9);
    private byte[]? gridBackup;

    /// <summary>Whether it is a Killer Sudoku, which has cages with sums, but no given digits.</summary>
    public bool Killer { get; private set; }

    public override int LargestDigit => width;

    public int BlockWidth => shape.BlockWidth;

    public int BlockHeight => shape.BlockHeight;

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(byte[]? grid, int size, byte[]? save, int completed)
    {
        if (!SudokuContent.IsSound(grid, size))
            return false;
        Killer = false;
        gridBackup = grid!;
        shape = SudokuShape.For(size);
        Begin(size, size, [.. grid!.Select(SudokuContent.Digit)], save, completed);
        return true;
    }

    public bool CreateKiller(byte[]? solution, int size, byte[]? easy, byte[]? medium, byte[]? hard, byte[]? save, int completed)
    {
        if (!SudokuShape.Exists(size) || !SudokuShape.For(size).IsSolved(solution) || !ReadCages(size, easy, medium, hard))
            return false;
        Killer = true;
        gridBackup = null;
        shape = SudokuShape.For(size);
        Begin(size, size, solution!, save, completed);
        return true;
    }

    public override bool SetDifficultyLevel(PuzzleDifficulty difficulty)
    {
        if (completedGrid.Length == 0)
            return false;
        base.SetDifficultyLevel(difficulty);
        computeNumbersUsed();
        return true;
    }

    public override byte[] GetSave() => SudokuSave.Write(Difficulty, playerGrid);

    public override void restoreSave(byte[]? bytes)
    {
        if (bytes is not null && !DifficultyChosen)
            Difficulty = SudokuSave.UnrecordedDifficulty(bytes);
        base.restoreSave(bytes);
    }

    /// <summary>Whether a digit is possible in a cell. False if it is already in the same row, column,
    /// block or cage; the last parameter then returns where.</summary>
    public bool CanPen(int cell, int pen, out int placed)
    {
        foreach (var house in HousesOf(cell))
        {
            foreach (var other in house)
            {
                if (Shown(other) != pen)
                    continue;
                placed = other;
                return false;
            }
        }
        placed = -1;
        return true;
    }

    /// <summary>The digits in the cell's row, column, block and cage. In the row and column, a single pencil mark also counts.</summary>
    public override IEnumerable<int> GetGroupNumbers(int cell) =>
        HousesOf(cell).SelectMany((house, place) => house.Select(other => place < 2 ? Only(other) : Shown(other)));

    public override void UpdatePencils(int cell, int penNumber)
    {
        foreach (var other in shape.Neighbours[cell])
            RemovePencils(other, penNumber);
        if (CageOf(cell) is not { } cage)
            return;
        var (sum, filled) = Count(cage);
        if (CageSums.Impossible(width, cage.Cells.Count - filled, cage.Total - sum) is { } impossible)
            foreach (var other in cage.Cells)
                RemovePencils(other, impossible);
        reduceKillerCagePencils();
    }

    public override void computeAllPencilNumbers()
    {
        for (var cell = 0; cell < playerGrid.Length; cell++)
            SetPencils(cell, Candidates(cell));
        reduceKillerCagePencils();
    }

    protected override void buildGrid()
    {
        for (var cell = 0; cell < playerGrid.Length; cell++)
            playerGrid[cell] = gridBackup is not null && SudokuContent.IsGiven(gridBackup[cell], Difficulty) ? NumberCell.Fixed : (ushort)0;
        if (Killer)
            ChooseCages();
    }

    protected override void revealCells()
    {
        SudokuReveal.Apply(ID, SudokuReveal.Count(width, Killer, Difficulty), completedGrid, playerGrid);
        if (Difficulty != PuzzleDifficulty.Easy)
            return;
        // On many small boards, the pencil marks would be nearly the whole solution. There, the additional digits are help enough.
        var unclear = Enumerable.Range(0, playerGrid.Length).Count(cell => Shown(cell) == 0 && Candidates(cell).Count > 1);
        if (Killer || unclear >= FewestUnclear)
            computeAllPencilNumbers();
    }

    protected override bool TryRestore(byte[] save) => SudokuSave.TryRead(save, playerGrid);

    /// <summary>The row, column, block and cage of a cell, none of which can contain a digit twice.</summary>
    private IEnumerable<IReadOnlyList<int>> HousesOf(int cell)
    {
        yield return shape.Houses[shape.RowOf(cell)];
        yield return shape.Houses[width + shape.ColumnOf(cell)];
        yield return BlockOf(cell);
        if (CageOf(cell) is { } cage)
            yield return cage.Cells;
    }

    private int[] BlockOf(int cell) => shape.Houses[2 * width + shape.BlockOf(cell)];

    private List<int> Candidates(int cell)
    {
        var left = Enumerable.Range(1, width).Except(shape.Neighbours[cell].Select(Shown)).ToList();
        if (CageOf(cell) is { } cage)
        {
            var (sum, filled) = Count(cage);
            Drop(CageSums.Impossible(width, cage.Cells.Count, cage.Total));
            Drop(CageSums.Impossible(width, cage.Cells.Count - filled, cage.Total - sum));
        }
        return left;

        void Drop(IReadOnlyList<int>? impossible)
        {
            if (impossible is not null)
                left.RemoveAll(impossible.Contains);
        }
    }
}
