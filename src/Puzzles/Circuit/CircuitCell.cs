using Gridwise.Rules.Circuit;

namespace Gridwise.Puzzles.Circuit;

/// <summary>The visible state of a cell, with its animations. The board paints it.</summary>
public sealed class CircuitCell : IGridCell
{
    private const float BackdropTime = 0.2f;
    private const float PulseTime = 0.8f;
    private const float PulseSize = 0.14f;

    private Glide backdrop;
    private Glide error;
    private float pulse;

    public CellData Data { get; private set; }

    /// <summary>How bright the background is. It is lit if the cell's path is complete.</summary>
    public float Backdrop => backdrop.Value;

    public float ErrorAlpha => error.Value;

    public bool ShowsError => error.Goal > 0;

    public bool Sparking_Left { get; set; }

    public bool Sparking_Above { get; set; }

    public bool IsSparking => Sparking_Left || Sparking_Above;

    /// <summary>Whether the player is drawing this bulb's path.</summary>
    public bool IsPulsing { get; private set; }

    /// <summary>The size of the bulb, which pulses while its path is being drawn.</summary>
    public float BulbScale => 1 + PulseSize * (0.5f - 0.5f * MathF.Cos(2 * MathF.PI * pulse / PulseTime));

    /// <summary>Sets the cell up for another puzzle, without animation.</summary>
    public void Setup(CellData data)
    {
        Refresh(data);
        backdrop.Set(0);
        error.Set(0);
        Pulse(false);
        Sparking_Left = Sparking_Above = false;
    }

    public void Refresh(CellData data) => Data = data;

    public void HilightBackground(bool hilight, bool animate) => backdrop.To(hilight ? 1 : 0, animate ? BackdropTime : 0);

    public void ShowError(float delay) => error.To(1, BackdropTime, delay);

    public void HideError() => error.To(0, BackdropTime);

    public void Pulse(bool on)
    {
        IsPulsing = on;
        if (!on)
            pulse = 0;
    }

    /// <summary>Does nothing, as solved circuits have their own animation.</summary>
    public void Wave(float delay) { }

    public bool Step(float frameTime)
    {
        if (IsPulsing)
            pulse = (pulse + frameTime) % PulseTime;
        return backdrop.Step(frameTime) | error.Step(frameTime);
    }
}
