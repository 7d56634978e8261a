namespace Gridwise.Games.Sudoku;

/// <summary>Sudoku by keyboard: arrows lead from cell to cell, a digit presses its key, Space or P changes between pen and pencil.</summary>
public sealed partial class SudokuGame
{
    private bool pencilling, byKeys;

    /// <summary>Whether typed digits press the pencil's keys.</summary>
    public bool Pencilling
    {
        get => pencilling;
        set
        {
            if (pencilling == value) return;
            pencilling = value;
            PencillingChanged?.Invoke(value);
        }
    }

    public event Action<bool>? PencillingChanged;

    /// <summary>The mouse or a finger takes over from the arrow keys.</summary>
    public void TouchedByHand() => byKeys = false;

    private void TakeKeys()
    {
        var input = World.Input;
        if (ArrowKeys.Pressed(input, out var x, out var y)) Move(x, y);
        if (input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete)) Clicked_Erase();
        if (input.WasPressed(Key.Space) || input.WasPressed(Key.P)) Pencilling = !Pencilling;
        for (var digit = 1; digit <= Model!.Width; digit++)
        {
            if (!input.WasPressed(Key.D0 + digit)) continue;
            byKeys |= Selected is not null;
            if (input.WithControl) pencilButtons[digit - 1].Button.PressLong();
            else if (Pencilling != input.WithShift) pencilButtons[digit - 1].Button.OnSubmit();
            else numberButtons[digit - 1].Button.OnSubmit();
        }
    }

    /// <summary>One cell on, round the edges; the first arrow shows where it stands.</summary>
    private void Move(int x, int y)
    {
        var side = Model!.Width;
        if (byKeys || Selected is not null) (lastX, lastY) = ((lastX + x + side) % side, (lastY + y + side) % side);
        byKeys = true;
        Clicked_Cell(lastX + 16 * lastY);
    }
}
