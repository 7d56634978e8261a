using static Gridwise.Puzzles.CrossOut.PuzzleData_CrossOut.Cell;

namespace Gridwise.Puzzles.CrossOut;

/// <summary>A cell of cross out as it is seen: parted by a slanting line, with the letter that is kept always above it. The board paints it.</summary>
public sealed class CrossOutUICell(PuzzleData_CrossOut.Cell? data) : IGridCell
{
    private const float Time = 0.5f;

    private Glide turn, keptA, keptB, locked, solved;

    public PuzzleData_CrossOut.Cell? Data => data;

    /// <summary>Half a turn brings B above the line: 0 to 1.</summary>
    public float Turn => turn.Value;

    /// <summary>How far it has come from undecided to each of its letters.</summary>
    public float KeptA => keptA.Value;
    public float KeptB => keptB.Value;

    /// <summary>How far the letter that is out has gone, since the other was given away.</summary>
    public float LockedShare => locked.Value;

    /// <summary>How far the cell of a solved puzzle has become one with its letter.</summary>
    public float Solved => solved.Value;

    public bool IsTurning => turn.Moving;

    /// <summary>Shows the model's state of the cell.</summary>
    public void UpdateVisuals(bool reveal, bool animate, float delay = 0)
    {
        if (data is null) return;
        var time = animate ? Time : 0;
        turn.To(data.UserSelection == uState.B_Selected ? 1 : 0, time);
        keptA.To(data.UserSelection == uState.A_Selected ? 1 : 0, time);
        keptB.To(data.UserSelection == uState.B_Selected ? 1 : 0, time);
        locked.To(data.Locked ? 1 : 0, time);
        solved.To(reveal ? 1 : 0, time, delay);
    }

    /// <summary>Wrong letters are only counted: the player finds them.</summary>
    public void ShowError(float delay) { }

    /// <summary>The last letter is decided: each cell in its turn leaves nothing but its letter.</summary>
    public void Wave(float delay) { }

    public bool Step(float frameTime) => turn.Step(frameTime) | keptA.Step(frameTime) | keptB.Step(frameTime) | locked.Step(frameTime) | solved.Step(frameTime);
}
