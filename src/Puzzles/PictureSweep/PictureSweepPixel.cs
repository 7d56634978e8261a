using Gridwise.Rules.PictureSweep;

namespace Gridwise.Puzzles.PictureSweep;

/// <summary>The visible state of a cell, with its animations. The board paints it.</summary>
public sealed class PictureSweepPixel : IGridCell
{
    private const float Comes = 0.3f;
    private const float Goes = 0.2f;
    private const float NumberComes = 0.4f;
    private const float NumberDarkens = 0.4f;
    private const float ErrorComes = 0.4f;
    private const float ErrorGoes = 0.3f;

    private Glide fill;
    private Glide cross;
    private Glide firmness;
    private Glide number;
    private Glide whiteness;
    private Glide error;
    private Glide turn;

    public pixelstate State { get; private set; }

    /// <summary>The number of filled cells around this one; 0 for a cell without a number.</summary>
    public int Number { get; private set; }

    /// <summary>The cell's colour in the finished picture.</summary>
    public Color completedColor { get; private set; }

    // The opacity of each part, from 0 to 1.
    public float NumberShown => number.Value;
    public float Wrong => error.Value;

    // The progress of each mark's animation, from 0 to 1, and its opacity. A new mark starts half opaque, so that the player sees it at once.
    public float Filled => fill.Value;
    public float FillAlpha => AlphaOf(fill);
    public float Crossed => cross.Value;
    public float CrossAlpha => AlphaOf(cross);

    /// <summary>The colour of the number: 0 is black, and 1 is white, which is readable on a filled cell.</summary>
    public float NumberWhiteness => whiteness.Value;

    /// <summary>1 if the mark is confirmed, 0 if it can still be changed.</summary>
    public float Firmness => firmness.Value;

    /// <summary>The progress of the animation to the finished picture.</summary>
    public float Turned => turn.Value;

    private bool IsFilled => State is pixelstate.filled or pixelstate.permfilled;

    private bool IsPermanent => State is pixelstate.permfilled or pixelstate.permcrossed;

    /// <summary>Starts to represent another cell, and stops all animations.</summary>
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
        whiteness.Set(IsFilled ? 1 : 0);
        cross.Set(state is pixelstate.crossed or pixelstate.permcrossed ? 1 : 0);
        firmness.Set(IsPermanent ? 1 : 0);
        turn.Set(state == pixelstate.colored ? 1 : 0);
        error.Set(0);
    }

    /// <summary>Changes to a state with an animation, after an optional delay.</summary>
    public void Become(pixelstate state, float delay = 0)
    {
        error.To(0, ErrorGoes);
        if (State == state)
            return;
        State = state;
        Move(ref fill, IsFilled, delay);
        Move(ref cross, state is pixelstate.crossed or pixelstate.permcrossed, delay);
        firmness.To(IsPermanent ? 1 : 0, Comes, delay);
        whiteness.To(IsFilled ? 1 : 0, state == pixelstate.blank ? NumberDarkens : Comes, delay);

        static void Move(ref Glide part, bool shown, float delay) => part.To(shown ? 1 : 0, shown ? Comes : Goes, delay);
    }

    public void ShowNumber(bool shown, bool animate) =>
        number.To(
            shown ? 1 : 0,
            !animate ? 0
                : shown ? NumberComes
                : Goes
        );

    public bool ShowsError => error.Goal > 0;

    public void ShowError(float delay) => error.To(1, ErrorComes, delay);

    /// <summary>Animates the cell to its colour in the finished picture.</summary>
    public void Wave(float delay) => turn.To(1, Comes, delay);

    public bool Step(float frameTime) =>
        fill.Step(frameTime)
        | cross.Step(frameTime)
        | firmness.Step(frameTime)
        | number.Step(frameTime)
        | whiteness.Step(frameTime)
        | error.Step(frameTime)
        | turn.Step(frameTime);

    private static float AlphaOf(in Glide part) => part.Goal > 0 ? 0.5f + 0.5f * part.Value : part.Value;
}
