using System.Runtime.InteropServices;
using Gridwise.Puzzles.Digits;
using Gridwise.Rules.CrossSum;

namespace Gridwise.Puzzles.CrossSum;

/// <summary>A cross sum: the digits 1 to 9 in nine cells, so that each row and column gives its total.</summary>
public sealed class PuzzleData_CrossSum : DigitPuzzle
{
    /// <summary>The three rows, followed by the three columns.</summary>
    public IReadOnlyList<SumLine> Lines => lines;

    private SumLine[] lines = [];

    /// <summary>Loads the puzzle from its content and the player's save. False if the content is invalid.</summary>
    public bool Create(ulong packed, byte[]? save, int completed)
    {
        if (!CrossSumContent.TryRead(packed, out var digits))
            return false;
        lines = CrossSumContent.Lines(packed, digits);
        Begin(CrossSumContent.Side, CrossSumContent.Side, digits, save, completed);
        return true;
    }

    /// <summary>1 if the line gives its total, -1 if not, and 0 if a digit is missing.</summary>
    public int IsCorrect(SumLine line)
    {
        var (first, second, last) = (Shown(line.First), Shown(line.Second), Shown(line.Last));
        return first == 0 || second == 0 || last == 0 ? 0
            : line.IsRight(first, second, last) ? 1
            : -1;
    }

    public override byte[] GetSave() => MemoryMarshal.AsBytes<ushort>(playerGrid).ToArray();

    /// <summary>All cells, as each digit occurs only once on the whole board.</summary>
    public override IEnumerable<int> GetGroupNumbers(int cell) => Enumerable.Range(0, playerGrid.Length).Select(Only);

    public override void UpdatePencils(int cell, int penNumber)
    {
        for (var other = 0; other < playerGrid.Length; other++)
            RemovePencils(other, penNumber);
    }

    public override void computeAllPencilNumbers()
    {
        var marks = new CrossSumMarks(lines, [.. Enumerable.Range(0, playerGrid.Length).Select(Shown)], completedGrid, new SeededRandom(ID));
        for (var cell = 0; cell < playerGrid.Length; cell++)
            SetPencils(cell, marks[cell]);
    }

    /// <summary>At easy, the last row and column are revealed. At easy and medium, some pencil marks are added to every open cell.</summary>
    protected override void revealCells()
    {
        if (Difficulty == PuzzleDifficulty.Easy)
        {
            foreach (var cell in (ReadOnlySpan<int>)[2, 5, 6, 7, 8])
                playerGrid[cell] = (ushort)(NumberCell.Fixed | NumberCell.Digit(completedGrid[cell]));
        }
        computeAllPencilNumbers();
        if (Difficulty != PuzzleDifficulty.Easy)
            return;
        // Where only the right mark is left, add another open cell's digit. Otherwise, many boards would show their whole solution.
        foreach (var (cell, other) in (ReadOnlySpan<(int, int)>)[(0, 1), (1, 4), (4, 3), (3, 0)])
            if (Pencils(cell).Count == 1)
                SetPencils(cell, [completedGrid[cell], completedGrid[other]]);
    }

    /// <summary>All nine, including those that the difficulty has revealed.</summary>
    protected override bool CountsForAnalytics(int cell) => true;

    protected override bool TryRestore(byte[] save)
    {
        if (save.Length != playerGrid.Length * sizeof(ushort))
            return false;
        MemoryMarshal.Cast<byte, ushort>(save).CopyTo(playerGrid);
        return true;
    }
}
