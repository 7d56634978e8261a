namespace Gridwise.Puzzles.PictureSweep;

/// <summary>Pointer and keyboard input. The arrow keys move the cursor, Space marks, Enter is a long press, and Backspace clears.</summary>
public sealed partial class PictureSweepGame
{
    /// <summary>If the press has already marked a cell, it can't become a drag that moves the board.</summary>
    protected override bool TouchDraws => pressed < 0;

    protected override void CellTapped(int cell, TouchData touch)
    {
        pressed = Nothing;
        autoCompleteButton?.HideMessage();
        if (cell < 0)
            return;
        // Wait before marking if the press may become a long one on a number, or if a finger may be about to move or zoom the board.
        if (touch.byFinger || pixels[cell].Number > 0 && pixels[cell].NumberShown > 0)
            pressed = cell;
        else
            Clicked_Pixel(cell);
    }

    /// <summary>The second click of a double click would take back the first one, so it only counts if it becomes a long press.</summary>
    protected override void CellDoubleTapped(int cell, TouchData touch) => pressed = cell;

    protected override void CellHeld(int cell, TouchData touch)
    {
        if (cell < 0 || touch.button == PointerButton.Left && cell != pressed)
            return;
        pressed = Nothing;
        ClickedLong_Pixel(cell);
    }

    protected override void TouchEnded(TouchData touch)
    {
        var tapped = pressed;
        pressed = Nothing;
        if (tapped >= 0 && touch.tapCount == 1 && Board.CellAt(touch.localPosition) == tapped)
            Clicked_Pixel(tapped);
    }

    protected override void TouchAborted(TouchData touch) => pressed = Nothing;

    protected override void TakeKeys(InputState input)
    {
        if (!ByKeys)
            return;
        if (input.WasPressed(Key.Space))
            Clicked_Pixel(LastCell);
        else if (input.WasPressed(Key.Enter))
            ClickedLong_Pixel(LastCell);
        else if (
            (input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete))
            && Model is { } model
            && !model.IsPermanent(LastCell)
            && model.RetreivePlayerPixel(LastCell) != 0
        )
        {
            model.AddUndo(false);
            Mark(model, LastCell, 0);
            AfterMove(LastCell);
        }
    }
}
