namespace Gridwise.Games.Sudoku;

/// <summary>Plays Sudoku and Killer Sudoku: what each touch and key does, what is highlighted, and what the helpers do.</summary>
public sealed partial class SudokuGame : GameView<PuzzleData_Sudoku>
{
    private const int Nothing = -1;

    /// <summary>A selection is dropped so long after a digit was written by hand.</summary>
    private const float SelectionStays = 2.5f;

    public static readonly Color orangeColor = Theme.Chosen;
    public static readonly Color blueColor = Theme.Action;

    private readonly SudokuCell_hand[] sudokuCells = [.. Enumerable.Range(0, 81).Select(static _ => new SudokuCell_hand())];
    private int activeCellX = Nothing, activeCellY = Nothing;
    private int lastX, lastY;
    private int HilightAllOf;
    private float penRemoveCrosshair;

    // Set by the scene; a view for miniatures has only the board.
    public SudokuBoard Board { get; set; } = null!;
    public IReadOnlyList<SudokuNumberButton> numberButtons { get; set; } = [];
    public IReadOnlyList<SudokuPencilButton> pencilButtons { get; set; } = [];
    public HelpButton? helpButton_SolveCell { get; set; }
    public HelpButton? helpButton_ShowPencil { get; set; }
    public HelpButton? helpButton_CheckErrors { get; set; }

    /// <summary>Killer Sudoku has the prices of Sudoku.</summary>
    protected override PuzzleType PriceKind => PuzzleType.Sudoku;

    /// <summary>The size as it is reported: 0 for 4 cells a side, 1 for 6, 2 for 9.</summary>
    protected override int SubType => Model?.Width switch { 4 => 0, 6 => 1, _ => 2 };

    /// <summary>The cells of this puzzle with their columns and rows.</summary>
    private IEnumerable<(int X, int Y, SudokuCell_hand Cell)> Cells
    {
        get
        {
            for (var i = 0; i < Model!.Width * Model.Height; i++) yield return (i % Model.Width, i / Model.Width, sudokuCells[i]);
        }
    }

    private SudokuCell_hand? Selected => activeCellX < 0 ? null : CellAt(activeCellX, activeCellY);

    // Cells

    /// <summary>Selects an open cell, or highlights the digit of a printed one. -1 selects nothing.</summary>
    public void Clicked_Cell(int cellID)
    {
        if (!Touch(cellID, out var cell)) return;
        if (!cell.pencil) HilightAllOf = First(cell);
        if (cell.IsFixed()) Deselect();
        Sfx.Play("SelectWord");
        UpdateUI();
    }

    /// <summary>Wipes out a written digit.</summary>
    public void DoubleClicked_Cell(int cellID)
    {
        if (!Touch(cellID, out var cell)) return;
        if (cell.IsFixed()) Deselect();
        else if (cell.IsPenned())
        {
            Model!.AddUndo(false);
            cell.RemovePen();
        }
        HilightAllOf = First(cell);
        UpdateUI();
    }

    /// <summary>Writes down the only pencil mark of a cell.</summary>
    public void LongPress_Cell(int cellID)
    {
        if (!Touch(cellID, out var cell)) return;
        if (cell.IsFixed()) Deselect();
        else
        {
            if (cell.IsSinglePencil())
            {
                var mark = cell.GetNumber();
                if (!MayPen(cell, mark)) return;
                Model!.AddUndo(false);
                cell.ConvertToPen();
                AfterPen(mark);
            }
            HilightAllOf = First(cell);
        }
        UpdateUI();
    }

    // Digits

    public void Clicked_Pen(int number)
    {
        if (Model is not { } model || announcedCompleted) return;
        if (Selected is { } target && !MayPen(target, number)) return;
        if (!BeginEntry(model, number, out var cell)) return;
        if (cell is not null)
        {
            var written = cell.PenNumber(number, true);
            // Who plays by keys goes on from here.
            penRemoveCrosshair = byKeys ? 0 : SelectionStays;
            if (written) AfterPen(number);
        }
        UpdateUI();
    }

    public void Clicked_Pencil(int number)
    {
        if (Model is not { } model || announcedCompleted || !BeginEntry(model, number, out var cell)) return;
        cell?.PencilNumber(number, true);
        UpdateUI();
    }

    /// <summary>Notes all digits up to this one that block, row and column leave over.</summary>
    public void Clicked_Pencil_Long(int number)
    {
        if (Model is not { } model || announcedCompleted || !BeginEntry(model, number, out var cell)) return;
        if (cell is not null)
        {
            var taken = model.GetGroupNumbers(activeCellX, activeCellY).ToHashSet();
            for (var i = 0; i < model.Width; i++)
            {
                taken.Add(CellAt(i, activeCellY).GetNumber());
                taken.Add(CellAt(activeCellX, i).GetNumber());
            }
            cell.PencilNumbers([.. Enumerable.Range(1, number).Where(digit => !taken.Contains(digit))]);
        }
        UpdateUI();
    }

    /// <summary>Empties the selected cell.</summary>
    public void Clicked_Erase()
    {
        if (Model is not { } model || announcedCompleted || Selected is not { numbers.Count: > 0 } cell) return;
        penRemoveCrosshair = 0;
        HilightAllOf = 0;
        model.AddUndo(false);
        cell.ClearNumber();
        Sfx.Play("SelectLetter");
        UpdateUI();
    }

    // Paid helpers

    public void Clicked_SolveCell() => UseHelper(helpButton_SolveCell!, model =>
    {
        if (ErrorsComeFirst()) return false;
        if (Selected is null && !SelectFirstOpen(model)) return false;
        var cell = Selected!;
        Tournaments.Record_PuzzleUsedHelper(puzzleID, puzzleType, "solvecell");
        model.AddUndo(false);
        cell.Solve();
        UpdatePencils(activeCellX, activeCellY, cell.Solution);
        HilightAllOf = cell.Solution;
        penRemoveCrosshair = 0;
        Deselect();
        UpdateUI();
        return true;
    });

    public void Clicked_ShowPencilNumbers() => UseHelper(helpButton_ShowPencil!, model =>
    {
        if (ErrorsComeFirst()) return false;
        Tournaments.Record_PuzzleUsedHelper(puzzleID, puzzleType, "showpencils");
        penRemoveCrosshair = 0;
        model.AddUndo(false);
        model.computeAllPencilNumbers();
        model.needsSaving = true;
        ShowModel(model);
        return true;
    });

    public void Clicked_CheckForErrors() => CheckForErrors(helpButton_CheckErrors!);

    protected override bool CanHelp(HelpButton helper) =>
        helper == helpButton_SolveCell ? Selected is not null :
        helper == helpButton_ShowPencil ? Model!.canAddPencils() :
        Model!.GetPennedCells() > 0;

    protected override bool AnyErrors(PuzzleData_Sudoku model) => returnErrors().Count > 0;

    /// <summary>The wrong digits turn white on red, one after the other.</summary>
    protected override void ShowErrors(PuzzleData_Sudoku model)
    {
        var errors = returnErrors().ToArray();
        World.Random.Shuffle(errors);
        for (var i = 0; i < errors.Length; i++) errors[i].ShowError(0.1f + 0.4f * (i + 1) / errors.Length);
    }

    // The board

    protected override void ShowBoard(PuzzleData_Sudoku model)
    {
        Deselect();
        HilightAllOf = 0;
        penRemoveCrosshair = 0;
        (lastX, lastY) = (model.Width / 2, model.Height / 2);
        Pencilling = byKeys = false;
        foreach (var cell in sudokuCells) cell.ClearHilightAndError();
        Board.Small = RenderingForTexture && TileSize != Puzzle_Panel.GridSize.Width2Height2;
        Board.Show(sudokuCells, model);
        foreach (var key in numberButtons) key.Node.Active = key.Digit <= model.Width;
        foreach (var key in pencilButtons) key.Node.Active = key.Digit <= model.Width;
    }

    protected override void ShowModel(PuzzleData_Sudoku model)
    {
        foreach (var (x, y, cell) in Cells)
        {
            model.SetupCell(y, x, cell);
            if (model.Killer) model.SetupKillerCage(y, x, cell);
            else cell.HideKillerCage();
        }
        UpdateCages(model);
        UpdateUI();
    }

    protected override void InkChanged(PuzzleData_Sudoku model) => Board.Repaint();

    protected override void ClearSelection()
    {
        Deselect();
        HilightAllOf = 0;
        penRemoveCrosshair = 0;
        UpdateUI();
    }

    /// <summary>A wave runs over the board from where the last digit was written.</summary>
    protected override void OnCompleted(PuzzleData_Sudoku model)
    {
        foreach (var (x, y, cell) in Cells) cell.Wave(0.15f + 0.07f * MathF.Sqrt((x - lastX) * (x - lastX) + (y - lastY) * (y - lastY)));
    }

    protected override void OnFrame()
    {
        if (Model is null) return;
        if (HasNewKeys) TakeKeys();
        if (penRemoveCrosshair <= 0) return;
        penRemoveCrosshair -= Clock.FrameTime;
        if (penRemoveCrosshair > 0) return;
        Deselect();
        UpdateUI();
    }

    /// <summary>After every entry: hands the cells to the model, counts, and shows what follows.</summary>
    private void UpdateUI()
    {
        Board.Repaint();
        if (RenderingForTexture || Model is not { } model) return;
        foreach (var (x, y, cell) in Cells) model.StoreCell(y, x, cell);
        model.computeNumbersUsed();
        UpdateCages(model);
        CheckCompletion();

        var selected = Selected;
        Board.Selected = (activeCellY, activeCellX);
        Board.Cursor = byKeys && selected is null && !announcedCompleted ? lastY * model.Width + lastX : Nothing;
        foreach (var (_, _, cell) in Cells) cell.Hilight(cell == selected ? -1 : HilightAllOf);
        foreach (var key in numberButtons)
        {
            var used = model.GetNumberUsed(key.Digit);
            key.CountText = $"{used}/{model.Width}";
            key.Greyed = used == model.Width;
            key.Chosen = selected is { pencil: false } && selected.Contains(key.Digit);
        }
        foreach (var key in pencilButtons)
        {
            key.Greyed = model.GetNumberUsed(key.Digit) == model.Width;
            key.Chosen = selected is { pencil: true } && selected.Contains(key.Digit);
        }
        UpdateHelperButtons();
    }

    private void UpdateCages(PuzzleData_Sudoku model)
    {
        if (!model.Killer) return;
        foreach (var cage in model.ValidateCages())
            foreach (var cell in cage.Cells) sudokuCells[cell].SetKillerCageColor(cage.Full, cage.Correct);
    }

    private void Deselect() => activeCellX = activeCellY = Nothing;

    private SudokuCell_hand CellAt(int x, int y) => sudokuCells[y * Model!.Width + x];

    private static int First(SudokuCell cell) => cell.numbers.Count > 0 ? cell.numbers[0] : 0;

    /// <summary>Selects the touched cell; false when there is none, and then nothing is selected.</summary>
    private bool Touch(int cellID, out SudokuCell_hand cell)
    {
        cell = null!;
        if (Model is null || announcedCompleted) return false;
        HilightAllOf = 0;
        penRemoveCrosshair = 0;
        if (cellID < 0)
        {
            Deselect();
            UpdateUI();
            return false;
        }
        (activeCellX, activeCellY) = (lastX, lastY) = (cellID & 15, cellID >> 4);
        cell = Selected!;
        return true;
    }

    /// <summary>Looks whether a digit may be written. If not, the cell that has it already swells, and an empty one flashes red.</summary>
    private bool MayPen(SudokuCell_hand cell, int number)
    {
        if (cell.IsFixed() || !cell.pencil && cell.Contains(number) || IsUsedUp(number)) return true;
        if (Model!.CanPen(activeCellX, activeCellY, number, out var x, out var y)) return true;
        CellAt(x, y).PulsePen();
        if (!cell.IsPenned()) cell.PulseError();
        return false;
    }

    private bool IsUsedUp(int number) => Model!.GetNumberUsed(number) == Model.Width;

    /// <summary>What all digit keys begin with. Without a selected cell they only highlight; a used-up digit can only be taken back.</summary>
    private bool BeginEntry(PuzzleData_Sudoku model, int number, out SudokuCell_hand? cell)
    {
        cell = Selected;
        penRemoveCrosshair = 0;
        HilightAllOf = number;
        Sfx.Play("SelectLetter");
        if (cell is null) return true;
        if (IsUsedUp(number) && !cell.Contains(number)) return false;
        model.AddUndo(false);
        return true;
    }

    /// <summary>Takes away the pencil marks that a written digit has made impossible.</summary>
    private void AfterPen(int number)
    {
        UpdatePencils(activeCellX, activeCellY, number);
        if (Model is not { Killer: true } model) return;
        // The cages are looked at with the new digit in place; its cell goes on moving.
        foreach (var (x, y, cell) in Cells) model.StoreCell(y, x, cell);
        if (!model.reduceKillerCagePencils()) return;
        foreach (var (x, y, cell) in Cells)
            if (cell != Selected) model.SetupCell(y, x, cell);
    }

    private void UpdatePencils(int cellX, int cellY, int penNumber)
    {
        var model = Model!;
        foreach (var (x, y, cell) in Cells)
        {
            var sameBlock = x / model.BlockWidth == cellX / model.BlockWidth && y / model.BlockHeight == cellY / model.BlockHeight;
            if (x == cellX != (y == cellY) || sameBlock && (x, y) != (cellX, cellY)) cell.RemovePencilNumber(penNumber);
        }
        if (!model.Killer) return;
        model.CageGetInvalidNumbers(cellX, cellY, penNumber, out var cageCells, out var invalid);
        foreach (var digit in invalid ?? [])
            foreach (var cageCell in cageCells) sudokuCells[cageCell].RemovePencilNumber(digit);
    }

    /// <summary>The cells whose written digit is wrong.</summary>
    private List<SudokuCell_hand> returnErrors() => [.. Cells.Select(static place => place.Cell).Where(static cell => cell.IsWrong())];

    /// <summary>Neither a solved cell nor marks are sold on a board with errors: the player hears of those first.</summary>
    private bool ErrorsComeFirst()
    {
        if (returnErrors().Count == 0) return false;
        Clicked_CheckForErrors();
        return true;
    }

    private bool SelectFirstOpen(PuzzleData_Sudoku model)
    {
        var open = Array.FindIndex(sudokuCells, 0, model.Width * model.Height, static cell => !cell.IsFixed());
        if (open < 0) return false;
        (activeCellX, activeCellY) = (lastX, lastY) = (open % model.Width, open / model.Width);
        return true;
    }
}
