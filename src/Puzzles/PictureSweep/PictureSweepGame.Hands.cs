namespace Gridwise.Puzzles.PictureSweep;

/// <summary>Pointer and keyboard input. The arrow keys move the cursor, Space marks, Enter is a long press, and Backspace clears.</summary>
public sealed partial class PictureSweepGame
{
    protected override void CellTapped(int cell, TouchData touch)
    {
        autoCompleteButton?.HideMessage();
        if (cell < 0)
            return;
        // The mouse marks at once, unless its press may become a long one. A finger may be about to move or zoom the board.
        if (touch.tapCount == 2 || touch.byFinger || pixels[cell].Number > 0 && pixels[cell].NumberShown > 0)
            base.CellTapped(cell, touch);
        else
            Clicked_Pixel(cell);
    }

    protected override void CellClicked(int cell, TouchData touch) => Clicked_Pixel(cell);

    protected override void CellHeld(int cell, TouchData touch)
    {
        if (cell < 0 || touch.button == PointerButton.Left && AwaitedClick is null)
            return;
        AwaitedClick = null;
        ClickedLong_Pixel(cell);
    }

    protected override void UseCursor(InputState input)
    {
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
