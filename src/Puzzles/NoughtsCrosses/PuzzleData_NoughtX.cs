using Gridwise.Rules.NoughtsCrosses;

namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>A grid of noughts and crosses without three equal symbols in a line: the solution, and the player's symbols.
/// Cells are numbered row by row.</summary>
public sealed class PuzzleData_NoughtX : PuzzleData
{
    private byte[] grid = [];
    private byte[] playerData = [];

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(int size, byte[]? stored, byte[]? save, int completed)
    {
        if (size is < 3 or > NoughtsContent.LargestSide || stored?.Length != NoughtsContent.StoredLength(size))
            return false;
        width = height = (short)size;
        grid = NoughtsContent.Read(stored, size);
        playerData = PlayerSymbol.Start(grid);
        Difficulty = PuzzleDifficulty.NotSpecified;
        TakeCompletion(completed);
        RestoreProgress(save);
        return true;
    }

    protected override void Clear() => playerData = PlayerSymbol.Start(grid);

    protected override void PrepareDifficulty()
    {
        var revealed = NoughtsReveal.Count(grid, Difficulty);
        if (revealed > 0)
            PrepareReveal(() => NoughtsReveal.Apply(ID, revealed, grid, playerData));
    }

    public override byte[] GetSave() => [.. playerData];

    /// <summary>Symbols that were paid for are locked, so they become right if the publisher has corrected the puzzle since.</summary>
    protected override bool TryRestore(byte[] save)
    {
        if (!PlayerSymbol.TryRead(save, playerData))
            return false;
        for (var cell = 0; cell < grid.Length; cell++)
            if ((playerData[cell] & PlayerSymbol.HumanFixed) != 0)
                playerData[cell] = (byte)(PlayerSymbol.HumanFixed | PlayerSymbol.Solving(grid[cell]));
        return true;
    }

    public bool IsFull() => !grid.Index().Any(cell => NoughtsContent.IsOpen(cell.Item) && Placed(cell.Index) == PlayerSymbol.Blank);

    public override bool IsBlank() => !grid.Index().Any(cell => NoughtsContent.IsOpen(cell.Item) && Placed(cell.Index) != PlayerSymbol.Blank);

    public override void ForceCompleted()
    {
        for (var cell = 0; cell < grid.Length; cell++)
            if (NoughtsContent.IsOpen(grid[cell]))
                playerData[cell] = PlayerSymbol.Solving(grid[cell]);
        // Reveal the cells of the difficulty, so that they don't count as the player's.
        NoughtsReveal.Apply(ID, NoughtsReveal.Count(grid, Difficulty), grid, playerData);
        Completed = true;
        Blank = false;
        needsSaving = true;
    }

    protected override void ClearLastMove()
    {
        for (var cell = grid.Length - 1; cell >= 0; cell--)
        {
            if (!NoughtsContent.IsOpen(grid[cell]) || IsLocked(cell))
                continue;
            playerData[cell] = PlayerSymbol.Blank;
            return;
        }
    }

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        int open = 0;
        int filled = 0;
        int wrong = 0;
        for (var cell = 0; cell < grid.Length; cell++)
        {
            if (!NoughtsContent.IsOpen(grid[cell]))
                continue;
            open++;
            if (Placed(cell) != PlayerSymbol.Blank)
                filled++;
            if (isWrong(cell))
                wrong++;
        }
        filledPercentage = open == 0 ? 0 : filled * 100f / open;
        errorPercentage = open == 0 ? 0 : wrong * 100f / open;
    }

    /// <summary>Returns how to show a cell.</summary>
    /// <param name="startLetter">Whether the symbol was given or revealed by the difficulty.</param>
    /// <param name="solX">Whether the solution is an X.</param>
    /// <param name="player">The visible symbol: 1 for X, 0 for O, 2 for blank, -1 for a hole.</param>
    /// <param name="locked">Whether the symbol was placed by the paid helper.</param>
    public void GetData(int cell, out bool startLetter, out bool solX, out int player, out bool locked)
    {
        solX = (grid[cell] & NoughtsContent.X) != 0;
        startLetter = NoughtsContent.IsGiven(grid[cell]) || (playerData[cell] & PlayerSymbol.Fixed) != 0;
        locked = !startLetter && (playerData[cell] & PlayerSymbol.HumanFixed) != 0;
        player = startLetter
            ? solX
                ? 1
                : 0
            : grid[cell] == NoughtsContent.Hole
                ? -1
                : Placed(cell);
    }

    /// <summary>Enters a symbol. A locked one was paid for, and is permanent.</summary>
    public void SetData(int cell, bool X, bool lockIt)
    {
        if (!IsInside(cell))
            return;
        AddUndo(false);
        playerData[cell] = (byte)((X ? PlayerSymbol.X : PlayerSymbol.O) | (lockIt ? PlayerSymbol.HumanFixed : 0));
        Blank = false;
        needsSaving = true;
    }

    public void BlankData(int cell)
    {
        if (!IsInside(cell))
            return;
        AddUndo(false);
        playerData[cell] = PlayerSymbol.Blank;
        ComputeBlank();
        needsSaving = true;
    }

    public bool IsLocked(int cell) => IsInside(cell) && (playerData[cell] & (PlayerSymbol.Fixed | PlayerSymbol.HumanFixed)) != 0;

    /// <summary>Whether the cell shows a symbol, whoever entered it.</summary>
    public bool isSet(int cell) => IsInside(cell) && grid[cell] != NoughtsContent.Hole && playerData[cell] != PlayerSymbol.Blank;

    /// <summary>Whether the cell shows a symbol that the player has entered.</summary>
    public bool isSet2(int cell) => IsInside(cell) && NoughtsContent.IsOpen(grid[cell]) && !IsLocked(cell) && Placed(cell) != PlayerSymbol.Blank;

    public bool isX(int cell) => IsInside(cell) && NoughtsDeduction.Shown(grid[cell], playerData[cell]) == PlayerSymbol.X;

    public bool isO(int cell) => IsInside(cell) && NoughtsDeduction.Shown(grid[cell], playerData[cell]) == PlayerSymbol.O;

    public bool isWrong(int cell) =>
        IsInside(cell) && NoughtsContent.IsOpen(grid[cell]) && Placed(cell) != PlayerSymbol.Blank && Placed(cell) != PlayerSymbol.Solving(grid[cell]);

    /// <summary>The symbol that an open cell must have because of its neighbours: 1 for O, 2 for X, 0 if none is forced.</summary>
    public int IsThereASolvableSquareFromCurrentPoint(int cell) =>
        !IsInside(cell)
            ? 0
            : NoughtsDeduction.Forced(grid, playerData, width, cell) switch
            {
                PlayerSymbol.O => 1,
                PlayerSymbol.X => 2,
                _ => 0,
            };

    /// <summary>Checks whether every open cell has the right symbol.</summary>
    public bool isComplete(bool saveIfCompleted)
    {
        puzzleCompleted = 0;
        for (var cell = 0; cell < grid.Length; cell++)
            if (NoughtsContent.IsOpen(grid[cell]) && Placed(cell) != PlayerSymbol.Solving(grid[cell]))
                return false;
        Completed = true;
        if (saveIfCompleted)
            needsSaving = true;
        return true;
    }

    private bool IsInside(int cell) => (uint)cell < (uint)grid.Length;

    private byte Placed(int cell) => (byte)(playerData[cell] & PlayerSymbol.Symbol);
}
