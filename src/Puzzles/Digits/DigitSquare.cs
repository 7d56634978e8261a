namespace Gridwise.Puzzles.Digits;

/// <summary>The visible state of a cell: its digits, highlights and marks, with their animations. The board paints it.</summary>
public class DigitSquare : DigitCell, IGridCell
{
    private const float Comes = 0.4f;
    private const float Goes = 0.2f;
    private const float ErrorGoes = 0.3f;
    private const float WhiteWaits = 0.1f;

    private Glide highlight;
    private Glide editing;
    private Glide error;
    private Glide white;
    private Glide marks;
    private Glide errorSize = new(1);
    private Glide digit = new(1);
    private Glide pulse;
    private Glide wave;
    private float flash;

    /// <summary>The opacity of the background that highlights equal digits.</summary>
    public float HighlightAlpha => highlight.Value;

    /// <summary>The opacity of the frame for the selected cell.</summary>
    public float EditingAlpha => editing.Value;

    /// <summary>The opacity of the error mark, from 0 to 1.</summary>
    public float ErrorAlpha => error.Value;

    /// <summary>How white the player's digit is, as it has to be readable on the error mark.</summary>
    public float Whiteness => white.Value;

    public float ErrorSize => errorSize.Value;

    /// <summary>The progress from 0 to 1 with which a new digit appears.</summary>
    public float DigitShown => digit.Value;

    /// <summary>How much the digit is enlarged, as a fraction of its size.</summary>
    public float Swelling => 0.75f * MathF.Sin(MathF.PI * pulse.Value) + 0.3f * MathF.Sin(MathF.PI * wave.Value);

    /// <summary>The brightness of the wave that moves over a solved board.</summary>
    public float WaveGlow => MathF.Sin(MathF.PI * wave.Value);

    /// <summary>The pencil marks to paint, as bits. Where a digit is written over them, they fade out.</summary>
    public int ShownMarks { get; private set; }

    public float MarksAlpha => marks.Value;

    /// <summary>The pencil mark with a highlighted background; 0 for none.</summary>
    public int HighlightedMark { get; private set; }

    /// <summary>Highlights the cell as the selected one (-1), as one with this digit or pencil mark (1 to 9), or not at all (0).</summary>
    public void Hilight(int number)
    {
        if (number >= 0)
            HighlightedMark = number > 0 && pencil && Contains(number) ? number : 0;
        Go(ref highlight, number > 0 && !pencil && FirstNumber == number);
        Go(ref editing, number == -1);
        errorSize.To(number == -1 ? 0.8f : 1, Goes);
    }

    /// <summary>Removes all highlights, and stops all animations.</summary>
    public void ClearHilightAndError()
    {
        highlight.Set(0);
        editing.Set(0);
        pulse.Set(0);
        wave.Set(0);
        HighlightedMark = 0;
        ClearError();
    }

    public bool ShowsError => error.Goal > 0 && flash <= 0;

    public void ShowError(float delay)
    {
        error.To(1, Comes, delay);
        white.To(1, Comes, delay + WhiteWaits);
    }

    public void HideError()
    {
        flash = 0;
        error.To(0, ErrorGoes);
        white.To(0, Comes);
    }

    /// <summary>Shows the digit completely, and hides the error mark.</summary>
    public void ClearError()
    {
        digit.Set(1);
        error.Set(0);
        white.Set(0);
        flash = 0;
        ShowMarks();
    }

    /// <summary>Enlarges the digit for a moment, to point out that it is already here.</summary>
    public void PulsePen() => Swell(ref pulse, 0.6f, 0.1f);

    /// <summary>Shows the error mark for a moment, because a digit isn't possible here.</summary>
    public void PulseError()
    {
        ShowError(0);
        flash = Comes + 0.01f;
    }

    public void Wave(float delay) => Swell(ref wave, 0.5f, delay);

    public bool Step(float frameTime)
    {
        if (flash > 0 && (flash -= frameTime) <= 0)
            HideError();
        return highlight.Step(frameTime)
            | editing.Step(frameTime)
            | error.Step(frameTime)
            | white.Step(frameTime)
            | marks.Step(frameTime)
            | errorSize.Step(frameTime)
            | digit.Step(frameTime)
            | pulse.Step(frameTime)
            | wave.Step(frameTime);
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
        if (pencil || IsEmpty)
            ShowMarks();
        else
            marks.To(0, Goes);
    }

    private void ShowMarks()
    {
        ShownMarks = pencil ? Word & NumberCell.AnyDigit : 0;
        marks.Set(pencil ? 1 : 0);
    }

    private static void Go(ref Glide glide, bool shown) => glide.To(shown ? 1 : 0, shown ? Comes : Goes);

    private static void Swell(ref Glide glide, float time, float delay)
    {
        glide.Set(0);
        glide.To(1, time, delay);
    }
}
