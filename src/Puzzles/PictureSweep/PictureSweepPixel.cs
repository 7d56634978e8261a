using Gridwise.Rules.PictureSweep;

namespace Gridwise.Puzzles.PictureSweep;

/// <summary>A cell of picture sweep as it is seen, and its way from one look to the next. The board paints it.</summary>
public sealed class PictureSweepPixel : IGridCell
{
    private const float Comes = 0.3f, Goes = 0.2f, NumberComes = 0.4f, ErrorComes = 0.4f, ErrorGoes = 0.3f;

    /// <summary>A mark must be seen in the frame that makes it, so it starts well under way.</summary>
    private const float Begun = 0.5f;

    private Glide fill, cross, firmness, number, error, turn;

    public pixelstate State { get; private set; }

    /// <summary>How many squares around it are filled; 0 for a cell without a number.</summary>
    public int Number { get; private set; }

    /// <summary>Its color in the finished picture.</summary>
    public Color completedColor { get; private set; }

    // How much of each part is there, 0 to 1.
    public float Filled => fill.Value;
    public float Crossed => cross.Value;
    public float NumberShown => number.Value;
    public float Wrong => error.Value;

    /// <summary>1 for what is settled, 0 for a mark that can still be taken back.</summary>
    public float Firmness => firmness.Value;

    /// <summary>How far it has turned over into its color.</summary>
    public float Turned => turn.Value;

    private bool IsFilled => State is pixelstate.filled or pixelstate.permfilled;

    private bool IsPermanent => State is pixelstate.permfilled or pixelstate.permcrossed;

    /// <summary>Stands for another cell, with nothing on its way.</summary>
    public void Link(int shownNumber, Color color)
    {
        (Number, completedColor) = (shownNumber, color);
        error.Set(0);
        turn.Set(0);
    }

    /// <summary>Shows a state at once.</summary>
    public void Restore(pixelstate state)
    {
        State = state;
        fill.Set(IsFilled ? 1 : 0);
        cross.Set(state is pixelstate.crossed or pixelstate.permcrossed ? 1 : 0);
        firmness.Set(IsPermanent ? 1 : 0);
        turn.Set(state == pixelstate.colored ? 1 : 0);
        error.Set(0);
    }

    /// <summary>Changes to a state before the player's eyes, after a wait.</summary>
    public void Become(pixelstate state, float delay = 0)
    {
        error.To(0, ErrorGoes);
        if (State == state) return;
        State = state;
        Move(ref fill, IsFilled, delay);
        Move(ref cross, state is pixelstate.crossed or pixelstate.permcrossed, delay);
        firmness.To(IsPermanent ? 1 : 0, Comes, delay);

        static void Move(ref Glide part, bool shown, float delay)
        {
            if (shown && delay == 0 && part.Value < Begun) part.Set(Begun);
            part.To(shown ? 1 : 0, shown ? Comes : Goes, delay);
        }
    }

    public void ShowNumber(bool shown, bool animate) => number.To(shown ? 1 : 0, !animate ? 0 : shown ? NumberComes : Goes);

    public void ShowError(float delay) => error.To(1, ErrorComes, delay);

    /// <summary>Turns over into the finished picture.</summary>
    public void Wave(float delay) => turn.To(1, Comes, delay);

    public bool Step(float frameTime) =>
        fill.Step(frameTime) | cross.Step(frameTime) | firmness.Step(frameTime) | number.Step(frameTime) | error.Step(frameTime) | turn.Step(frameTime);
}
