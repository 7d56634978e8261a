namespace Gridwise.Puzzles.Circuit;

/// <summary>Drawing paths with the pointer and the keyboard. The arrow keys move the cursor, and draw while Space is held. Backspace deletes a path.</summary>
public sealed partial class CircuitGame
{
    private PuzzleData_Circuit.PathStroke? stroke;
    private int lastSoundCell = Nothing;

    protected override void CellTapped(int cell, TouchData touch) => BeginStroke(cell);

    protected override void CellDoubleTapped(int cell, TouchData touch)
    {
        if (Model is not { } model || cell < 0 || !DeletePath(model, cell))
            BeginStroke(cell);
    }

    protected override void TouchMoved(TouchData touch) => DrawTo(Board.CellNear(touch.localPosition));

    protected override void TouchAborted(TouchData touch) => FinishStroke();

    /// <summary>Ends the current stroke, as its further changes would belong to no undo step.</summary>
    public override void CutStroke() => ClearSelection();

    protected override void MoveCursor(int x, int y)
    {
        if (stroke is null)
            base.MoveCursor(x, y);
        // While drawing, the cursor can't jump to the opposite edge, or go where the path can't follow.
        else if (Board.CellBeside(LastCell, x, y) is >= 0 and var next)
            DrawTo(next);
    }

    protected override void UseCursor(InputState input)
    {
        if (input.WasPressed(Key.Space))
            BeginStroke(LastCell);
        else if (input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete))
            DeletePath(Model!, LastCell);
    }

    protected override void StrokeEnded() => FinishStroke("SelectWord");

    /// <summary>Draws through these cells, without ending the stroke.</summary>
    public void Touched(params ReadOnlySpan<int> way)
    {
        BeginStroke(way[0]);
        foreach (var cell in way[1..])
            DrawTo(cell);
    }

    private void BeginStroke(int cell)
    {
        if (stroke is not null || cell < 0 || announcedCompleted || Model is not { DifficultyRevealAvailable: false } model)
            return;
        var data = model.GetPlayerCellData(cell);
        if (data.Locked)
            return;
        if (data is { Blank: true, StartEnd: false })
        {
            Sfx.Play("PuzzleIncorrectWord");
            return;
        }
        model.AddUndo(data is { Blank: false, StartEnd: true });
        stroke = new(model, cell);
        (LastCell, lastSoundCell) = (cell, Nothing);
        foreach (var bulb in model.Bulbs(bulb => bulb.PathID == stroke.Number))
            cells[bulb].Pulse(true);
        foreach (var wrong in cells.Take(Board.Count).Where(wrong => wrong.Data.PathID == stroke.Number))
            wrong.HideError();
        Sound(cell, "PuzzleKeyboard");
        ShowPaths(model, true);
    }

    private void DrawTo(int cell)
    {
        if (stroke is null || cell == stroke.Cell)
            return;
        var step = stroke.MoveTo(cell);
        if (step == PuzzleData_Circuit.Step.Refused)
        {
            // Only the cell that refuses the path sounds, not all those behind it.
            if (Board.Distance(cell, stroke.Cell) < 2)
                Sound(cell, "NotEnoughVC");
        }
        else if (step != PuzzleData_Circuit.Step.Waiting)
            Sound(cell, step == PuzzleData_Circuit.Step.Joined ? "HintAdd" : "PuzzleKeyboard");
        LastCell = stroke.Cell;
        ShowPaths(Model!, true);
    }

    /// <summary>Plays a sound only once per cell, even if the pointer trembles on its edge.</summary>
    private void Sound(int cell, string name)
    {
        if (cell == lastSoundCell)
            return;
        lastSoundCell = cell;
        Sfx.Play(name);
    }

    private void FinishStroke(string? sound = null)
    {
        if (stroke is null || Model is not { } model)
            return;
        if (sound is not null)
            Sfx.Play(sound);
        EndStroke();
        AfterStroke(model);
    }

    private void EndStroke()
    {
        stroke = null;
        foreach (var cell in cells)
            cell.Pulse(false);
    }

    private void AfterStroke(PuzzleData_Circuit model)
    {
        ShowPaths(model, true);
        AfterMove(LastCell);
    }

    private bool DeletePath(PuzzleData_Circuit model, int cell)
    {
        if (announcedCompleted || model.GetPlayerCellData(cell) is { Locked: true } or { Blank: true })
            return false;
        Sfx.Play("LittleScroll");
        model.AddUndo(false);
        new PuzzleData_Circuit.PathStroke(model, cell).Delete();
        AfterStroke(model);
        return true;
    }
}
