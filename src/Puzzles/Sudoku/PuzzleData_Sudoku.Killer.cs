using Gridwise.Rules.KillerSudoku;

namespace Gridwise.Puzzles.Sudoku;

/// <summary>The cages of Killer Sudoku. They are different for each difficulty.</summary>
public sealed partial class PuzzleData_Sudoku
{
    private CageLayout? killerEasy;
    private CageLayout? killerMedium;
    private CageLayout? killerHard;
    private CageLayout? shownLayout;
    private readonly Dictionary<byte, Cage> Cages = [];

    /// <summary>All cages, after checking whether each is full and right.</summary>
    public IReadOnlyCollection<Cage> ValidateCages()
    {
        foreach (var cage in Cages.Values)
            updateCage(cage);
        return Cages.Values;
    }

    /// <summary>Removes the pencil marks that the cages rule out. True if there were any.</summary>
    public bool reduceKillerCagePencils()
    {
        var changed = false;
        foreach (var cage in Cages.Values)
        {
            changed |= ReduceBySum(cage);
            changed |= ReduceBySharedMarks(cage);
        }
        return changed;
    }

    /// <summary>Sets a cell's part of the cage outline, and the sum if it is shown there.</summary>
    public void SetupKillerCage(int cell, SudokuCell_hand shown)
    {
        if (CageOf(cell) is not { } cage)
        {
            shown.HideKillerCage();
            return;
        }
        cage.ComputeCageCell(shape.ColumnOf(cell), shape.RowOf(cell), out var style, out var rotation, out var total);
        shown.SetKillerCage(style, rotation, total);
    }

    private bool ReadCages(int size, byte[]? easy, byte[]? medium, byte[]? hard)
    {
        shownLayout = null;
        return CageLayout.TryRead(easy, size, out killerEasy)
            && CageLayout.TryRead(medium, size, out killerMedium)
            && CageLayout.TryRead(hard, size, out killerHard);
    }

    private void ChooseCages()
    {
        var layout = Difficulty switch
        {
            PuzzleDifficulty.Easy => killerEasy,
            PuzzleDifficulty.Medium => killerMedium,
            _ => killerHard,
        };
        if (shownLayout == layout)
            return;
        shownLayout = layout;
        Cages.Clear();
        foreach (var cage in layout!.Cages)
            Cages[cage.Id] = new Cage(cage, shape);
    }

    private Cage? CageOf(int cell) => Killer ? Cages[shownLayout!.CageIds[cell]] : null;

    private void updateCage(Cage cage)
    {
        var (sum, filled) = Count(cage);
        cage.Full = filled == cage.Cells.Count;
        cage.Correct = cage.Full && sum == cage.Total;
    }

    private (int Sum, int Filled) Count(Cage cage) => Count(cage.Cells);

    private (int Sum, int Filled) Count(IEnumerable<int> cells)
    {
        int sum = 0;
        int filled = 0;
        foreach (var cell in cells)
        {
            if (Shown(cell) is not (var digit and > 0))
                continue;
            sum += digit;
            filled++;
        }
        return (sum, filled);
    }

    /// <summary>No mark can exceed the rest of the sum. If only one cell is open, its digit must be exactly that.
    /// Counting stops at the first open cell without marks, or with others than the open cells before it. So fewer marks go where the player
    /// already tells the cells apart.</summary>
    private bool ReduceBySum(Cage cage)
    {
        var marks = Pencils(cage.Cells.FirstOrDefault(cell => Shown(cell) == 0));
        var (sum, filled) = Count(cage.Cells.TakeWhile(cell => Shown(cell) > 0 || marks.Count > 0 && Pencils(cell).SequenceEqual(marks)));
        var left = cage.Total - sum;
        if (left > 8)
            return false;
        var last = cage.Cells.Count == filled + 1;
        var impossible = Enumerable.Range(1, 9).Where(digit => digit > left || last && digit < left).ToArray();
        return cage.Cells.Aggregate(false, (changed, cell) => changed | RemovePencils(cell, impossible));
    }

    /// <summary>If all open cells share the same marks, and there are as many marks as cells with the right sum,
    /// removes these digits from the surrounding cells.</summary>
    private bool ReduceBySharedMarks(Cage cage)
    {
        if (cage.AxisAligned == Cage.axis.None && !cage.ContainedInBlock)
            return false;
        List<int>? shared = null;
        var open = 0;
        foreach (var cell in cage.Cells)
        {
            if (Shown(cell) > 0)
                continue;
            open++;
            var marks = Pencils(cell);
            if (marks.Count == 0 || shared is not null && !marks.SequenceEqual(shared))
                return false;
            shared = marks;
        }
        if (shared is null || shared.Count != open || shared.Sum() != cage.Total)
            return false;

        var changed = false;
        var first = cage.Cells[0];
        if (cage.AxisAligned == Cage.axis.Row)
            Keep(shape.Houses[shape.RowOf(first)]);
        if (cage.AxisAligned == Cage.axis.Column)
            Keep(shape.Houses[width + shape.ColumnOf(first)]);
        if (cage.ContainedInBlock)
            Keep(BlockOf(first));
        return changed;

        void Keep(int[] house)
        {
            foreach (var cell in house)
                if (!cage.Cells.Contains(cell))
                    changed |= RemovePencils(cell, shared);
        }
    }
}
