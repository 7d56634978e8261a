using Gridwise.Rules.Circuit;

namespace Gridwise.Puzzles.Circuit;

/// <summary>A cell of a circuit as it is seen. The board paints it.</summary>
public sealed class CircuitCell : IGridCell
{
    private const float BackdropTime = 0.2f, PulseTime = 0.8f, PulseSize = 0.14f;

    private Glide backdrop, error;
    private float pulse;

    public CellData Data { get; private set; }

    /// <summary>How far its ground is lit: it lies on a joined path.</summary>
    public float Backdrop => backdrop.Value;

    public float ErrorAlpha => error.Value;

    public bool ShowingError => error.Goal > 0;

    public bool Sparking_Left { get; set; }

    public bool Sparking_Above { get; set; }

    public bool IsSparking => Sparking_Left || Sparking_Above;

    /// <summary>Its path is in hand.</summary>
    public bool IsPulsing { get; private set; }

    /// <summary>The size of its bulb, which swells while its path is in hand.</summary>
    public float BulbScale => 1 + PulseSize * (0.5f - 0.5f * MathF.Cos(2 * MathF.PI * pulse / PulseTime));

    /// <summary>Shows a cell of another circuit, at once.</summary>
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
        if (!on) pulse = 0;
    }

    /// <summary>A finished circuit has its lights instead.</summary>
    public void Wave(float delay) { }

    public bool Step(float frameTime)
    {
        if (IsPulsing) pulse = (pulse + frameTime) % PulseTime;
        return backdrop.Step(frameTime) | error.Step(frameTime);
    }
}
