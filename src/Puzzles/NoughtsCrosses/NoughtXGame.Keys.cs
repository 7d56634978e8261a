namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>Noughts and crosses by keyboard: arrows lead from cell to cell, O and X write, Backspace clears.</summary>
public sealed partial class NoughtXGame
{
    /// <summary>Whoever has just written by mouse knows where that was, and goes on from there.</summary>
    protected override bool CursorShows => selected_CellID >= 0 || Model!.isSet2(LastCell);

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
            // A sign without a place: the player sees where the next one would go.
            if (input.WasPressed(Key.X) || input.WasPressed(Key.O)) MoveCursor(0, 0);
            return;
        }
        ByKeys |= input.WasPressed(Key.X) || input.WasPressed(Key.O) || input.WasPressed(Key.D0);
        if (input.WasPressed(Key.X)) Choose(true);
        else if (input.WasPressed(Key.O) || input.WasPressed(Key.D0)) Choose(false);
        else if ((input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete)) && IsPlayers(Model!, selected_CellID) && Model!.isSet(selected_CellID))
            Erase(Model!, selected_CellID);
    }
}
