namespace Gridwise.Puzzles.Digits;

/// <summary>Pointer and keyboard input. The arrow keys move between the cells, a typed digit presses its key,
/// and Space or P switches between pen and pencil.</summary>
public abstract partial class DigitGame<TModel, TCell>
{
    protected override int SelectedCell =>
        selected >= 0 ? selected
        : LightsPrinted ? LastCell
        : Nothing;

    /// <summary>Whether a given cell was clicked, and is highlighted with all equal digits.</summary>
    private bool LightsPrinted => LightsEqualDigits && HilightAllOf > 0 && Cells[LastCell] is var cell && cell.IsFixed() && cell.FirstNumber == HilightAllOf;

    protected override void CellTapped(int cell, TouchData touch) => Tap(() => Clicked_Cell(Touched(cell)));

    protected override void CellDoubleTapped(int cell, TouchData touch) => Tap(() => DoubleClicked_Cell(Touched(cell)));

    protected override void CellHeld(int cell, TouchData touch)
    {
        AwaitedClick = null;
        LongPress_Cell(Touched(cell));
    }

    protected override void CursorMoved(int cell)
    {
        Clicked_Cell(cell);
        base.CursorMoved(cell);
    }

    protected override void TakeKeys(InputState input)
    {
        if (input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete))
        {
            // After a click on a digit's key, the selection only stays for a while. Then first show what would be erased.
            if (selected < 0)
                MoveCursor(0, 0);
            else
                Clicked_Erase();
        }
        if (input.WasPressed(Key.Space) || input.WasPressed(Key.P))
            Keys!.Pencilling = !Keys.Pencilling;
        for (var digit = 1; digit <= Model!.LargestDigit; digit++)
        {
            if (!input.WasPressed(Key.D0 + digit))
                continue;
            if (selected >= 0)
                (LastCell, ByKeys) = (selected, true);
            if (input.WithControl)
                Keys!.Pencils[digit - 1].Button.PressLong();
            else if (Keys!.Pencilling != input.WithShift)
                Keys!.Pencils[digit - 1].Button.OnSubmit();
            else
                Keys!.Pens[digit - 1].Button.OnSubmit();
        }
    }

    /// <summary>A press counts at once, unless it may be about to move an enlarged board.</summary>
    private void Tap(Action tap)
    {
        if (Zoom is { IsEnlarged: true })
            AwaitedClick = tap;
        else
            tap();
    }

    private int Touched(int cell) => cell >= 0 && CanStandOn(cell) ? cell : Nothing;
}
