namespace Gridwise.Puzzles.Slides;

/// <summary>The visible state of a cell, with its animations. The board paints it.</summary>
public sealed class SlideLetter : IGridCell
{
    private const float ErrorTime = 0.4f;
    private const float PulseTime = 0.5f;

    private Glide drop;
    private Glide error;
    private Glide wave;

    /// <summary>Whether the next letter goes into this cell.</summary>
    public bool Selected { get; set; }

    /// <summary>Whether the cell is in the word where typing would start.</summary>
    public bool Waits { get; set; }

    /// <summary>Whether the cell has the right letter, but from the wrong line. That error is shown in green.</summary>
    public bool FromElsewhere { get; set; }

    /// <summary>The opacity of the highlight that marks it as a possible target of the selected letter.</summary>
    public float DropAlpha => drop.Value;

    public float ErrorAlpha => error.Value;

    public float WaveGlow => MathF.Sin(MathF.PI * wave.Value);

    public void HighlightForDrop(bool on, float delay) => drop.To(on ? 1 : 0, 0.2f, delay);

    public bool ShowsError => error.Goal > 0;

    public void ShowError(float delay) => error.To(1, ErrorTime, delay);

    public void HideError() => error.To(0, ErrorTime);

    public void Wave(float delay)
    {
        wave.Set(0);
        wave.To(1, PulseTime, delay);
    }

    public bool Step(float frameTime) => drop.Step(frameTime) | error.Step(frameTime) | wave.Step(frameTime);
}
