namespace Gridwise.Puzzles.Slides;

/// <summary>A square that a letter is slid into. The board paints it.</summary>
public sealed class SlideLetter : IGridCell
{
    private const float ErrorTime = 0.4f, PulseTime = 0.5f;

    private Glide drop, error, wave;

    /// <summary>It takes the next letter.</summary>
    public bool Selected { get; set; }

    /// <summary>It lies in the word in which a typed letter would begin.</summary>
    public bool Waits { get; set; }

    /// <summary>Its letter is the right one, from a wrong line: its error is shown in green.</summary>
    public bool FromElsewhere { get; set; }

    /// <summary>How strongly it is shown as a place for the chosen letter.</summary>
    public float DropAlpha => drop.Value;

    public float ErrorAlpha => error.Value;

    public float WaveGlow => MathF.Sin(MathF.PI * wave.Value);

    public void HighlightForDrop(bool on, float delay) => drop.To(on ? 1 : 0, 0.2f, delay);

    public void ShowError(float delay) => error.To(1, ErrorTime, delay);

    public void HideError() => error.To(0, ErrorTime);

    public void Wave(float delay)
    {
        wave.Set(0);
        wave.To(1, PulseTime, delay);
    }

    public bool Step(float frameTime) => drop.Step(frameTime) | error.Step(frameTime) | wave.Step(frameTime);
}
