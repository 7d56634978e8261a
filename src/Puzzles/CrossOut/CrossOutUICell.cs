using static Gridwise.Puzzles.CrossOut.PuzzleData_CrossOut.Cell;

namespace Gridwise.Puzzles.CrossOut;

/// <summary>The visible state of a cell, with its animations. A diagonal line divides it, and the selected letter is always above that.
/// The board paints it.</summary>
public sealed class CrossOutUICell(PuzzleData_CrossOut.Cell? data) : IGridCell
{
    private const float Time = 0.5f;

    private Glide turn;
    private Glide keptA;
    private Glide keptB;
    private Glide locked;
    private Glide solved;

    public PuzzleData_CrossOut.Cell? Data => data;

    /// <summary>The rotation from 0 to 1, which is half a turn and brings letter B above the line.</summary>
    public float Turn => turn.Value;

    /// <summary>How far each letter has changed from undecided to selected.</summary>
    public float KeptA => keptA.Value;
    public float KeptB => keptB.Value;

    /// <summary>How far the wrong letter has disappeared, after the right one was revealed.</summary>
    public float LockedShare => locked.Value;

    /// <summary>The progress of the animation after solving, in which only the right letter remains.</summary>
    public float Solved => solved.Value;

    public bool IsTurning => turn.Moving;

    /// <summary>Whether the player's letter has changed since the last update.</summary>
    public bool IsOutdated =>
        data is not null && (keptA.Goal > 0, keptB.Goal > 0) != (data.UserSelection == uState.A_Selected, data.UserSelection == uState.B_Selected);

    /// <summary>Updates the cell to match the puzzle.</summary>
    public void UpdateVisuals(bool reveal, bool animate, float delay = 0)
    {
        if (data is null)
            return;
        var time = animate ? Time : 0;
        turn.To(data.UserSelection == uState.B_Selected ? 1 : 0, time);
        keptA.To(data.UserSelection == uState.A_Selected ? 1 : 0, time);
        keptB.To(data.UserSelection == uState.B_Selected ? 1 : 0, time);
        locked.To(data.Locked ? 1 : 0, time);
        solved.To(reveal ? 1 : 0, time, delay);
    }

    public bool ShowsError => false;

    /// <summary>Does nothing: the game only tells how many letters are wrong, and the player has to find them.</summary>
    public void ShowError(float delay) { }

    /// <summary>Does nothing, as solved puzzles have their own animation.</summary>
    public void Wave(float delay) { }

    public bool Step(float frameTime) => turn.Step(frameTime) | keptA.Step(frameTime) | keptB.Step(frameTime) | locked.Step(frameTime) | solved.Step(frameTime);
}
