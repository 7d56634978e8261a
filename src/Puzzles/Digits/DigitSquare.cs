namespace Gridwise.Puzzles.Digits;

/// <summary>A cell as it is seen: its digits and, around them, highlights and marks. The board paints it.</summary>
public class DigitSquare : DigitCell, IGridCell
{
    private const float Comes = 0.4f, Goes = 0.2f, ErrorGoes = 0.3f;

    private Glide highlight, editing, error, errorSize = new(1), digit = new(1), pulse, wave;
    private float flash;

    /// <summary>How strongly the backdrop of equal digits shows.</summary>
    public float HighlightAlpha => highlight.Value;

    /// <summary>How strongly the frame of the selected cell shows.</summary>
    public float EditingAlpha => editing.Value;

    /// <summary>How far the error marker has come, 0 to 1; the player's digit on it is white to the same degree.</summary>
    public float ErrorAlpha => error.Value;

    public float ErrorSize => errorSize.Value;

    /// <summary>How far a new digit has arrived, 0 to 1.</summary>
    public float DigitShown => digit.Value;

    /// <summary>How much larger the digit stands than at rest, as a share.</summary>
    public float Swelling => 0.75f * MathF.Sin(MathF.PI * pulse.Value) + 0.3f * MathF.Sin(MathF.PI * wave.Value);

    /// <summary>The glow of the wave that runs over a finished board.</summary>
    public float WaveGlow => MathF.Sin(MathF.PI * wave.Value);

    /// <summary>The pencil mark that stands on a backdrop, 0 for none.</summary>
    public int HighlightedMark { get; private set; }

    /// <summary>Marks the cell as the selected one (-1), as one of those that show or note a digit (1 to 9), or as neither (0).</summary>
    public void Hilight(int number)
    {
        if (number >= 0) HighlightedMark = number > 0 && pencil && Contains(number) ? number : 0;
        Go(ref highlight, number > 0 && !pencil && FirstNumber == number);
        Go(ref editing, number == -1);
        errorSize.To(number == -1 ? 0.8f : 1, Goes);
    }

    /// <summary>Stands still, with nothing lit.</summary>
    public void ClearHilightAndError()
    {
        highlight.Set(0);
        editing.Set(0);
        pulse.Set(0);
        wave.Set(0);
        HighlightedMark = 0;
        ClearError();
    }

    public void ShowError(float delay) => error.To(1, Comes, delay);

    public void HideError()
    {
        flash = 0;
        error.To(0, ErrorGoes);
    }

    /// <summary>Shows its digit whole, and no error.</summary>
    public void ClearError()
    {
        digit.Set(1);
        error.Set(0);
        flash = 0;
    }

    /// <summary>The digit swells for a moment: here it stands already.</summary>
    public void PulsePen() => Swell(ref pulse, 0.6f, 0.1f);

    /// <summary>The error marker flashes: this can't be written here.</summary>
    public void PulseError()
    {
        ShowError(0);
        flash = Comes + 0.01f;
    }

    public void Wave(float delay) => Swell(ref wave, 0.5f, delay);

    public bool Step(float frameTime)
    {
        if (flash > 0 && (flash -= frameTime) <= 0) HideError();
        return highlight.Step(frameTime) | editing.Step(frameTime) | error.Step(frameTime) | errorSize.Step(frameTime) |
            digit.Step(frameTime) | pulse.Step(frameTime) | wave.Step(frameTime);
    }

    protected override void updateVisible(bool animate)
    {
        if (!animate)
        {
            ClearError();
            return;
        }
        digit.Set(0);
        digit.To(1, Comes);
        HideError();
    }

    private static void Go(ref Glide glide, bool shown) => glide.To(shown ? 1 : 0, shown ? Comes : Goes);

    private static void Swell(ref Glide glide, float time, float delay)
    {
        glide.Set(0);
        glide.To(1, time, delay);
    }
}
