namespace Gridwise.Games.NoughtsCrosses;

/// <summary>Noughts and crosses by keyboard: arrows lead from cell to cell, O and X write, Backspace clears.</summary>
public sealed partial class NoughtXGame
{
    private bool byKeys;

    protected override void OnFrame()
    {
        if (Model is not { } model || announcedCompleted || !HasNewKeys) return;
        var input = World.Input;
        if (ArrowKeys.Pressed(input, out var x, out var y)) Move(model, x, y);
        if (selected_CellID < 0) return;
        byKeys |= input.WasPressed(Key.X) || input.WasPressed(Key.O) || input.WasPressed(Key.D0);
        if (input.WasPressed(Key.X)) Choose(true);
        else if (input.WasPressed(Key.O) || input.WasPressed(Key.D0)) Choose(false);
        else if ((input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete)) && IsPlayers(model, selected_CellID) && model.isSet(selected_CellID))
            Erase(model, selected_CellID);
    }

    /// <summary>Goes to the next cell in this direction that isn't a hole, round the edges; the first arrow shows where it stands.</summary>
    private void Move(PuzzleData_NoughtX model, int x, int y)
    {
        var side = model.Width;
        var cell = lastCell;
        var stays = selected_CellID < 0;
        while (!stays || CellList[cell].playerX == ZeroOrXCell.Hole)
        {
            cell = (cell / side + y + side) % side * side + (cell % side + x + side) % side;
            stays = true;
        }
        NoughtAndCrossObject?.Close();
        byKeys = true;
        Select(cell);
        UpdateHelperButtons();
    }
}
