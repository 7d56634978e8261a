namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>Keyboard input. The arrow keys move the cursor, O and X enter a symbol, and Backspace clears.</summary>
public sealed partial class NoughtXGame
{
    /// <summary>After a symbol was entered with the mouse, the keyboard continues from there, as the player knows the place.</summary>
    protected override int SelectedCell => Model!.isSet2(LastCell) ? LastCell : selected_CellID;

    protected override bool CanStandOn(int cell) => CellList[cell].playerX != ZeroOrXCell.Hole;

    protected override void CursorMoved(int cell)
    {
        NoughtAndCrossObject?.Close();
        Select(cell);
        UpdateHelperButtons();
    }

    protected override void TakeKeys(InputState input)
    {
        if (selected_CellID < 0)
        {
            // No cell is selected, so only show the cursor, where the next key counts.
            if (Array.Exists([Key.X, Key.O, Key.D0, Key.Backspace, Key.Delete], input.WasPressed))
                MoveCursor(0, 0);
            return;
        }
        ByKeys |= input.WasPressed(Key.X) || input.WasPressed(Key.O) || input.WasPressed(Key.D0);
        if (input.WasPressed(Key.X))
            Choose(true);
        else if (input.WasPressed(Key.O) || input.WasPressed(Key.D0))
            Choose(false);
        else if ((input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete)) && IsPlayers(Model!, selected_CellID) && Model!.isSet(selected_CellID))
        {
            // The buttons would hide that the cell is empty now.
            NoughtAndCrossObject?.Close();
            Erase(Model!, selected_CellID);
        }
    }
}
