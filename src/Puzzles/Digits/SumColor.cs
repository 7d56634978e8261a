namespace Gridwise.Puzzles.Digits;

/// <summary>Tells by its color whether the digits of a printed sum are right. It changes softly.</summary>
public sealed class SumColor : IBoardPart
{
    private const float Turns = 0.3f, Pulses = 0.4f;

    private Glide turn = new(1), pulse;
    private int before;

    /// <summary>1 for right, -1 for wrong, 0 while a digit is missing.</summary>
    public int State { get; private set; }

    /// <summary>How much larger it stands than at rest, as a share.</summary>
    public float Swelling => 0.12f * MathF.Sin(MathF.PI * pulse.Value);

    public void Show(int state, bool animate)
    {
        if (state == State) return;
        (before, State) = (State, state);
        turn.Set(animate ? 0 : 1);
        turn.To(1, Turns);
        pulse.Set(0);
        if (animate && state != 0) pulse.To(1, Pulses);
    }

    /// <summary>Its color now, given the one it has while digits are missing.</summary>
    public Color Mix(Color open) => Color.Lerp(Of(before, open), Of(State, open), turn.Value);

    public bool Step(float frameTime) => turn.Step(frameTime) | pulse.Step(frameTime);

    private static Color Of(int state, Color open) => state switch { 0 => open, 1 => Theme.Collect, _ => Theme.Wrong };
}
