using System.Numerics;
using Gridwise.Rules.NoughtsCrosses;

namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>The game of noughts and crosses. Touching a cell offers O and X, which the player taps or drags to.</summary>
public sealed partial class NoughtXGame : GridGame<PuzzleData_NoughtX>
{
    /// <summary>A shorter drag counts as a tap.</summary>
    private const float ShortDrag = 20;

    /// <summary>The maximum cell size. Small grids don't fill the whole width.</summary>
    private const float LargestCell = 220;

    private readonly ZeroOrXCell[] CellList =
    [
        .. Enumerable.Range(0, NoughtsContent.LargestSide * NoughtsContent.LargestSide).Select(static _ => new ZeroOrXCell()),
    ];
    private int selected_CellID = Nothing;
    private bool dragged;
    private Vector2 dragDirection;
    private string DragOverName = "";

    public required NoughtXBoard Board { get; init; }

    // Set by the scene. Views for miniatures don't have these.

    /// <summary>The two buttons that appear on the touched cell.</summary>
    public SymbolChooser? NoughtAndCrossObject { get; set; }

    public HelpButton? revealCell { get; set; }
    public HelpButton? checkForErrors { get; set; }

    protected override CellBoard Grid => Board;

    private bool ChooserIsOpen => NoughtAndCrossObject?.IsOpen == true;

    // Pointer input. For the functions that the scene calls, cells are numbered from 1.

    protected override void CellTapped(int cell, TouchData touch) => Begin_Touch_Cell(cell + 1);

    protected override void CellDoubleTapped(int cell, TouchData touch) => Clicked_Cell_Long(cell + 1);

    protected override void CellHeld(int cell, TouchData touch) => Clicked_Cell_Long(cell + 1);

    protected override void TouchMoved(TouchData touch) => LetterDragged(touch.localPosition - touch.start, touch.activeObject?.Name ?? "");

    protected override void TouchEnded(TouchData touch) => End_Touch_Cell();

    /// <summary>Called when a cell is touched. Offers O and X there, or closes them if they are open.</summary>
    public void Begin_Touch_Cell(int cellID)
    {
        (DragOverName, dragged) = ("", false);
        var cell = cellID - 1;
        if (Model is not { } model || announcedCompleted)
            return;
        if (!IsPlayers(model, cell))
        {
            RemoveInputButtons();
            return;
        }
        if (cell == selected_CellID && ChooserIsOpen && !model.isSet(cell))
        {
            RemoveInputButtons();
            return;
        }
        Select(cell);
        ShowInputButtons(cell, model.isSet(cell));
        Sfx.Play("SelectWord");
        UpdateHelperButtons();
    }

    /// <summary>Called while the finger is dragged towards a symbol. The last one that it has passed counts.</summary>
    public void LetterDragged(Vector2 direction, string name)
    {
        if (!ChooserIsOpen)
            return;
        dragged = true;
        dragDirection = direction;
        if (name is not (SymbolChooser.Cross or SymbolChooser.Nought))
            return;
        DragOverName = name;
        NoughtAndCrossObject!.Light(name);
    }

    public void End_Touch_Cell()
    {
        if (!dragged || !ChooserIsOpen)
            return;
        dragged = false;
        if (dragDirection.Length() < ShortDrag)
            return;
        if (DragOverName.Length > 0)
            Choose(DragOverName == SymbolChooser.Cross);
        else
            RemoveInputButtons();
    }

    /// <summary>Removes a cell's symbol. If it has none, the choice that the touch has opened stays open.</summary>
    public void Clicked_Cell_Long(int cellID)
    {
        var cell = cellID - 1;
        if (Model is not { } model || announcedCompleted || ChooserIsOpen && cell == selected_CellID && !model.isSet(cell))
            return;
        ClearSelection();
        if (IsPlayers(model, cell) && model.isSet(cell))
            Erase(model, cell);
    }

    public void ClickedXButton() => Choose(true);

    public void Clicked_OButton() => Choose(false);

    public void BackgroundClick() => RemoveInputButtons();

    // Paid helpers

    public void Clicked_SolveCell() => HelpOn(revealCell!, Clicked_CheckForErrors, model =>
        {
            for (var cell = 0; cell < model.Width * model.Height; cell++)
            {
                var forced = model.IsThereASolvableSquareFromCurrentPoint(cell);
                if (forced == 0)
                    continue;
                model.SetData(cell, forced == 2, true);
                CellList[cell].Reveal(forced == 2);
                AfterMove(model, cell);
                return true;
            }
            return false;
        });

    public void Clicked_CheckForErrors() => CheckForErrors(checkForErrors!);

    protected override bool IsFull(PuzzleData_NoughtX model) => model.IsFull();

    protected override bool CanHelp(HelpButton helper)
    {
        var errorShows = Array.Exists(CellList, static cell => cell.ShowsError);
        return !errorShows && (helper == revealCell ? !ChooserIsOpen : AnyPlaced(Model!));
    }

    protected override IEnumerable<int> WrongCells(PuzzleData_NoughtX model) => Enumerable.Range(0, model.Width * model.Height).Where(model.isWrong);

    protected override bool ShufflesErrors => true;

    protected override float ErrorDelay(int place, int count) => 0.02f * (place + 1);

    // The board

    protected override void ShowBoard(PuzzleData_NoughtX model)
    {
        foreach (var cell in CellList)
            cell.Disable();
        Board.Show(CellList, model.Width, model.Height);
        LastCell = Board.MiddleCell;
        selected_CellID = Nothing;
        NoughtAndCrossObject?.Close();
        if (!RenderingForTexture)
            Board.Rect.Scale = new Vector2(Math.Min(1, LargestCell / Board.CellSide));
    }

    protected override void ShowModel(PuzzleData_NoughtX model)
    {
        if (ChooserIsOpen)
            RemoveInputButtons();
        for (var cell = 0; cell < model.Width * model.Height; cell++)
        {
            model.GetData(cell, out var startLetter, out _, out var player, out var locked);
            CellList[cell].Setup(startLetter, player, locked);
        }
        if (!RenderingForTexture)
            model.isComplete(false);
        Board.Repaint();
    }

    protected override bool KeepsSelection => ByKeys;

    protected override void ClearSelection()
    {
        ByKeys = false;
        RemoveInputButtons();
    }

    private static bool IsPlayers(PuzzleData_NoughtX model, int cell)
    {
        if (cell < 0 || model.IsLocked(cell))
            return false;
        model.GetData(cell, out var startLetter, out _, out var player, out _);
        return !startLetter && player != ZeroOrXCell.Hole;
    }

    private static bool AnyPlaced(PuzzleData_NoughtX model) => Enumerable.Range(0, model.Width * model.Height).Any(model.isSet2);

    private void ShowInputButtons(int cell, bool lightup)
    {
        if (NoughtAndCrossObject is not { } chooser)
            return;
        chooser.OpenAt(Board.MiddleOf(cell), Board.CellSide);
        if (lightup)
            chooser.Light(Model!.isX(cell) ? SymbolChooser.Cross : SymbolChooser.Nought);
    }

    private void RemoveInputButtons()
    {
        NoughtAndCrossObject?.Close();
        Select(Nothing);
        UpdateHelperButtons();
    }

    private void Select(int cell)
    {
        if (selected_CellID >= 0)
            CellList[selected_CellID].Highlight(false);
        selected_CellID = cell;
        if (cell < 0)
            return;
        CellList[cell].Highlight(true);
        LastCell = cell;
        EscapeLetsGo(() => selected_CellID >= 0);
    }

    /// <summary>Enters a symbol into the selected cell. If the cell already has it, or after a double click, removes the symbol instead.</summary>
    private void Choose(bool X)
    {
        if (Model is not { } model || announcedCompleted || selected_CellID is not (var cell and >= 0) || !IsPlayers(model, cell))
            return;
        if (model.isSet(cell) && (model.isX(cell) == X || !ByKeys && NoughtAndCrossObject is { IsOpen: true, JustOpened: true }))
            Erase(model, cell);
        else
        {
            model.SetData(cell, X, false);
            CellList[cell].Clicked(X);
            Sfx.Play("SelectLetter");
            AfterMove(model, cell);
        }
        NoughtAndCrossObject?.Close();
        // A keyboard user continues from this cell, so keep it selected.
        if (!ByKeys || announcedCompleted)
            Select(Nothing);
        UpdateHelperButtons();
    }

    private void Erase(PuzzleData_NoughtX model, int cell)
    {
        model.BlankData(cell);
        CellList[cell].Clear();
        Sfx.Play("SelectLetter");
        AfterMove(model, cell);
    }

    private void AfterMove(PuzzleData_NoughtX model, int cell)
    {
        model.isComplete(true);
        AfterMove(cell);
    }
}
