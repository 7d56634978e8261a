using Gridwise.Puzzles.Digits;
using Gridwise.Rules.Futoshiki;

namespace Gridwise.Puzzles.Futoshiki;

/// <summary>A Futoshiki with 4 to 7 rows: each digit occurs once in every row and column, and all inequality signs between neighbours must be true.</summary>
public sealed class PuzzleData_Futoshiki : DigitPuzzle
{
    private byte[] grid = [];

    public override int LargestDigit => width;

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(int size, byte[]? content, byte[]? save, int completed)
    {
        if (!FutoshikiContent.IsSound(content, size))
            return false;
        grid = content!;
        Begin(size, size, [.. grid.Select(FutoshikiContent.Digit)], save, completed);
        return true;
    }

    /// <summary>The signs between a cell and its right and lower neighbours.</summary>
    public Symbol GetMathSymbols(int cell) => FutoshikiContent.Signs(grid[cell]);

    /// <summary>Given cells are saved as 0, except for those that the difficulty has revealed.</summary>
    public override byte[] GetSave()
    {
        var player = new byte[playerGrid.Length];
        for (var cell = 0; cell < player.Length; cell++)
        {
            var word = playerGrid[cell];
            player[cell] = (byte)(word & FutoshikiSave.AnyDigit | ((word & NumberCell.Pencil) != 0 ? FutoshikiSave.Pencil : 0));
        }
        return FutoshikiSave.Write(player, Solved());
    }

    /// <summary>The digits in the cell's row and column.</summary>
    public override IEnumerable<int> GetGroupNumbers(int cell) => Lines(cell).Select(Shown);

    public override void UpdatePencils(int cell, int penNumber)
    {
        foreach (var other in Lines(cell))
            RemovePencils(other, penNumber);
        int[] upTo = [.. Enumerable.Range(1, penNumber)];
        int[] from = [.. Enumerable.Range(penNumber, width + 1 - penNumber)];
        var signs = GetMathSymbols(cell);
        Compare(cell + 1, signs, Symbol.GreaterThan_Right, Symbol.LessThan_Right);
        Compare(cell + width, signs, Symbol.GreaterThan_Below, Symbol.LessThan_Below);
        if (cell % width > 0)
            Compare(cell - 1, GetMathSymbols(cell - 1), Symbol.LessThan_Right, Symbol.GreaterThan_Right);
        if (cell >= width)
            Compare(cell - width, GetMathSymbols(cell - width), Symbol.LessThan_Below, Symbol.GreaterThan_Below);

        void Compare(int neighbor, Symbol sign, Symbol isSmaller, Symbol isLarger)
        {
            if (sign.HasFlag(isSmaller))
                RemovePencils(neighbor, from);
            else if (sign.HasFlag(isLarger))
                RemovePencils(neighbor, upTo);
        }
    }

    public override void computeAllPencilNumbers()
    {
        var marks = new FutoshikiMarks(width, FutoshikiSigns.Of(grid, width), [.. Enumerable.Range(0, grid.Length).Select(cell => (byte)Shown(cell))]);
        for (var cell = 0; cell < grid.Length; cell++)
            SetPencils(cell, Enumerable.Range(1, width).Where(digit => marks.Has(cell, digit)));
    }

    /// <summary>Earlier versions saved no list of the cells that were solved for coins. The ones solved here then stay locked.</summary>
    public override void restoreSave(byte[]? bytes) => base.restoreSave(bytes?.Length == playerGrid.Length ? FutoshikiSave.Write(bytes, Solved()) : bytes);

    /// <summary>Pencil marks count, too.</summary>
    protected override bool IsFilled(int cell) => playerGrid[cell] != 0;

    protected override void buildGrid()
    {
        for (var cell = 0; cell < grid.Length; cell++)
            playerGrid[cell] = FutoshikiContent.IsGiven(grid[cell]) ? NumberCell.Fixed : (ushort)0;
    }

    protected override void revealCells()
    {
        foreach (var cell in Revealed())
            playerGrid[cell] = Printed(cell);
        if (Difficulty == PuzzleDifficulty.Easy)
            computeAllPencilNumbers();
    }

    protected override bool TryRestore(byte[] save)
    {
        ulong solved = 0;
        var player = new byte[playerGrid.Length];
        if (!FutoshikiSave.TryRead(save, width, player, ref solved))
            return false;
        for (var cell = 0; cell < player.Length; cell++)
        {
            if (playerGrid[cell] == NumberCell.Fixed)
                continue;
            playerGrid[cell] = (ushort)(player[cell] & FutoshikiSave.AnyDigit | ((player[cell] & FutoshikiSave.Pencil) != 0 ? NumberCell.Pencil : 0));
            if ((solved & FutoshikiSigns.Bit(cell, width)) != 0)
                playerGrid[cell] |= NumberCell.HumanFixed;
        }
        // The save doesn't contain which cells the difficulty has revealed. If all of them are filled, they were revealed.
        var revealed = Revealed();
        if (revealed.All(cell => Shown(cell) == completedGrid[cell]))
            foreach (var cell in revealed)
                playerGrid[cell] = Printed(cell);
        return true;
    }

    private int[] Revealed()
    {
        var chosen = FutoshikiReveal.Choose(ID, width, Difficulty, grid);
        return [.. Enumerable.Range(0, grid.Length).Where(cell => (chosen & FutoshikiSigns.Bit(cell, width)) != 0)];
    }

    /// <summary>The bits of the cells that were solved for coins.</summary>
    private ulong Solved()
    {
        ulong solved = 0;
        for (var cell = 0; cell < playerGrid.Length; cell++)
            if ((playerGrid[cell] & NumberCell.HumanFixed) != 0)
                solved |= FutoshikiSigns.Bit(cell, width);
        return solved;
    }

    private ushort Printed(int cell) => (ushort)(NumberCell.Fixed | NumberCell.Digit(completedGrid[cell]));

    /// <summary>All cells in a cell's row and column.</summary>
    private IEnumerable<int> Lines(int cell)
    {
        for (var i = 0; i < width; i++)
        {
            yield return cell / width * width + i;
            yield return i * width + cell % width;
        }
    }
}
