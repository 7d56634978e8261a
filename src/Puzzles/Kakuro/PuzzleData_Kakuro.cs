using System.Runtime.InteropServices;
using Gridwise.Puzzles.Digits;
using Gridwise.Rules.Kakuro;
using Gridwise.Rules.KillerSudoku;

namespace Gridwise.Puzzles.Kakuro;

/// <summary>A Kakuro with up to 15 rows and columns: runs of different digits with given sums.</summary>
public sealed class PuzzleData_Kakuro : DigitPuzzle
{
    private int[] valueCells = [];
    private int[] sums = [];

    public KakuroShape Shape { get; private set; } = null!;

    /// <summary>The sum of every run.</summary>
    public IReadOnlyList<int> Sums => sums;

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(int columns, int rows, byte[]? grid, byte[]? save, int completed)
    {
        if (!KakuroContent.TryRead(grid, columns, rows, out var shape, out var digits))
            return false;
        Shape = shape;
        sums = [.. shape.Runs.Select(run => run.Sum(cell => digits[cell]))];
        valueCells = [.. Enumerable.Range(0, digits.Length).Where(place => digits[place] > 0)];
        Begin(columns, rows, digits, save, completed);
        return true;
    }

    /// <summary>1 if a run has different digits with the right sum, -1 if the sum is wrong, and 0 if a digit is missing or occurs twice.</summary>
    public int IsCorrect(int run)
    {
        int used = 0;
        int sum = 0;
        foreach (var cell in Shape.Runs[run])
        {
            var digit = Shown(cell);
            if (digit == 0 || (used >> digit & 1) != 0)
                return 0;
            used |= 1 << digit;
            sum += digit;
        }
        return sum == sums[run] ? 1 : -1;
    }

    /// <summary>The save has a 16-bit value for each cell to fill.</summary>
    public override byte[] GetSave() => MemoryMarshal.AsBytes<ushort>([.. valueCells.Select(cell => playerGrid[cell])]).ToArray();

    /// <summary>Saves from an earlier version's database don't name the difficulty. Such a board goes on at the hard level.</summary>
    public override void restoreSave(byte[]? bytes)
    {
        base.restoreSave(bytes);
        if (!Blank && !DifficultyChosen)
            Difficulty = PuzzleDifficulty.Hard;
    }

    /// <summary>The digits of the two runs that contain the cell.</summary>
    public override IEnumerable<int> GetGroupNumbers(int cell) => Through(cell).SelectMany(run => Shape.Runs[run]).Select(Shown);

    public override void UpdatePencils(int cell, int penNumber)
    {
        var changed = new HashSet<int>();
        foreach (var run in Through(cell))
        {
            var (left, open) = Rest(run);
            var impossible = Shape.Runs[run].Select(Shown).Where(static digit => digit > 0).ToList();
            // No digit can exceed the rest of the sum. If only one cell is open, its digit must be exactly that.
            if (left > 0)
                impossible.AddRange(Enumerable.Range(1, 9).Where(digit => digit > left || open == 1 && digit < left && left <= 9));
            foreach (var other in Shape.Runs[run])
                if (RemovePencils(other, impossible))
                    changed.UnionWith(Through(other));
        }
        RemoveInvalidPairs(changed);
    }

    public override void computeAllPencilNumbers()
    {
        foreach (var cell in valueCells)
            if (Shown(cell) == 0)
                playerGrid[cell] = 0;
        for (var run = 0; run < Shape.Runs.Length; run++)
        {
            var cells = Shape.Runs[run];
            var (left, _) = Rest(run);
            var possible = Enumerable.Range(1, 9).Except(CageSums.Impossible(9, cells.Length, sums[run]) ?? []).Except(cells.Select(Shown)).ToArray();
            foreach (var cell in cells)
            {
                if (playerGrid[cell] == 0)
                    SetPencils(cell, left > 0 ? possible.Where(digit => digit <= left) : possible);
                else
                    RemovePencils(cell, Enumerable.Range(1, 9).Except(possible));
            }
        }
        RemoveInvalidPairs(Enumerable.Range(0, Shape.Runs.Length));
    }

    /// <summary>At easy, a few cells are revealed. At easy and medium, all pencil marks are added.</summary>
    protected override void revealCells()
    {
        if (Difficulty == PuzzleDifficulty.Easy)
        {
            foreach (var cell in KakuroReveal.Choose(ID, width, valueCells))
                playerGrid[cell] = (ushort)(NumberCell.HumanFixed | NumberCell.Digit(completedGrid[cell]));
        }
        computeAllPencilNumbers();
    }

    protected override bool TryRestore(byte[] save)
    {
        if (save.Length != valueCells.Length * sizeof(ushort))
            return false;
        var words = MemoryMarshal.Cast<byte, ushort>(save);
        for (var i = 0; i < words.Length; i++)
            playerGrid[valueCells[i]] = words[i];
        return true;
    }

    private int[] Through(int cell) => [Shape.RunsOf[cell].Across, Shape.RunsOf[cell].Down];

    /// <summary>The rest of a run's sum that isn't covered by its digits, and the number of its open cells.</summary>
    private (int Left, int Open) Rest(int run)
    {
        var (left, open) = (sums[run], 0);
        foreach (var cell in Shape.Runs[run])
        {
            var digit = Shown(cell);
            left -= digit;
            if (digit == 0)
                open++;
        }
        return (left, open);
    }

    /// <summary>If a run has only two open cells, removes pencil marks that have no partner for the sum in the other cell.
    /// Then checks the runs that this has changed, too.</summary>
    private void RemoveInvalidPairs(IEnumerable<int> runs)
    {
        // If a cell has no pencil marks at all, nothing can be deduced.
        if (Array.Exists(valueCells, cell => playerGrid[cell] == 0))
            return;
        var ahead = new Queue<int>(runs);
        while (ahead.TryDequeue(out var run))
        {
            var open = Array.FindAll(Shape.Runs[run], cell => Shown(cell) == 0);
            var (left, _) = Rest(run);
            if (open.Length != 2 || left <= 0)
                continue;
            foreach (var (cell, partner) in new[] { (open[0], open[1]), (open[1], open[0]) })
            {
                var marks = Pencils(partner);
                if (!RemovePencils(cell, Pencils(cell).Where(mark => !marks.Contains(left - mark))))
                    continue;
                foreach (var other in Through(cell))
                    ahead.Enqueue(other);
            }
        }
    }
}
