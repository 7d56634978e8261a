namespace Gridwise.Puzzles.Digits;

/// <summary>The base class of games with digits. The player fills the selected cell with a pen or a pencil.
/// Equal digits are highlighted, and pencil marks disappear when they become impossible.</summary>
public abstract partial class DigitGame<TModel, TCell> : GridGame<TModel>
    where TModel : DigitPuzzle
    where TCell : DigitSquare, new()
{
    /// <summary>The maximum zoom increases by this for each cell in a row.</summary>
    private const float ZoomPerCell = 0.2f;

    private int selected = Nothing;
    private int HilightAllOf;
    private float penRemoveCrosshair;

    /// <summary>The cells, which are reused for all puzzles. There may be more than the board has.</summary>
    protected TCell[] Cells { get; private set; } = [];

    public required DigitBoard<TModel, TCell> Board { get; init; }

    // Set by the scene. Views for miniatures don't have these.
    public DigitKeys? Keys { get; set; }
    public HelpButton? helpButton_SolveCell { get; set; }
    public HelpButton? helpButton_ShowPencil { get; set; }
    public HelpButton? helpButton_CheckErrors { get; set; }

    protected sealed override CellBoard Grid => Board;

    protected sealed override bool TouchDraws => false;

    protected TCell? Selected => selected < 0 ? null : Cells[selected];

    /// <summary>The seconds after writing a digit with the pointer until the selection is cleared; 0 to keep it.</summary>
    protected virtual float SelectionStays => 2.5f;

    /// <summary>Whether all cells with the selected digit are highlighted.</summary>
    protected virtual bool LightsEqualDigits => true;

    /// <summary>The text on the pen's key of a digit.</summary>
    protected virtual string CountOf(int digit) => $"{Model!.GetNumberUsed(digit)}/{Model.Width}";

    /// <summary>Whether a digit has been placed as often as possible, so that it can only be erased.</summary>
    protected virtual bool IsUsedUp(int digit) => Model!.GetNumberUsed(digit) == Model.Width;

    /// <summary>Checks whether a digit may be written. If not, shows the reason.</summary>
    protected virtual bool MayPen(int cell, int number) => true;

    /// <summary>Whether a click on a given cell leaves the selection where it is. Otherwise, it highlights the digit, and nothing is selected.</summary>
    protected virtual bool PassesPrinted => false;

    /// <summary>Whether a double click or a long press can select a given cell. It then highlights no pencil marks.</summary>
    protected virtual bool HoldsPrinted => false;

    /// <summary>Whether it sounds when the selection is cleared by a click beside the cells, or by the check for errors.</summary>
    protected virtual bool SoundsCleared => false;

    /// <summary>Whether the helper can solve the selected cell.</summary>
    protected virtual bool CanSolve(TCell cell) => !cell.IsFixed();

    /// <summary>Shows information that depends on the digits, such as whether sums are right.</summary>
    protected virtual void ShowSums(TModel model, bool animate) { }

    // Cells

    /// <summary>Selects an open cell, or highlights the digit of a given one. -1 clears the selection.</summary>
    public void Clicked_Cell(int cellID)
    {
        var before = selected;
        if (!Select(cellID, out var cell))
            return;
        var passes = PassesPrinted && cell.IsFixed();
        if (!cell.pencil && !passes)
            HilightAllOf = cell.FirstNumber;
        // With the keyboard, only select the cell under the cursor, as typed digits have to appear there.
        if (cell.IsFixed())
            selected = passes && !ByKeys ? before : Nothing;
        SoundChosen();
        UpdateUI();
    }

    /// <summary>Erases a written digit.</summary>
    public void DoubleClicked_Cell(int cellID)
    {
        if (!Select(cellID, out var cell))
            return;
        if (cell.IsPenned())
        {
            Model!.AddUndo(false);
            cell.RemovePen();
            Store();
        }
        HilightAllOf = LitBy(cell);
        Hold(cell);
    }

    /// <summary>Writes the only pencil mark of a cell as its digit.</summary>
    public void LongPress_Cell(int cellID)
    {
        if (!Select(cellID, out var cell))
            return;
        if (cell.IsSinglePencil() && MayPen(cellID, cell.GetNumber()))
        {
            Model!.AddUndo(false);
            cell.ConvertToPen();
            AfterPen();
        }
        if (!cell.IsFixed() || HoldsPrinted)
            HilightAllOf = LitBy(cell);
        Hold(cell);
    }

    // Digits

    public void Clicked_Pen(int number)
    {
        if (Model is null || announcedCompleted)
            return;
        if (Selected is { } target && !target.IsFixed() && target.Word != NumberCell.Digit(number) && !IsUsedUp(number) && !MayPen(selected, number))
            return;
        if (!BeginEntry(number, out var cell))
            return;
        if (cell is not null)
        {
            var written = cell.PenNumber(number, true);
            // A keyboard user continues from this cell, so keep it selected.
            penRemoveCrosshair = ByKeys ? 0 : SelectionStays;
            if (written)
                AfterPen();
            else
                Store();
        }
        UpdateUI();
    }

    public void Clicked_Pencil(int number)
    {
        if (!BeginEntry(number, out var cell))
            return;
        cell?.PencilNumber(number, true);
        Store();
        UpdateUI();
    }

    /// <summary>Adds pencil marks for all digits up to this one that the surrounding cells leave possible.</summary>
    public void Clicked_Pencil_Long(int number)
    {
        if (!BeginEntry(number, out var cell))
            return;
        cell?.PencilNumbers(Enumerable.Range(1, number).Except(Model!.GetGroupNumbers(selected)));
        Store();
        UpdateUI();
    }

    /// <summary>Clears the selected cell.</summary>
    public void Clicked_Erase()
    {
        if (Model is not { } model || announcedCompleted || Selected is not { IsEmpty: false } cell)
            return;
        penRemoveCrosshair = 0;
        HilightAllOf = 0;
        model.AddUndo(false);
        cell.ClearNumber();
        Store();
        Sfx.Play("SelectLetter");
        UpdateUI();
    }

    // Paid helpers

    public void Clicked_SolveCell() => HelpOn(helpButton_SolveCell!, Clicked_CheckForErrors, model =>
        {
            if (Selected is null && !SelectFirstOpen())
                return false;
            if (Selected is not { } cell || cell.IsFixed())
                return false;
            Tournaments.Record_PuzzleUsedHelper(puzzleID, puzzleType, "solvecell");
            cell.Solve();
            AfterPen();
            HilightAllOf = cell.Solution;
            penRemoveCrosshair = 0;
            selected = Nothing;
            UpdateUI();
            return true;
        });

    public void Clicked_ShowPencilNumbers() => HelpOn(helpButton_ShowPencil!, Clicked_CheckForErrors, model =>
        {
            Tournaments.Record_PuzzleUsedHelper(puzzleID, puzzleType, "showpencils");
            penRemoveCrosshair = 0;
            // Undo restores the player's own marks in one step.
            model.AddUndo(false);
            model.computeAllPencilNumbers();
            model.ComputeBlank();
            model.ForceSave();
            ShowModel(model);
            return true;
        });

    public void Clicked_CheckForErrors()
    {
        var before = selected;
        CheckForErrors(helpButton_CheckErrors!);
        SoundCleared(before);
    }

    protected override bool CanHelp(HelpButton helper) =>
        helper == helpButton_SolveCell ? Selected is { } cell && CanSolve(cell)
        : helper == helpButton_ShowPencil ? Model!.canAddPencils()
        : Enumerable.Range(0, Board.Count).Any(cell => Cells[cell].IsPenned());

    protected override bool IsFull(TModel model) =>
        !Enumerable.Range(0, Board.Count).Any(cell => Cells[cell] is { Solution: > 0 } open && !open.IsFixed() && !open.IsPenned());

    protected override bool ShufflesErrors => true;

    protected override float ErrorDelay(int place, int count) => 0.1f + 0.4f * (place + 1) / count;

    protected override IEnumerable<int> WrongCells(TModel model) => Enumerable.Range(0, Board.Count).Where(model.IsWrong);

    // The board

    protected override void ShowBoard(TModel model)
    {
        selected = Nothing;
        HilightAllOf = 0;
        penRemoveCrosshair = 0;
        if (Cells.Length < model.Width * model.Height)
            Cells = [.. Cells, .. Enumerable.Range(Cells.Length, model.Width * model.Height - Cells.Length).Select(static _ => new TCell())];
        foreach (var cell in Cells)
            cell.ClearHilightAndError();
        Board.Small = RenderingForTexture && TileSize != TileRecord.GridSize.Width2Height2;
        Board.Lay(Cells, model);
        Keys?.Show(model.LargestDigit);
        if (Zoom is not null)
            Zoom.maxZoom = Math.Max(1, model.Width * ZoomPerCell);
        OpenZoom();
        LastCell = Board.MiddleCell;
    }

    protected override void ShowModel(TModel model)
    {
        penRemoveCrosshair = 0;
        for (var cell = 0; cell < Board.Count; cell++)
        {
            Cells[cell].ClearError();
            ShowCell(model, cell);
        }
        ShowSums(model, false);
        // After undo, the selected cell may show another digit.
        if (Selected is { } open)
            HilightAllOf = open.pencil ? 0 : open.FirstNumber;
        UpdateUI();
    }

    protected virtual void ShowCell(TModel model, int cell) => model.SetupCell(cell, Cells[cell]);

    /// <summary>With the keyboard, the selection stays at the cursor, as the next digit has to appear there.</summary>
    protected override bool KeepsSelection => ByKeys;

    public override void MorePanelAppearing()
    {
        if (!KeepsSelection)
            ClearSelection();
    }

    protected override void ClearSelection()
    {
        ByKeys = false;
        selected = Nothing;
        HilightAllOf = 0;
        penRemoveCrosshair = 0;
        UpdateUI();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (penRemoveCrosshair <= 0)
            return;
        penRemoveCrosshair -= Clock.FrameTime;
        if (penRemoveCrosshair > 0)
            return;
        selected = Nothing;
        UpdateUI();
    }

    /// <summary>Updates the numbers of used digits and everything that depends on them. Called after every entry.</summary>
    private void UpdateUI()
    {
        Board.Repaint();
        if (RenderingForTexture || Model is not { } model)
            return;
        model.computeNumbersUsed();
        CheckCompletion();

        var chosen = Selected is { } open && !open.IsFixed() ? open : null;
        Board.Selected = selected;
        for (var cell = 0; cell < Board.Count; cell++)
            Cells[cell]
                .Hilight(
                    cell == selected ? -1
                    : LightsEqualDigits ? HilightAllOf
                    : 0
                );
        for (var digit = 1; digit <= model.LargestDigit; digit++)
            Keys?.Show(digit, CountOf(digit), IsUsedUp(digit), chosen?.Contains(digit) == true, chosen?.pencil == true);
        UpdateHelperButtons();
    }

    /// <summary>Selects the cell that was touched. If there is none, clears the selection and returns false.</summary>
    private bool Select(int cellID, out TCell cell)
    {
        cell = null!;
        if (Model is null || announcedCompleted)
            return false;
        HilightAllOf = 0;
        penRemoveCrosshair = 0;
        var before = selected;
        selected = cellID;
        if (cellID < 0)
        {
            SoundCleared(before);
            UpdateUI();
            return false;
        }
        LastCell = cellID;
        cell = Cells[cellID];
        EscapeLetsGo(() => selected >= 0);
        return true;
    }

    private void SoundCleared(int before)
    {
        if (SoundsCleared && before >= 0 && selected < 0)
            SoundChosen();
    }

    /// <summary>The digit that a double click or a long press on a cell highlights.</summary>
    private int LitBy(TCell cell) => HoldsPrinted && cell.pencil ? 0 : cell.FirstNumber;

    /// <summary>Finishes a double click or a long press.</summary>
    private void Hold(TCell cell)
    {
        if (cell.IsFixed() && !HoldsPrinted)
            selected = Nothing;
        UpdateUI();
    }

    /// <summary>The first step of all digit keys. Without a selected cell, they only highlight the digit.
    /// If a digit is used up, it can only be erased.</summary>
    private bool BeginEntry(int number, out TCell? cell)
    {
        cell = Selected;
        if (Model is null || announcedCompleted)
            return false;
        penRemoveCrosshair = 0;
        HilightAllOf = number;
        if (cell?.IsFixed() == true)
            (selected, cell) = (Nothing, null);
        var refused = cell?.Contains(number) == false && IsUsedUp(number);
        Sfx.Play(refused ? "PuzzleIncorrectWord" : "SelectLetter");
        if (cell is null)
            return true;
        if (refused)
        {
            // Show where the digit is.
            UpdateUI();
            return false;
        }
        Model.AddUndo(false);
        return true;
    }

    /// <summary>Writes the selected cell to the puzzle.</summary>
    private void Store()
    {
        if (selected < 0)
            return;
        Model!.StoreCell(selected, Cells[selected]);
        ShowSums(Model, true);
    }

    /// <summary>Removes the pencil marks that the new digit rules out.</summary>
    private void AfterPen()
    {
        Store();
        Model!.UpdatePencils(selected, Cells[selected].FirstNumber);
        for (var cell = 0; cell < Board.Count; cell++)
            Model.SetupCell(cell, Cells[cell]);
    }

    private bool SelectFirstOpen()
    {
        selected = Array.FindIndex(Cells, 0, Board.Count, static cell => cell.Solution > 0 && !cell.IsFixed());
        if (selected >= 0)
            LastCell = selected;
        return selected >= 0;
    }
}
