namespace Gridwise.Puzzles.Digits;

/// <summary>The colour of a sum, which shows whether the digits are right. It changes gradually.</summary>
public sealed class SumColor : IBoardPart
{
    private const float Turns = 0.3f;
    private const float TurnsBack = 0.2f;
    private const float Pulses = 0.4f;

    /// <summary>It is bluish, as many people can't tell other greens from red.</summary>
    private static readonly Color Right = Color.Bytes(16, 142, 100);

    private Glide turn = new(1);
    private Glide pulse;
    private int before;

    /// <summary>1 if the sum is right, -1 if it is wrong, and 0 if a digit is missing.</summary>
    public int State { get; private set; }

    /// <summary>How much the sum is enlarged, as a fraction of its size.</summary>
    public float Swelling => 0.12f * MathF.Sin(MathF.PI * pulse.Value);

    public void Show(int state, bool animate)
    {
        if (state == State)
            return;
        (before, State) = (State, state);
        turn.Set(animate ? 0 : 1);
        turn.To(1, state == 0 ? TurnsBack : Turns);
        pulse.Set(0);
        if (animate && state != 0)
            pulse.To(1, Pulses);
    }

    /// <summary>The current colour. The parameter is the one for missing digits.</summary>
    public Color Mix(Color open) => Color.Lerp(Of(before, open), Of(State, open), turn.Value);

    public bool Step(float frameTime) => turn.Step(frameTime) | pulse.Step(frameTime);

    private static Color Of(int state, Color open) =>
        state switch
        {
            0 => open,
            1 => Right,
            _ => Theme.Wrong,
        };
}
