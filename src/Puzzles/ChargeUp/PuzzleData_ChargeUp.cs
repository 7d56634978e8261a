using Gridwise.Rules.ChargeUp;

namespace Gridwise.Puzzles.ChargeUp;

/// <summary>A puzzle of cars and chargers: the solution, and the player's marks.
/// Each byte of the player's data contains a cell's type, the side of its connection, and whether it is locked.</summary>
public sealed partial class PuzzleData_ChargeUp : PuzzleData
{
    private const byte lockedMask = 128;

    private CellType[] Grid = [];
    private byte[] PlayerData = [];

    /// <summary>The number of cars in each row.</summary>
    public int[] hNumbers { get; private set; } = [];

    public int[] vNumbers { get; private set; } = [];

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(int w, int h, byte[]? p, byte[]? save, int completed)
    {
        if (w is < 1 or > ChargeUpContent.MostColumns || h is < 1 or > ChargeUpContent.MostRows || p is null || p.Length < ChargeUpContent.StoredLength(w * h))
            return false;
        (width, height) = ((short)w, (short)h);
        Grid = ChargeUpContent.Read(p, w * h);
        hNumbers = [.. Enumerable.Range(0, h).Select(y => Enumerable.Range(0, w).Count(x => IsSolutionTent(x, y)))];
        vNumbers = [.. Enumerable.Range(0, w).Select(x => Enumerable.Range(0, h).Count(y => IsSolutionTent(x, y)))];
        Restart();
        TakeCompletion(completed);
        RestoreProgress(save);
        return true;
    }

    protected override void Clear() => PlayerData = [.. Grid.Select(static type => type == CellType.Charger ? (byte)type : (byte)0)];

    protected override void PrepareDifficulty()
    {
        var revealed = ChargeUpReveal.Cells(NewSolver(), Difficulty).ToArray();
        if (revealed.Length > 0)
        {
            PrepareReveal(() =>
            {
                foreach (var cell in revealed)
                    PlayerData[cell] = (byte)((byte)Grid[cell] | lockedMask);
            });
        }
    }

    public override byte[] GetSave() => [.. PlayerData];

    protected override bool TryRestore(byte[] save)
    {
        if (!IsSound(save))
            return false;
        save.CopyTo(PlayerData, 0);
        for (var cell = 0; cell < PlayerData.Length; cell++)
        {
            // Unlock wrong cells, so that the player can correct them.
            if (IsWrong(cell % width, cell / width))
                PlayerData[cell] &= unchecked((byte)~lockedMask);
        }
        RefreshConnections();
        return true;
    }

    public override bool IsBlank() => Array.TrueForAll(PlayerData, static player => TypeOf(player) is CellType.Blank or CellType.Charger);

    public override void ForceCompleted()
    {
        for (var cell = 0; cell < Grid.Length; cell++)
            PlayerData[cell] = (byte)((byte)Grid[cell] | PlayerData[cell] & lockedMask);
        RefreshConnections();
        Blank = false;
        Completed = true;
        needsSaving = true;
    }

    protected override void ClearLastMove()
    {
        for (var cell = Grid.Length - 1; cell >= 0; cell--)
        {
            if (Grid[cell] == CellType.Floor && SetPlayerCell(cell % width, cell / width, CellType.Blank))
                return;
        }
    }

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        int filled = 0;
        int errors = 0;
        for (var cell = 0; cell < Grid.Length; cell++)
        {
            if (TypeOf(PlayerData[cell]) != CellType.Blank)
                filled++;
            if (IsWrong(cell % width, cell / width))
                errors++;
        }
        filledPercentage = Grid.Length == 0 ? 0 : filled * 100f / Grid.Length;
        errorPercentage = Grid.Length == 0 ? 0 : errors * 100f / Grid.Length;
    }

    /// <summary>The player's mark in a cell; the given type if the cell is outside the board.</summary>
    public CellType GetPlayerCell(int x, int y, CellType oobType = CellType.Blank) => IsInside(x, y) ? TypeOf(PlayerData[At(x, y)]) : oobType;

    /// <summary>Marks a cell or clears it. False if it already has that mark or is locked.</summary>
    public bool SetPlayerCell(int x, int y, CellType state)
    {
        if (IsLocked(x, y) || GetPlayerCell(x, y) == state)
            return false;
        PlayerData[At(x, y)] = (byte)state;
        RefreshConnections();
        ComputeBlank();
        return needsSaving = true;
    }

    public bool IsLocked(int x, int y) => !IsInside(x, y) || (PlayerData[At(x, y)] & lockedMask) != 0;

    public void LockCell(int x, int y)
    {
        if (IsInside(x, y))
            PlayerData[At(x, y)] |= lockedMask;
    }

    public bool IsSolutionTent(int x, int y) => Grid[At(x, y)] == CellType.Car;

    public bool isCar(int x, int y) => GetPlayerCell(x, y) == CellType.Car;

    public bool IsWrong(int x, int y) =>
        GetPlayerCell(x, y) is not CellType.Blank and var type && Grid[At(x, y)] is not CellType.Charger and var solution && type != solution;

    public bool AnyErrors() => Enumerable.Range(0, Grid.Length).Any(cell => IsWrong(cell % width, cell / width));

    /// <summary>Whether there are any marks that could be wrong.</summary>
    public bool IsAnyMarked() => Array.Exists(PlayerData, static player => (player & lockedMask) == 0 && TypeOf(player) is CellType.Floor or CellType.Car);

    /// <summary>Whether every cell is marked correctly.</summary>
    public override bool IsCompleted() => !Array.Exists(PlayerData, static player => TypeOf(player) == CellType.Blank) && !AnyErrors();

    /// <summary>Whether two cars touch, even if only diagonally.</summary>
    public bool AnyCarsTouching()
    {
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
            if (isCar(x, y) && (isCar(x + 1, y) || isCar(x, y + 1) || isCar(x - 1, y + 1) || isCar(x + 1, y + 1)))
                return true;
        return false;
    }

    /// <summary>Finds the next step. Returns the new type of each cell that it changes; null if there is nothing to find.</summary>
    public byte[]? SuggestMove() => NewSolver().ComputeMove(CampsiteSolver.HighestLevel);

    private CampsiteSolver NewSolver()
    {
        var solver = new CampsiteSolver();
        solver.Setup(Grid, hNumbers, vNumbers);
        solver.SetGrid(PlayerData);
        return solver;
    }

    /// <summary>Whether a save has a byte per cell, and the chargers in the right places.</summary>
    private bool IsSound(byte[] save) =>
        save.Length == Grid.Length && save.Zip(Grid).All(static cell => TypeOf(cell.First) == CellType.Charger == (cell.Second == CellType.Charger));

    private int At(int x, int y) => y * width + x;

    private bool IsInside(int x, int y) => (uint)x < (uint)width && (uint)y < (uint)height;

    private static CellType TypeOf(byte player) => (CellType)player & CellType.Mask;
}
